/*
 * Lays out samples, or bundled pictures, as a scrolling grid that can be pulled to refresh.
 * `FORMATS` gives the columns and picture shape for a format, `useCardWidth` turns the columns
 * into a card width, and the height follows from the width and the ratio. The skeleton uses the
 * same figures, so its cards are as large as the sample pictures that replace them. Pressing a
 * sample reports its id, while pressing a bundled picture starts a blank design.
 */
import type { ImageSource } from "expo-image";
import { FlatList, RefreshControl, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { StudioSocialFormat } from "@/domain/studio/operations";
import { faNumber } from "@/domain/text/fa-number";
import { Bar, LoadingGroup } from "@/ui/list/skeleton";
import { useTheme } from "@/ui/theme/use-theme";
import {
  STUDIO_PLACEHOLDER_POST_ASPECT_RATIO,
  STUDIO_PLACEHOLDER_POSTS,
  STUDIO_PLACEHOLDER_STORIES,
  STUDIO_PLACEHOLDER_STORY_ASPECT_RATIO,
} from "../home/placeholders";
import { PlaceholderCard } from "./placeholder-card";
import { SampleCard } from "./sample-card";
import type { StudioSocialPreset } from "./social-preset";

/**
 * Used both in the width calculation and in `ROW`; if the two differed, the cards would no longer
 * fill the row exactly.
 */
const GAP = 10;

/**
 * Both ratios are width divided by height. Bundled pictures have a ratio of their own, so their
 * cards can differ in height from sample cards.
 */
const FORMATS = {
  STORY: {
    columns: 3,
    ratio: 9 / 16,
    placeholders: STUDIO_PLACEHOLDER_STORIES,
    placeholderRatio: STUDIO_PLACEHOLDER_STORY_ASPECT_RATIO,
  },
  POST: {
    columns: 2,
    ratio: 4 / 5,
    placeholders: STUDIO_PLACEHOLDER_POSTS,
    placeholderRatio: STUDIO_PLACEHOLDER_POST_ASPECT_RATIO,
  },
};

function useCardWidth(columns: number): number {
  const { width } = useWindowDimensions();
  // The 32 is the grid's padding of 16 on both sides. A window 390 wide with 3 columns gives (390
  // - 32 - 20) / 3 = 112.67, floored to 112, so that rounding cannot make a row too wide.
  return Math.floor((width - 32 - GAP * (columns - 1)) / columns);
}

type SampleGridProps = {
  format: StudioSocialFormat;
  /** Null if the server has no samples: the grid then shows pictures bundled with the app. */
  samples: readonly StudioSocialPreset[] | null;
  isRefreshing: boolean;
  refreshKey: number;
  onRefresh: () => void;
  onChoose: (presetId: string) => void;
  onStartBlank: () => void;
};

/**
 * `renderItem` tells the two kinds apart by the `image` property, so a preset must not gain a
 * property of that name.
 */
type Item = StudioSocialPreset | { id: string; image: ImageSource | number };

export function SampleGrid({
  format,
  samples,
  isRefreshing,
  refreshKey,
  onRefresh,
  onChoose,
  onStartBlank,
}: SampleGridProps) {
  const { columns, ratio, placeholders, placeholderRatio } = FORMATS[format];
  const width = useCardWidth(columns);
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  // Only null brings in the bundled pictures. An empty array stays an empty grid.
  const items: readonly Item[] =
    samples ?? placeholders.map((image, index) => ({ id: `placeholder-${index}`, image }));
  return (
    <FlatList
      data={items}
      numColumns={columns}
      keyExtractor={({ id }) => id}
      renderItem={({ item, index }) =>
        "image" in item ? (
          <PlaceholderCard
            image={item.image}
            label={`نمونه ${faNumber(index + 1)}`}
            width={width}
            height={Math.round(width / placeholderRatio)}
            onPress={onStartBlank}
          />
        ) : (
          <SampleCard
            sample={item}
            width={width}
            height={Math.round(width / ratio)}
            refreshKey={refreshKey}
            onPress={() => onChoose(item.id)}
          />
        )
      }
      columnWrapperStyle={ROW}
      contentContainerStyle={{ padding: 16, gap: 14, paddingBottom: bottom + 16 }}
      refreshControl={
        <RefreshControl
          refreshing={isRefreshing}
          tintColor={colors.accent}
          colors={[colors.accent]}
          onRefresh={onRefresh}
        />
      }
    />
  );
}

export function SampleGridSkeleton({ format }: { format: StudioSocialFormat }) {
  const { columns, ratio } = FORMATS[format];
  const width = useCardWidth(columns);
  return (
    <LoadingGroup label="دریافت نمونه‌ها" className="flex-row-reverse flex-wrap gap-2.5 p-4">
      {[1, 2, 3, 4, 5, 6].map((card) => (
        <View key={card} style={{ width, height: Math.round(width / ratio) }}>
          <Bar className="h-full w-full rounded-2xl" />
        </View>
      ))}
    </LoadingGroup>
  );
}

/**
 * `FlatList` accepts a row style only with more than one column, so a format needs at least two.
 */
const ROW = { flexDirection: "row-reverse", gap: GAP } as const;
