/*
 * Renders a card with one row per ingredient of a picture: a thumbnail, a label and its value.
 */
import { Image } from "expo-image";
import { View } from "react-native";
import { Text } from "@/ui/text";

/**
 * `key` must be unique among the rows. `imageUrl` may be missing or null.
 */
export type RecipeRow = { key: string; label: string; value: string; imageUrl?: string | null };

/** Lists what a picture was made from. */
export function ResultRecipe({ rows }: { rows: readonly RecipeRow[] }) {
  // The thumbnail box is drawn even without an image, and the label has a fixed width, so labels
  // and values line up across rows. A value too long for one line is cut off.
  return (
    <View className="gap-3 rounded-2xl border border-border bg-surface p-4">
      <Text className="font-medium text-[12px] text-muted-foreground">جزئیات ساخت</Text>
      {rows.map(({ key, label, value, imageUrl }) => (
        <View key={key} className="flex-row-reverse items-center gap-3">
          <View className="h-9 w-9 overflow-hidden rounded-[10px] bg-surface-secondary">
            {imageUrl ? (
              <Image
                source={{ uri: imageUrl }}
                style={FILLS}
                contentFit="cover"
                cachePolicy="memory-disk"
                accessibilityIgnoresInvertColors
              />
            ) : null}
          </View>
          <Text className="w-[52px] text-[13px] text-muted-foreground">{label}</Text>
          <Text numberOfLines={1} className="flex-1 font-medium text-[13px]">
            {value}
          </Text>
        </View>
      ))}
    </View>
  );
}

/**
 * The image needs an explicit size to fill its box, which clips it to the rounded corners.
 */
const FILLS = { width: "100%", height: "100%" } as const;
