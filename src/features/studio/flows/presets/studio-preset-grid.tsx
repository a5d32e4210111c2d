/*
 * Lays out presets as picture tiles, three to a row, and reports the tapped one to the parent,
 * which owns the selection. `tileSize` derives one size from the window, and both the real tiles
 * and the loading placeholders use it with the same `GRID` classes, so the layout keeps its shape
 * when the items arrive. `useTagFilter` decides which tiles are shown and may itself call
 * `onSelect` when a tag hides the selected preset.
 */
import Check from "lucide-react-native/icons/check";
import { Pressable, useWindowDimensions, View } from "react-native";
import Animated, { FadeOut, ZoomIn } from "react-native-reanimated";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Bar, LoadingGroup } from "@/ui/list/skeleton";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { ALL_TAGS } from "../../samples/sample-tag-strip";
import { StudioPreviewImage } from "../../samples/studio-preview-image";
import type { StudioPresetItem } from "./preset-item";
import { PresetListError } from "./preset-list-error";
import { StudioTagChips } from "./studio-tag-chips";
import { useTagFilter } from "./use-tag-filter";

/**
 * Window width beyond which tiles stop growing.
 */
const MAX_WIDTH = 560;

type TileSize = { width: number; height: number };

/** Returns the size of a tile, with three tiles in a row. */
function tileSize(windowWidth: number, aspectRatio: number): TileSize {
  // The 40 stands for the padding on both sides of `GRID` and the 20 for the two gaps between
  // three tiles, so change them together. Rounding down keeps the third tile in the row: a window
  // of 400 gives 113, and 3 × 113 + 60 = 399 fits, whereas 114 would need 402 and wrap.
  const width = Math.floor((Math.min(windowWidth, MAX_WIDTH) - 40 - 20) / 3);
  return { width, height: Math.round(width / aspectRatio) };
}

type StudioPresetGridProps = {
  items: readonly StudioPresetItem[];
  /**
   * Null when nothing is selected yet; no tile is then marked.
   */
  selectedId: string | null;
  onSelect: (id: string) => void;
  /** Width of a picture divided by its height. */
  aspectRatio: number;
  isLoading: boolean;
  isError: boolean;
  onRetry: () => void;
  emptyText: string;
};

/** A grid of small pictures, to choose one of many presets. */
export function StudioPresetGrid({
  items,
  selectedId,
  onSelect,
  aspectRatio,
  isLoading,
  isError,
  onRetry,
  emptyText,
}: StudioPresetGridProps) {
  const size = tileSize(useWindowDimensions().width, aspectRatio);
  const { tags, tag, shown, choose } = useTagFilter({
    items,
    // With a null selection this is false, so choosing a tag also selects the first preset it
    // shows.
    keepsChoice: (next) => next.some(({ id }) => id === selectedId),
    onSelect,
  });
  // Existing items stay visible during a refetch or after a failed one. If both flags are set, the
  // error wins over the placeholders.
  if (items.length === 0) {
    if (isError) return <PresetListError onRetry={onRetry} />;
    if (isLoading) return <LoadingTiles size={size} />;
    return <Text className="px-5 py-8 text-center text-muted-foreground">{emptyText}</Text>;
  }
  // The chips appear only from two tags up.
  return (
    <View className="gap-3.5">
      {tags.length > 1 ? <StudioTagChips tags={[ALL_TAGS, ...tags]} value={tag} onChange={choose} /> : null}
      <View className={GRID}>
        {shown.map((preset) => (
          <PresetTile
            key={preset.id}
            preset={preset}
            size={size}
            isSelected={preset.id === selectedId}
            onPress={() => {
              // A second tap on the selected tile neither vibrates nor clears the selection.
              if (preset.id === selectedId) return;
              haptic.selection();
              onSelect(preset.id);
            }}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * Used by the tiles and their placeholders; its padding and horizontal gap are counted in
 * `tileSize`.
 */
const GRID = "flex-row-reverse flex-wrap gap-x-2.5 gap-y-3.5 px-5";

type PresetTileProps = {
  preset: StudioPresetItem;
  size: TileSize;
  isSelected: boolean;
  onPress: () => void;
};

/**
 * The picture box has a fixed size, so the thicker border of a selected tile does not move its
 * neighbours. Keying the image by its URL mounts a fresh one when a preset's picture changes, and
 * a preset without a picture shows just the empty box.
 */
function PresetTile({ preset: { id, title, imageUrl }, size, isSelected, onPress }: PresetTileProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      aria-selected={isSelected}
      onPress={onPress}
      className="gap-1.5 active:opacity-85"
      style={{ width: size.width }}
    >
      <View
        className={cn(
          "overflow-hidden rounded-[18px] bg-surface-secondary",
          isSelected ? "border-2 border-accent" : "border border-border",
        )}
        style={size}
      >
        {imageUrl ? <StudioPreviewImage key={imageUrl} uri={imageUrl} recyclingKey={id} /> : null}
        {isSelected ? (
          <Animated.View
            entering={ZoomIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}
            exiting={FadeOut.duration(MOTION_TIMING.micro).easing(BRAND_EASING)}
            className="absolute top-2 left-2 h-[22px] w-[22px] items-center justify-center rounded-full bg-accent"
          >
            <Icon as={Check} size={ICON_SIZE.xs} color="accentForeground" />
          </Animated.View>
        ) : null}
      </View>
      <Text
        numberOfLines={2}
        className={cn("text-center text-[12px]", isSelected ? "font-medium" : "text-muted-foreground")}
      >
        {title}
      </Text>
    </Pressable>
  );
}

/**
 * Six placeholders fill two rows of three.
 */
const LoadingTiles = ({ size }: { size: TileSize }) => (
  <LoadingGroup label="در حال دریافت فهرست" className={GRID}>
    {[0, 1, 2, 3, 4, 5].map((index) => (
      <View key={index} style={size}>
        <Bar className="h-full w-full rounded-[18px]" />
      </View>
    ))}
  </LoadingGroup>
);
