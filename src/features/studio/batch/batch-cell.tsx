/*
 * Draws one picture of a batch as a square tile with the product's name under it. `cellState`
 * first reduces the item to one of three states, and that state then decides which image is shown,
 * what lies over it, what a screen reader hears and whether a tap works. A ready tile shows the
 * result; the other two show the dimmed input picture, under a spinner or a warning icon.
 */
import { Image } from "expo-image";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { StudioBatchItem } from "./api";

type BatchCellState = "ready" | "failed" | "building";

const STATE_WORDS = { ready: "آماده", failed: "ناموفق", building: "در حال ساخت" };

/**
 * A COMPLETED item that has no thumbnail yet counts as building, so the tile keeps its spinner
 * instead of claiming to be ready with nothing to show. A status not named here also ends up as
 * building, which leaves the tile disabled.
 */
function cellState({ status, outputThumbnailUrl }: StudioBatchItem): BatchCellState {
  if (status === "COMPLETED" && outputThumbnailUrl) return "ready";
  return status === "FAILED" || status === "CANCELED" ? "failed" : "building";
}

type BatchCellProps = { item: StudioBatchItem; size: number; onOpen: () => void };

export function BatchCell({ item, size, onOpen }: BatchCellProps) {
  const { colors } = useTheme();
  const state = cellState(item);
  const name = item.productName || "محصول";
  // The ready state implies a non-empty thumbnail address. If the input address is empty, the
  // image is left out and the plain square stays.
  const uri = state === "ready" ? item.outputThumbnailUrl : item.inputUrl;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${name}، ${STATE_WORDS[state]}`}
      aria-busy={state === "building"}
      disabled={state === "building"}
      onPress={onOpen}
      className="gap-1.5 active:opacity-85"
      style={{ width: size }}
    >
      <View
        className="overflow-hidden rounded-2xl bg-surface-secondary"
        style={{ width: size, height: size }}
      >
        {uri ? (
          <Image
            source={{ uri }}
            style={[StyleSheet.absoluteFill, state !== "ready" && { opacity: 0.45 }]}
            contentFit="cover"
            transition={200}
            cachePolicy="memory-disk"
            accessibilityIgnoresInvertColors
          />
        ) : null}
        {state === "building" ? (
          <View className="items-center justify-center" style={StyleSheet.absoluteFill}>
            <ActivityIndicator color={colors.accent} />
          </View>
        ) : null}
        {state === "failed" ? (
          <View className="items-center justify-center" style={[StyleSheet.absoluteFill, VEIL]}>
            <Icon as={CircleAlert} size={ICON_SIZE.xl} color="#ffffff" />
          </View>
        ) : null}
      </View>
      <View>
        <Text numberOfLines={1} className="text-[13px]">
          {name}
        </Text>
        {state === "failed" ? (
          <Text numberOfLines={2} className="text-[12px] text-muted-foreground">
            ساخته نشد؛ برای تلاش دوباره بزنید.
          </Text>
        ) : null}
      </View>
    </Pressable>
  );
}

/**
 * Declared after the component that uses it, which works because it is read at render time, when
 * the module has finished loading.
 */
const VEIL = { backgroundColor: "rgba(0, 0, 0, 0.35)" };
