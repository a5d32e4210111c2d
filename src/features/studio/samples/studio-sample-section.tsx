/*
 * Draws a titled row of sample cards that scrolls sideways. The header can open all samples or
 * start a blank design; the body shows a retry notice, loading cards, a text for the empty case,
 * or the cards themselves. Without presets, bundled pictures can take the place of the samples,
 * and pressing one starts a blank design instead of selecting anything. Loading and selection are
 * left to the parent, which passes in the state and the callbacks.
 */
import type { ImageSource } from "expo-image";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import Plus from "lucide-react-native/icons/plus";
import { Pressable, View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Bar, LoadingGroup } from "@/ui/list/skeleton";
import { SideScroll } from "@/ui/side-scroll";
import { Text } from "@/ui/text";
import { SeeAllCard } from "../see-all-card";
import { PlaceholderCard } from "./placeholder-card";
import { SampleCard } from "./sample-card";

/**
 * Limits samples and bundled pictures alike. The card that opens all samples is extra, so a row
 * can hold eight.
 */
const MOST_CARDS = 7;

export type StudioSample = { id: string; title: string; previewUrl: string | null };

/**
 * `aspectRatio` is width divided by height, and replaces the section's own ratio while these
 * pictures are in use.
 */
export type StudioPlaceholders = { images: readonly (ImageSource | number)[]; aspectRatio: number };

/**
 * Generic, so that `onSelectPreset` receives the parent's own type with its further fields, not
 * just the three that a card needs.
 */
export type StudioSampleSectionProps<Sample extends StudioSample> = {
  title: string;
  cardWidth: number;
  /** Width divided by height. */
  aspectRatio: number;
  /**
   * Only the first `MOST_CARDS` are shown, so the order decides which samples appear here.
   */
  presets: readonly Sample[];
  isLoading: boolean;
  isError: boolean;
  onRetry: () => void;
  onSelectPreset: (preset: Sample) => void;
  onStartBlank: () => void;
  /** Opens the screen of all samples. */
  onMore?: () => void;
  /** Shown when the server has no samples. */
  placeholders?: StudioPlaceholders;
  /** Change this number to load all pictures again. */
  refreshKey?: number;
  /**
   * Used when there are neither presets nor bundled pictures. Without it, the header stands alone.
   */
  emptyText?: string;
};

export function StudioSampleSection<Sample extends StudioSample>(props: StudioSampleSectionProps<Sample>) {
  return (
    <View className="gap-3">
      <SectionHeader {...props} />
      <SectionBody {...props} />
    </View>
  );
}

/**
 * Shared by the title and the last card, so that a screen reader announces the same action in both
 * places.
 */
const seeAll = (title: string) => `مشاهده همه نمونه‌های ${title}`;

type SectionHeaderProps = { title: string; onMore?: () => void; onStartBlank: () => void };

/**
 * The title is a button only with `onMore`. Otherwise it is disabled and announced as a header, so
 * that a screen reader does not offer an action that does nothing.
 */
function SectionHeader({ title, onMore, onStartBlank }: SectionHeaderProps) {
  return (
    <View className="flex-row-reverse items-center gap-3 px-4">
      <View className="flex-1 items-end">
        <Pressable
          accessibilityRole={onMore ? "button" : "header"}
          accessibilityLabel={onMore ? seeAll(title) : title}
          disabled={!onMore}
          onPress={onMore}
          className="-my-2 min-h-10 flex-row-reverse items-center gap-1 active:opacity-60"
        >
          <Text className="font-bold text-[15px]">{title}</Text>
          {onMore ? <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" /> : null}
        </Pressable>
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${title} با طرح دلخواه`}
        onPress={onStartBlank}
        className="-my-2 min-h-10 justify-center active:opacity-70"
      >
        <View className="flex-row-reverse items-center gap-1 rounded-full bg-accent-soft px-3 py-1">
          <Text className="font-medium text-[12px] text-accent-soft-foreground">طرح دلخواه</Text>
          <Icon as={Plus} size={ICON_SIZE.xs} color="accentSoftForeground" />
        </View>
      </Pressable>
    </View>
  );
}

function SectionBody<Sample extends StudioSample>({
  title,
  cardWidth,
  aspectRatio,
  presets,
  isLoading,
  isError,
  onRetry,
  onSelectPreset,
  onStartBlank,
  onMore,
  placeholders,
  refreshKey = 0,
  emptyText,
}: StudioSampleSectionProps<Sample>) {
  // Null as soon as there is one preset, and also when the list of bundled pictures is empty, so
  // the code below need not check its length again.
  const standIns = presets.length === 0 && placeholders?.images.length ? placeholders : null;
  // Worked out before the loading check, so that the loading cards already have the height of the
  // bundled pictures if there are no presets yet. A card 120 wide is 150 high at a ratio of 0.8,
  // and 160 at 0.75.
  const height = Math.round(cardWidth / (standIns?.aspectRatio ?? aspectRatio));

  // The order matters: an error hides presets that are already loaded, and also wins over loading.
  // A parent that wants to keep old samples on screen must pass false for both flags.
  if (isError) return <RetryNotice onRetry={onRetry} />;
  if (isLoading) return <LoadingCards width={cardWidth} height={height} />;
  // An empty list is judged only after loading and errors, so the empty text does not flash up
  // during the first load.
  if (!standIns && presets.length === 0) {
    return emptyText ? <Text className="px-4 text-[13px] text-muted-foreground">{emptyText}</Text> : null;
  }
  return (
    <SideScroll>
      {standIns
        ? standIns.images.slice(0, MOST_CARDS).map((image, index) => (
            <PlaceholderCard
              // biome-ignore lint/suspicious/noArrayIndexKey: the pictures are bundled and never change order
              key={`placeholder-${index}`}
              image={image}
              label={`نمونه ${title} ${faNumber(index + 1)}`}
              width={cardWidth}
              height={height}
              onPress={onStartBlank}
            />
          ))
        : presets
            .slice(0, MOST_CARDS)
            .map((preset) => (
              <SampleCard
                key={preset.id}
                sample={preset}
                width={cardWidth}
                height={height}
                refreshKey={refreshKey}
                onPress={() => onSelectPreset(preset)}
              />
            ))}
      {onMore ? (
        <SeeAllCard key="more" accessibilityLabel={seeAll(title)} height={height} onPress={onMore} />
      ) : null}
    </SideScroll>
  );
}

/**
 * Placeholders for the cards while the samples load. The bottom padding leaves room for the cards' titles, so that the
 * screen shifts less when the cards appear.
 */
const LoadingCards = (size: { width: number; height: number }) => (
  <LoadingGroup label="دریافت نمونه‌ها" className="flex-row-reverse gap-2.5 overflow-hidden px-4 pb-6">
    {[1, 2, 3, 4].map((card) => (
      <View key={card} style={size}>
        <Bar className="h-full w-full rounded-2xl" />
      </View>
    ))}
  </LoadingGroup>
);

/**
 * Replaces only the cards. The header stays above it, so a blank design can still be started after
 * a failed load.
 */
function RetryNotice({ onRetry }: { onRetry: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onRetry}
      className="mx-4 rounded-2xl border border-border bg-surface p-4 active:opacity-70"
    >
      <Text className="text-[13px]">دریافت نمونه‌ها ناموفق بود؛ تلاش دوباره</Text>
    </Pressable>
  );
}
