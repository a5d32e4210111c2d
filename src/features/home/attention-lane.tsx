/*
 * Draws one titled lane of attention items as a card of tappable rows, cut to a maximum length
 * until the user expands it. The lane itself holds only the expanded flag. Items, tap handlers and
 * the retry action come from the parent, and a row hands its whole item back to the callback, so
 * the parent decides where a tap leads. The row is exported too and takes its divider as a prop,
 * so whoever lists rows must work out which of them need a line below.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Fragment, useState } from "react";
import { Pressable, View } from "react-native";
import type { AttentionItem } from "@/domain/home/attention-item";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { attentionTone } from "./attention-tone";
import { Hairline, HomeCard, HomeSection, LinkText } from "./home-section";

type AttentionLaneProps = {
  title: string;
  items: AttentionItem[];
  /** The number of items shown until the user expands the list. */
  maxRows: number;
  onSelectItem: (item: AttentionItem) => void;
  onLongPressItem?: (item: AttentionItem) => void;
  headerAction?: { label: string; onPress: () => void };
  /** Shown with a retry button if not all items could be loaded. */
  notice?: { text: string; onRetry: () => void };
};

export function AttentionLane({
  title,
  items,
  maxRows,
  onSelectItem,
  onLongPressItem,
  headerAction,
  notice,
}: AttentionLaneProps) {
  // The hook stands before the early return because React needs the same hooks on every render.
  // The flag also outlives a change of `items`, so a refetch does not collapse a lane that the
  // user has expanded.
  const [isExpanded, setIsExpanded] = useState(false);
  // An empty lane leaves out its title as well. With a notice it stays, because a failed load may
  // be the reason that there are no items, and the retry link must remain within reach.
  if (items.length === 0 && !notice) return null;
  // With `maxRows` 3 and five items, this gives the first three, or all five once expanded. The
  // order is the caller's, so the most important items must come first in `items`.
  const shown = isExpanded ? items : items.slice(0, maxRows);
  // Compares the full list, not `shown`, so the toggle remains after expanding and the user can
  // collapse the lane again. It also gives the last row a divider, to separate it from the toggle.
  // With three items and `maxRows` 3 there is no toggle, and the last row has no line.
  const hasMore = items.length > maxRows;
  return (
    <HomeSection title={title} action={headerAction}>
      <HomeCard>
        {shown.map((item, index) => (
          <AttentionRow
            key={item.key}
            item={item}
            onPress={onSelectItem}
            onLongPress={onLongPressItem}
            showDivider={hasMore || index < shown.length - 1}
          />
        ))}
        {hasMore ? (
          <MoreRow isExpanded={isExpanded} onToggle={() => setIsExpanded((expanded) => !expanded)} />
        ) : null}
        {notice ? (
          <Fragment>
            {items.length > 0 ? <Hairline /> : null}
            <View className="flex-row-reverse items-center gap-3 px-4 py-3">
              <Text numberOfLines={2} className="flex-1 text-[12px] text-muted-foreground">
                {notice.text}
              </Text>
              <LinkText label="تلاش مجدد" onPress={notice.onRetry} />
            </View>
          </Fragment>
        ) : null}
      </HomeCard>
    </HomeSection>
  );
}

function MoreRow({ isExpanded, onToggle }: { isExpanded: boolean; onToggle: () => void }) {
  const label = isExpanded ? "کمتر" : "موارد بیشتر";
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-expanded={isExpanded}
      onPress={withSelection(onToggle)}
      className="min-h-11 items-center justify-center active:opacity-60"
    >
      <Text className="font-medium text-[13px] text-link">{label}</Text>
    </Pressable>
  );
}

type AttentionRowProps = {
  item: AttentionItem;
  onPress: (item: AttentionItem) => void;
  /**
   * If this is missing, the Pressable gets undefined and not an empty handler, so holding a row
   * still counts as an ordinary tap on release.
   */
  onLongPress?: (item: AttentionItem) => void;
  showDivider: boolean;
};

export function AttentionRow({ item, onPress, onLongPress, showDivider }: AttentionRowProps) {
  const { colors } = useTheme();
  // An empty `detail` is treated like a missing one: its line is left out, and the spoken label is
  // the title alone, without a trailing comma.
  const { title, detail, severity, action } = item;
  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={detail ? `${title}، ${detail}` : title}
        accessibilityHint={action.label}
        onPress={() => onPress(item)}
        onLongPress={onLongPress && (() => onLongPress(item))}
        className="min-h-[60px] flex-row-reverse items-center gap-3 px-4 py-3 active:opacity-70"
      >
        <View className="size-2 rounded-full" style={{ backgroundColor: attentionTone(severity, colors) }} />
        <View className="min-w-0 flex-1">
          <Text numberOfLines={2} maxFontSizeMultiplier={1.4} className="font-num-medium">
            {title}
          </Text>
          {detail ? (
            <Text
              numberOfLines={1}
              maxFontSizeMultiplier={1.4}
              className="font-num text-[12px] text-muted-foreground"
            >
              {detail}
            </Text>
          ) : null}
        </View>
        <View className="max-w-[35%] flex-row-reverse items-center gap-1">
          <Text
            numberOfLines={1}
            maxFontSizeMultiplier={1.2}
            className="shrink font-medium text-[13px] text-link"
          >
            {action.label}
          </Text>
          <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
        </View>
      </Pressable>
      {showDivider ? <Hairline /> : null}
    </>
  );
}
