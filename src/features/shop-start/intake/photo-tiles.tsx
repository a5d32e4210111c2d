/*
 * Draws a wrapping grid of square tiles, each filled by its image or, if it has none, by a package
 * icon.
 */
import { Image } from "expo-image";
import Package from "lucide-react-native/icons/package";
import { StyleSheet, View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";

const MAX_TILES = 6;

/**
 * `key` has to be unique within one list. Without a `label`, a tile counts as decoration and is
 * hidden from screen readers.
 */
export type Tile = { key: string; imageUrl?: string; label?: string };

/** Up to six photos or products, three to a row. On small phones, `-mx-2` extends the row into the screen's padding. */
export function PhotoTiles({ tiles }: { tiles: Tile[] }) {
  // The maximum width fits exactly three tiles: 3 × 96 px plus two gaps of 10 px make 308 px, so a
  // fourth tile wraps.
  return (
    <View className="-mx-2 mb-2 max-w-[308px] flex-row-reverse flex-wrap justify-center gap-2.5">
      {tiles.slice(0, MAX_TILES).map(({ key, imageUrl, label }) => (
        <View
          key={key}
          accessible={label !== undefined}
          accessibilityRole={label === undefined ? undefined : "image"}
          accessibilityLabel={label}
          aria-hidden={label === undefined}
          className="size-24 items-center justify-center overflow-hidden rounded-xl bg-surface-secondary"
        >
          {imageUrl ? (
            <Image source={imageUrl} contentFit="cover" style={StyleSheet.absoluteFill} />
          ) : (
            <Icon as={Package} size={ICON_SIZE.xl} color="mutedForeground" />
          )}
        </View>
      ))}
    </View>
  );
}
