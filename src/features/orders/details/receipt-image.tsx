/*
 * Shows a receipt picture in a frame of fixed height, with a notice while there is no source and
 * another if loading fails. The image's own events move the state from loading to loaded or
 * failed, and that state selects what the frame contains. Pressing the frame asks the parent to
 * enlarge the picture.
 */
import { Image, type ImageSource } from "expo-image";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import ImageIcon from "lucide-react-native/icons/image";
import Maximize2 from "lucide-react-native/icons/maximize-2";
import { useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type ReceiptImageProps = { source: ImageSource | null; recyclingKey: string; onEnlarge: () => void };

/** The whole picture in a frame; a press shows it over the whole screen. */
export function ReceiptImage({ source, recyclingKey, onEnlarge }: ReceiptImageProps) {
  // Nothing sets this back to "loading", and a failure removes the image, so no later event can
  // clear it. A new attempt or another receipt needs a fresh instance, for example through a
  // changed `key`.
  const [state, setState] = useState<"loading" | "loaded" | "failed">("loading");
  const { colors } = useTheme();
  // A failure takes precedence over a missing source, both here and in the choice of notice below.
  const isShown = source !== null && state !== "failed";
  return (
    <Pressable
      accessibilityRole="imagebutton"
      accessibilityLabel="بزرگ‌نمایی تصویر رسید"
      onPress={() => {
        // Blocks the press when there is no picture to enlarge. A picture that is still loading
        // can already be opened.
        if (!isShown) return;
        haptic.impact();
        onEnlarge();
      }}
      className="h-[280px] items-center justify-center overflow-hidden rounded-2xl border border-border bg-surface-secondary"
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
      ) : state === "failed" ? (
        <Notice icon={CircleAlert} text="تصویر رسید بارگیری نشد" />
      ) : (
        <Notice icon={ImageIcon} text="در حال آماده‌سازی تصویر..." />
      )}
    </Pressable>
  );
}

/**
 * Uses fixed black and white instead of theme colours, because it lies on top of a picture and not
 * on a themed surface.
 */
const EnlargeBadge = () => (
  <View className="absolute top-2.5 left-2.5 size-8 items-center justify-center rounded-full bg-black/50">
    <Icon as={Maximize2} size={ICON_SIZE.xs} color="#ffffff" />
  </View>
);

/**
 * Shared by the waiting and failed cases, which differ only in icon and text.
 */
const Notice = ({ icon, text }: { icon: IconComponent; text: string }) => (
  <View className="items-center gap-2">
    <Icon as={icon} size={ICON_SIZE.xl} color="mutedForeground" />
    <Text className="text-center text-[13px] text-muted-foreground">{text}</Text>
  </View>
);
