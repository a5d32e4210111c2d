/*
 * Draws grey placeholders in the shape of the identity form while the profile loads: a logo with
 * two lines beside it, then label and input pairs. The outer view is one accessible element, so a
 * screen reader hears a single loading message instead of the separate blocks.
 */
import { Skeleton } from "heroui-native/skeleton";
import { View } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * Used only as React keys and for the number of rows.
 */
const FIELDS = ["name", "title", "category", "phone"];

export function IdentitySkeleton() {
  const fill = { backgroundColor: useTheme().colors.surface3 };
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="در حال بارگذاری اطلاعات فروشگاه"
      aria-busy
      className="gap-5"
    >
      <View className="flex-row-reverse items-center gap-4">
        <Skeleton style={fill} className="size-20 rounded-2xl" />
        <View className="flex-1 items-end gap-3">
          <Skeleton style={fill} className="h-4 w-3/5 rounded-md" />
          <Skeleton style={fill} className="h-3.5 w-2/5 rounded-md" />
        </View>
      </View>
      {FIELDS.map((field) => (
        <View key={field} className="items-end gap-2">
          <Skeleton style={fill} className="h-3.5 w-1/3 rounded-md" />
          <Skeleton style={fill} className="h-11 w-full rounded-xl" />
        </View>
      ))}
    </View>
  );
}
