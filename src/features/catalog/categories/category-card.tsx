/*
 * Draws one category as an indented row with two press areas: the body, which calls `onPress`, and
 * a narrow column beside it, which folds or unfolds the children. A single scale computed from
 * `depth` sizes the tile, texts, gaps and icons, so they shrink together. The card keeps no state:
 * the row says whether it is expanded, and a press is reported to the caller.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import CornerDownLeft from "lucide-react-native/icons/corner-down-left";
import Folder from "lucide-react-native/icons/folder";
import Package from "lucide-react-native/icons/package";
import { Pressable, View } from "react-native";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { CardNote } from "@/ui/list/record-card";
import { StatusIconTile } from "@/ui/list/status-icon-tile";
import { Text } from "@/ui/text";
import type { CategoryRow } from "./category-tree";

/**
 * Added on the right for each level, as the row runs from right to left: a category at depth 2 is
 * moved in by 32.
 */
const INDENT = 16;

/**
 * The list spreads a row from `categoryRows` into these props, so a new field of `CategoryRow`
 * reaches the card without further wiring.
 */
type CategoryCardProps = CategoryRow & {
  /** Whether categories with children can be collapsed. */
  showToggle: boolean;
  /**
   * Gets no id, so the caller has to bind it to the row's category.
   */
  onToggleExpand: () => void;
  /** Without it, tapping the row does nothing. */
  onPress?: () => void;
};

/** A category's row in the list. The deeper the category is in the tree, the smaller the row, down to 82 %. */
export function CategoryCard({
  category,
  parentPath,
  depth,
  hasChildren,
  isExpanded,
  showToggle,
  onToggleExpand,
  onPress,
}: CategoryCardProps) {
  // Gives 1 at depth 0, 0.94 at depth 1 and 0.88 at depth 2. From depth 3 on the lower limit
  // holds; without it the scale would keep falling and turn negative at depth 17.
  const scale = Math.max(0.82, 1 - 0.06 * depth);
  // Rounds to whole units: at depth 2, a size of 60 becomes 52.8 and then 53.
  const sized = (size: number) => Math.round(size * scale);
  // A count of 0 is falsy, so its note is left out. The counts appear just on rows without a
  // parent path, which takes their place otherwise.
  const { products, children } = category._count;
  const gap = sized(12);
  // Where this is false, a nested row shows a muted arrow and a top-level row nothing. The column
  // keeps its width in all three cases, so the row bodies end at the same place.
  const isFoldable = showToggle && hasChildren;
  return (
    <View
      className="flex-row-reverse items-center rounded-2xl border border-border bg-surface"
      style={{ marginRight: depth * INDENT, paddingLeft: gap, columnGap: sized(8) }}
    >
      <Pressable
        accessibilityRole={onPress ? "button" : undefined}
        accessibilityLabel={`${category.name}، ${category.active ? "فعال" : "غیرفعال"}`}
        disabled={!onPress}
        onPress={onPress}
        className="min-w-0 flex-1 flex-row-reverse items-center active:opacity-70"
        style={{ gap, paddingVertical: gap, paddingRight: gap }}
      >
        <StatusIconTile
          status={category.active ? "active" : "inactive"}
          size={sized(60)}
          radius={12}
          iconSize={sized(ICON_SIZE.lg)}
        />
        <View className="min-w-0 flex-1" style={{ gap: sized(4) }}>
          <Text numberOfLines={1} className="font-medium" style={{ fontSize: sized(15) }}>
            {category.name}
          </Text>
          {parentPath ? (
            <CardNote scale={scale} icon={CornerDownLeft} text={`زیرمجموعه: ${parentPath}`} />
          ) : products || children ? (
            <View className="flex-row-reverse" style={{ gap }}>
              {products ? (
                <CardNote scale={scale} icon={Package} text={`${persian(products)} محصول`} />
              ) : null}
              {children ? (
                <CardNote scale={scale} icon={Folder} text={`${persian(children)} زیرگروه`} />
              ) : null}
            </View>
          ) : null}
        </View>
      </Pressable>
      <View className="items-center" style={{ width: sized(28) }}>
        {isFoldable ? (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`زیرمجموعه‌های ${category.name}`}
            aria-expanded={isExpanded}
            onPress={onToggleExpand}
            className="-m-1.5 size-10 items-center justify-center active:opacity-70"
          >
            <View
              className="items-center justify-center rounded-lg bg-surface-secondary"
              style={{ width: sized(28), height: sized(28) }}
            >
              <Icon as={isExpanded ? ChevronDown : ChevronLeft} size={sized(ICON_SIZE.sm)} />
            </View>
          </Pressable>
        ) : depth > 0 ? (
          <Icon as={ChevronLeft} size={sized(ICON_SIZE.sm)} color="mutedForeground" />
        ) : null}
      </View>
    </View>
  );
}

/**
 * Declared below the component that uses it, which works because it is first read when a card
 * renders, after the module has loaded.
 */
const persian = (count: number) => convertEnglishToPersian(String(count));
