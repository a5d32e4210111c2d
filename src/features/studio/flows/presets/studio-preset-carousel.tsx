/*
 * Shows presets as a horizontal row of large cards in which the centred card and `selectedId`
 * follow each other. `useTagFilter` narrows the items, the slots are added around them to form
 * `entries`, and positions in that array are the indexes `useCardCarousel` works with. Settling on
 * another card and tapping one both end in `select`; the parent then passes a new `selectedId`,
 * which scrolls its card to the middle if it is not there yet. The hook's `offset` is shared with
 * each `Cell`, which styles its card by its distance from the middle.
 */
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import type { ReactNode } from "react";
import { useWindowDimensions, View } from "react-native";
import Animated, { type SharedValue, useAnimatedStyle } from "react-native-reanimated";
import { faNumber } from "@/domain/text/fa-number";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Bar, LoadingGroup } from "@/ui/list/skeleton";
import { Text } from "@/ui/text";
import { ALL_TAGS } from "../../samples/sample-tag-strip";
import { type CarouselSize, carouselSize } from "./carousel-size";
import { CardTags, PresetCard } from "./preset-card";
import type { StudioPresetItem, StudioPresetSlot } from "./preset-item";
import { PresetListError } from "./preset-list-error";
import { SlotCard } from "./slot-card";
import { StudioTagChips } from "./studio-tag-chips";
import { useCardCarousel } from "./use-card-carousel";
import { useTagFilter } from "./use-tag-filter";

type StudioPresetCarouselProps = {
  items: readonly StudioPresetItem[];
  selectedId: string;
  onSelect: (id: string) => void;
  /** Width of a card divided by its height. */
  aspectRatio: number;
  /** What the hint below the cards calls them, for example "طرح". */
  noun: string;
  isLoading: boolean;
  isError: boolean;
  onRetry: () => void;
  customSlot?: StudioPresetSlot;
  leadingSlot?: StudioPresetSlot;
  emptyText: string;
};

/** A carousel of large cards. The card in the middle is the selected one. */
export function StudioPresetCarousel({
  items,
  selectedId,
  onSelect,
  aspectRatio,
  noun,
  isLoading,
  isError,
  onRetry,
  customSlot,
  leadingSlot,
  emptyText,
}: StudioPresetCarouselProps) {
  const size = carouselSize(useWindowDimensions(), aspectRatio);
  // A missing slot gives undefined here, which never equals the string `selectedId`.
  const isSlot = selectedId === customSlot?.id || selectedId === leadingSlot?.id;
  const { tags, tag, shown, choose } = useTagFilter({
    items,
    // Slots stay in the list under every tag, so a selected slot survives a filter change; a
    // preset survives only if the new tag still shows it.
    keepsChoice: (next) => isSlot || next.some(({ id }) => id === selectedId),
    onSelect,
  });
  // The order here is the order on screen, and both `selected` and `onSettle` below count in it,
  // slots included.
  const entries: Entry[] = [
    ...(leadingSlot ? [{ id: leadingSlot.id, slot: leadingSlot }] : []),
    ...shown.map((preset) => ({ id: preset.id, preset })),
    ...(customSlot ? [{ id: customSlot.id, slot: customSlot }] : []),
  ];
  const select = (id: string) => {
    // Settling or tapping on the current card must not vibrate or notify the parent again.
    if (id === selectedId) return;
    haptic.selection();
    onSelect(id);
  };
  const { list, offset, onScroll } = useCardCarousel({
    count: entries.length,
    interval: size.interval,
    selected: entries.findIndex(({ id }) => id === selectedId),
    onSettle: (index) => select(entries[index].id),
  });

  // Errors and loading replace the cards only while there are no items, so a failed or running
  // refetch leaves existing cards in place. These returns must stay below the hooks, which have to
  // run on every render.
  if (items.length === 0 && isError) return <PresetListError onRetry={onRetry} />;
  if (items.length === 0 && isLoading) return <LoadingCards size={size} />;
  // Reached with no items only if there are no slots either; a single slot is enough to show the
  // carousel.
  if (entries.length === 0) {
    return <Text className="px-5 py-8 text-center text-muted-foreground">{emptyText}</Text>;
  }
  // Card positions for the list include the leading inset, but scroll targets do not: with an
  // inset of 40 and an interval of 300, card 2 lies at 640 and is selected at scroll offset 600.
  // `extraData` makes the list redraw its cards when only the selection changes.
  return (
    <View className="gap-3.5">
      {tags.length > 0 ? <StudioTagChips tags={[ALL_TAGS, ...tags]} value={tag} onChange={choose} /> : null}
      <Animated.FlatList
        ref={list}
        horizontal
        data={entries}
        keyExtractor={({ id }) => id}
        extraData={selectedId}
        getItemLayout={(_, index) => ({
          index,
          length: size.interval,
          offset: size.inset + index * size.interval,
        })}
        initialNumToRender={4}
        windowSize={5}
        removeClippedSubviews={false}
        showsHorizontalScrollIndicator={false}
        snapToInterval={size.interval}
        disableIntervalMomentum
        decelerationRate="fast"
        scrollEventThrottle={16}
        onScroll={onScroll}
        style={MIRRORED}
        contentContainerStyle={{ gap: size.gap, paddingHorizontal: size.inset }}
        renderItem={({ item, index }) => (
          <Cell index={index} interval={size.interval} offset={offset}>
            <EntryCard entry={item} size={size} isSelected={item.id === selectedId} onSelect={select} />
          </Cell>
        )}
      />
      {entries.length > 1 ? (
        <View className="flex-row-reverse items-center justify-center gap-1.5">
          <Icon as={ArrowLeftRight} size={ICON_SIZE.xs} color="mutedForeground" />
          <Text className="text-[12px] text-muted-foreground">
            برای دیدن {faNumber(entries.length)} {noun} بکشید
          </Text>
        </View>
      ) : null}
    </View>
  );
}

/**
 * Exactly one of `preset` and `slot` is set, and `id` repeats the id of that one.
 */
type Entry = { id: string; preset?: StudioPresetItem; slot?: StudioPresetSlot };

/** Mirrors the list, so that the first card is at the right. `Cell` mirrors each card back. */
const MIRRORED = { transform: [{ scaleX: -1 }], flexGrow: 0 };

type EntryCardProps = {
  entry: Entry;
  size: CarouselSize;
  isSelected: boolean;
  onSelect: (id: string) => void;
};

function EntryCard({ entry: { id, preset, slot }, size, isSelected, onSelect }: EntryCardProps) {
  const card = { width: size.width, height: size.height, isSelected };
  return (
    <View className="gap-2.5">
      {preset ? <PresetCard preset={preset} {...card} onPress={() => onSelect(id)} /> : null}
      {slot ? (
        <SlotCard
          slot={slot}
          {...card}
          onPress={() => {
            // Selecting comes first and does nothing if the slot is already selected, but the
            // picker below still opens, so an empty slot can be tapped again.
            onSelect(id);
            // A slot that already has an image is only selected, not picked anew.
            if (!slot.image) slot.onPick?.();
          }}
        />
      ) : null}
      <CardTags tags={preset?.tags ?? []} />
    </View>
  );
}

type CellProps = { index: number; interval: number; offset: SharedValue<number>; children: ReactNode };

/** Mirrors a card back, and makes it smaller and fainter the farther it is from the middle. */
function Cell({ index, interval, offset, children }: CellProps) {
  // Reads the shared offset inside the animated style, so cards follow the finger without a React
  // render for each scroll event.
  const look = useAnimatedStyle(() => {
    // Distance in cards, capped at 1 so that all cards further away look the same. With an
    // interval of 300 and an offset of 450, card 1 is at 0.5, which gives a scale of 0.96 and an
    // opacity of 0.775.
    const distance = Math.min(1, Math.abs(offset.get() / interval - index));
    const scale = 1 - 0.08 * distance;
    // The negative `scaleX` cancels the mirroring of the list; without it, text and pictures would
    // appear reversed.
    return { opacity: 1 - 0.45 * distance, transform: [{ scaleX: -scale }, { scaleY: scale }] };
  });
  return <Animated.View style={look}>{children}</Animated.View>;
}

/**
 * Half the gap on both sides of each placeholder puts neighbours one full gap apart, as in the
 * real list.
 */
const LoadingCards = ({ size: { width, height, gap } }: { size: CarouselSize }) => (
  <LoadingGroup label="در حال دریافت فهرست" className="flex-row-reverse justify-center overflow-hidden">
    {[0, 1, 2].map((index) => (
      <View key={index} style={{ width, height, marginHorizontal: gap / 2 }}>
        <Bar className="h-full w-full rounded-3xl" />
      </View>
    ))}
  </LoadingGroup>
);
