/*
 * Draws a column of gray cards shaped like list records while the real ones load. The group is a
 * single accessible element, so a screen reader announces one loading message instead of stopping
 * at each shape.
 */
import { Skeleton } from "heroui-native/skeleton";
import { View } from "react-native";
import { useTheme } from "../theme/use-theme";

/** Placeholder cards for content that is loading. */
export function SkeletonRows({ count = 6 }: { count?: number }) {
  const { colors } = useTheme();
  const fill = { backgroundColor: colors.surface3 };
  // A count of 3 gives [0, 1, 2]. The index can serve as the key because the rows are identical
  // and hold no state of their own.
  const rows = Array.from({ length: count }, (_, index) => index);
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="در حال بارگذاری"
      aria-busy
      className="gap-2.5"
    >
      {rows.map((row) => (
        <View
          key={row}
          className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3"
        >
          <Skeleton style={fill} className="size-14 rounded-xl" />
          <View className="flex-1 items-end gap-2.5">
            <Skeleton style={fill} className="h-3.5 w-3/5 rounded-md" />
            <Skeleton style={fill} className="h-3 w-2/5 rounded-md" />
          </View>
        </View>
      ))}
    </View>
  );
}
