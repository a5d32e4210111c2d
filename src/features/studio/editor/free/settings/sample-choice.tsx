/*
 * Combines a captioned strip of samples with a modal that enlarges one and, on request, a modal
 * that lists them all. A tap in the strip or in the list goes through the same `select`, so both
 * respond alike. The caller holds the selection; the state here only says which modal is open.
 */
import { useState } from "react";
import { View } from "react-native";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { haptic } from "@/ui/haptic";
import type { IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { ExampleBrowserModal } from "./example-browser-modal";
import { SectionLabel } from "./fields";
import type { StudioThumbItem } from "./thumb-item";
import { ThumbPeekModal } from "./thumb-peek-modal";
import { ThumbStrip } from "./thumb-strip";

type SampleChoiceProps = {
  label: string;
  items: readonly StudioThumbItem[];
  selectedId: string;
  onSelect: (id: string) => void;
  icon: IconComponent;
  emptyLabel: string;
  disabled: boolean;
  /** Title of the modal with all samples. Without it, there is no such modal. */
  browserTitle?: string;
  /**
   * Passed only to the modal with all samples; the strip does not receive it.
   */
  imageAspectRatio?: number;
  /**
   * The query behind `items`. The link to try again replaces the strip only if the query failed
   * and there is nothing to show. With five items and a failed refetch, the strip stays usable.
   */
  query: { isError: boolean; refetch: () => unknown };
};

/** A strip of samples to choose from. A long press enlarges a sample. */
export function SampleChoice({
  label,
  items,
  selectedId,
  onSelect,
  icon,
  emptyLabel,
  disabled,
  browserTitle,
  imageAspectRatio,
  query,
}: SampleChoiceProps) {
  // Doubles as the open flag of the enlarged view: null means that nothing is enlarged.
  const [peeked, setPeeked] = useState<StudioThumbItem | null>(null);
  // Stays false without `browserTitle`, because the strip then gets no `onShowMore` to set it.
  const [isBrowsing, setIsBrowsing] = useState(false);
  // Does not check whether `id` is already selected, so a repeated choice reaches the caller as
  // well. In the banner settings, that clears the chosen ratio again.
  const select = (id: string) => {
    haptic.selection();
    onSelect(id);
  };
  return (
    <View className="gap-2">
      <View className="flex-row-reverse items-center justify-between">
        <SectionLabel label={label} />
        {items.length > 0 ? (
          <Text className="text-[11px] text-muted-foreground">
            {convertEnglishToPersian(String(items.length))}
          </Text>
        ) : null}
      </View>
      {query.isError && items.length === 0 ? (
        <TextLink label="دریافت نمونه‌ها ناموفق بود؛ تلاش دوباره" onPress={() => void query.refetch()} />
      ) : (
        <ThumbStrip
          items={items}
          selectedId={selectedId}
          onSelect={select}
          onPeek={setPeeked}
          fallbackIcon={icon}
          emptyLabel={emptyLabel}
          disabled={disabled}
          onShowMore={browserTitle ? () => setIsBrowsing(true) : undefined}
        />
      )}
      <ThumbPeekModal item={peeked} onClose={() => setPeeked(null)} />
      {browserTitle ? (
        <ExampleBrowserModal
          visible={isBrowsing}
          title={browserTitle}
          items={items}
          selectedId={selectedId}
          onSelect={select}
          onClose={() => setIsBrowsing(false)}
          imageAspectRatio={imageAspectRatio}
        />
      ) : null}
    </View>
  );
}
