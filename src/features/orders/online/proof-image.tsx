/*
 * Shows a receipt picture in a frame of fixed height that also works as a button. The image's own
 * callbacks move the state from loading to loaded or failed. That state and the source decide
 * together between the picture, with a spinner until it has loaded, and an icon with a text. The
 * button works only while the picture is being drawn.
 */
import { Image, type ImageSource } from "expo-image";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import ImageIcon from "lucide-react-native/icons/image";
import { useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type ProofImageProps = { source: ImageSource | null; onEnlarge: () => void };

/** The whole picture in a frame; a press shows it over the whole screen. */
export function ProofImage({ source, onEnlarge }: ProofImageProps) {
  // After a failure the image is no longer rendered, so no callback follows and the state stays
  // "failed" for as long as the component is mounted.
  const [state, setState] = useState<"loading" | "loaded" | "failed">("loading");
  const { colors } = useTheme();
  const hasFailed = state === "failed";
  // A null source means there is nothing to draw yet, and the text says that the picture is being
  // fetched. "loading" still counts as shown, because the image must be mounted to load and to
  // report back.
  const isShown = source !== null && !hasFailed;
  return (
    <Pressable
      accessibilityRole="imagebutton"
      accessibilityLabel="بزرگ‌نمایی تصویر رسید"
      aria-disabled={!isShown}
      disabled={!isShown}
      onPress={() => {
        haptic.impact();
        onEnlarge();
      }}
      className="h-[180px] items-center justify-center overflow-hidden rounded-xl border border-border bg-surface active:opacity-80"
    >
      {isShown ? (
        <>
          <Image
            source={source}
            contentFit="contain"
            cachePolicy="memory-disk"
            transition={120}
            accessibilityLabel="تصویر رسید پرداخت"
            accessibilityIgnoresInvertColors
            onLoad={() => setState("loaded")}
            onError={() => setState("failed")}
            style={StyleSheet.absoluteFill}
          />
          {state === "loading" ? <ActivityIndicator color={colors.accent} /> : null}
        </>
      ) : (
        <View className="items-center gap-2">
          <Icon as={hasFailed ? CircleAlert : ImageIcon} size={ICON_SIZE.xl} color="mutedForeground" />
          <Text className="text-center text-[13px] text-muted-foreground">
            {hasFailed ? "تصویر رسید دریافت نشد" : "در حال دریافت تصویر رسید"}
          </Text>
        </View>
      )}
    </Pressable>
  );
}
