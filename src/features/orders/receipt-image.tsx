/*
 * Draws a receipt picture inside a pressable frame and swaps the frame's content as the picture
 * arrives. Without a source the frame shows the waiting text. With one it mounts the image under a
 * spinner, and the image's load and error callbacks then move the local state on, to the enlarge
 * badge or to the failed text. The frame can be pressed as soon as the image is mounted, so also
 * while it is still loading.
 */
import { Image, type ImageSource } from "expo-image";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import ImageIcon from "lucide-react-native/icons/image";
import Maximize2 from "lucide-react-native/icons/maximize-2";
import { useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type ReceiptImageProps = {
  source: ImageSource | null;
  recyclingKey?: string;
  /**
   * Stands in for a missing `source`. While the image itself loads, the spinner is shown instead.
   */
  waitingText: string;
  failedText: string;
  onEnlarge: () => void;
  className?: string;
};

/** Shows the whole picture in a frame. A tap opens the picture in full screen. */
export function ReceiptImage({
  source,
  recyclingKey,
  waitingText,
  failedText,
  onEnlarge,
  className,
}: ReceiptImageProps) {
  // Starts as "loading" even if `source` is null. No spinner appears then, because it is rendered
  // only together with the image.
  const [state, setState] = useState<"loading" | "loaded" | "failed">("loading");
  const { colors } = useTheme();
  const hasFailed = state === "failed";
  // Decides both the content and whether a tap works. A null source gives false with the state
  // still "loading", so the frame is disabled and shows `waitingText`, not `failedText`.
  const isShown = source !== null && !hasFailed;
  return (
    <Pressable
      accessibilityRole="imagebutton"
      accessibilityLabel="بزرگ‌نمایی تصویر رسید"
      disabled={!isShown}
      onPress={withImpact(onEnlarge)}
      className={cn(
        "h-[280px] items-center justify-center overflow-hidden rounded-2xl border border-border bg-surface-secondary active:opacity-80",
        className,
      )}
    >
      {isShown ? (
        <>
          <Image
            source={source}
            recyclingKey={recyclingKey}
            contentFit="contain"
            cachePolicy="memory-disk"
            transition={120}
            accessibilityLabel="تصویر رسید پرداخت"
            accessibilityIgnoresInvertColors
            onLoad={() => setState("loaded")}
            onError={() => setState("failed")}
            style={StyleSheet.absoluteFill}
          />
          {state === "loading" ? <ActivityIndicator color={colors.accent} /> : <EnlargeBadge />}
        </>
      ) : (
        <View className="items-center gap-2">
          <Icon as={hasFailed ? CircleAlert : ImageIcon} size={ICON_SIZE.xl} color="mutedForeground" />
          <Text className="text-center text-[13px] text-muted-foreground">
            {hasFailed ? failedText : waitingText}
          </Text>
        </View>
      )}
    </Pressable>
  );
}

/**
 * Has no press handler of its own, so a tap on it counts as a tap on the frame. Its fixed white
 * and translucent black don't follow the theme, because it lies on a picture.
 */
const EnlargeBadge = () => (
  <View className="absolute top-2.5 left-2.5 size-8 items-center justify-center rounded-full bg-black/50">
    <Icon as={Maximize2} size={ICON_SIZE.xs} color="#ffffff" />
  </View>
);
