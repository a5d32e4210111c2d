/*
 * Lays out the caller's leading items, then the photos, as square cells in one scrolling grid. The
 * number of columns and the cell size are worked out from the window width before the list is
 * drawn. Loading, paging and refreshing belong to the caller: the grid just shows their state and
 * calls back.
 */
import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import { Image } from "expo-image";
import type { ReactNode } from "react";
import { ActivityIndicator, FlatList, Pressable, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Text } from "@/ui/text";
import { type BusinessGalleryPhoto, resolveBusinessGalleryPhotoUrl } from "./gallery-photos";

const SIDE = 16;
const GAP = 8;
const LEAST_CELL = 88;

type LeadingItem = { key: string; content: ReactNode };
/**
 * A photo has no `content` field, so testing for that name is enough to tell the two kinds apart.
 */
type Cell = LeadingItem | BusinessGalleryPhoto;

type BusinessPhotoGalleryProps = {
  mode: "full";
  photos: BusinessGalleryPhoto[];
  leadingItems?: LeadingItem[];
  numColumns?: number;
  /**
   * If `numColumns` is not given, this size also decides how many columns fit.
   */
  itemSize?: number;
  isLoading?: boolean;
  isLoadingMore?: boolean;
  hasMore?: boolean;
  refreshing?: boolean;
  onRefresh?: () => void;
  onEndReached?: () => void;
  onPhotoPress?: (photo: BusinessGalleryPhoto) => void;
  emptyLabel?: string;
  /** Set this in a bottom sheet: otherwise dragging the list conflicts with dragging the sheet. */
  sheetAware?: boolean;
};

/** The pictures of a business as a grid, from right to left. */
export function BusinessPhotoGallery({
  photos,
  leadingItems = [],
  numColumns,
  itemSize,
  isLoading = false,
  isLoadingMore = false,
  hasMore = false,
  refreshing = false,
  onRefresh,
  onEndReached,
  onPhotoPress,
  emptyLabel = "هنوز تصویری در گالری ثبت نشده است",
  sheetAware = false,
}: BusinessPhotoGalleryProps) {
  const { bottom } = useSafeAreaInsets();
  // Uses the width of the window, so the calculation assumes a grid that spans it.
  const room = useWindowDimensions().width - 2 * SIDE;
  // The last cell in a row needs no gap after it, so one gap is added to the room. In a window 390
  // wide, the room is 358, and cells of 100 give 366 / 108, rounded down to 3.
  const fitting = itemSize ? Math.floor((room + GAP) / (itemSize + GAP)) : 3;
  // Never below two, because `FlatList` does not accept `columnWrapperStyle` with a single column.
  const columns = Math.max(2, numColumns ?? fitting);
  // Three columns in a room of 358 leave 342 after two gaps, so each cell is 114 wide. Rounding
  // down keeps the row from growing wider than the room.
  const side = itemSize ?? Math.max(LEAST_CELL, Math.floor((room - GAP * (columns - 1)) / columns));
  const cells: Cell[] = [...leadingItems, ...photos];
  // With leading items the grid appears at once, and the footer shows the loading instead.
  if (isLoading && cells.length === 0) {
    return (
      <View className="flex-1 items-center justify-center">
        <ActivityIndicator size="large" />
      </View>
    );
  }
  const List = sheetAware ? BottomSheetFlatList : FlatList;
  // `FlatList` cannot change its number of columns while mounted, so the key makes a new list when
  // the number changes.
  return (
    <List
      key={columns}
      data={cells}
      keyExtractor={(cell: Cell) => ("content" in cell ? cell.key : cell.id)}
      numColumns={columns}
      columnWrapperStyle={ROW}
      renderItem={({ item }: { item: Cell }) => (
        <View style={{ width: side, height: side }}>
          {"content" in item ? (
            item.content
          ) : (
            <PhotoCell photo={item} onPress={onPhotoPress && (() => onPhotoPress(item))} />
          )}
        </View>
      )}
      refreshing={refreshing}
      onRefresh={onRefresh}
      onEndReachedThreshold={0.5}
      onEndReached={() => {
        // The list also reports its end on the last page, when there is nothing more to load.
        if (hasMore) onEndReached?.();
      }}
      ListEmptyComponent={
        <View className="min-h-[260px] items-center justify-center px-8">
          <Text className="text-center text-muted-foreground">{emptyLabel}</Text>
        </View>
      }
      ListFooterComponent={isLoading || isLoadingMore ? <ActivityIndicator size="small" /> : null}
      contentContainerStyle={{
        gap: GAP,
        paddingHorizontal: SIDE,
        paddingTop: leadingItems.length > 0 ? 0 : 12,
        paddingBottom: bottom + 24,
      }}
    />
  );
}

/**
 * The first cell of each row is at the right, and an incomplete last row starts there too.
 */
const ROW = { flexDirection: "row-reverse", gap: GAP } as const;

function PhotoCell({ photo, onPress }: { photo: BusinessGalleryPhoto; onPress?: () => void }) {
  // An empty address shows a word in place of the picture, and the cell can still be pressed.
  const url = resolveBusinessGalleryPhotoUrl(photo);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`انتخاب تصویر ${photo.name.trim() || "گالری"}`}
      onPress={onPress}
      className="flex-1 items-center justify-center overflow-hidden rounded-xl border border-border bg-surface-secondary active:opacity-70"
    >
      {url ? (
        <Image source={{ uri: url }} contentFit="cover" style={{ width: "100%", height: "100%" }} />
      ) : (
        <Text className="text-[12px] text-muted-foreground">تصویر</Text>
      )}
    </Pressable>
  );
}
