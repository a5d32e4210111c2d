/*
 * Lays the full picture over a blurred preview and shows a pill in the corner until loading ends.
 * The image's own events drive `state`: loading shows progress, an error swaps in the retry pill,
 * and loaded removes both preview and pill. A retry raises `attempt`, which is part of the image's
 * key, so React mounts a new image that loads from the start. The preview stays visible after an
 * error too.
 */
import { Image } from "expo-image";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import Animated, { FadeIn, FadeOut } from "react-native-reanimated";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { EQUAL_DIGITS } from "@/ui/theme/fonts";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { Frosted } from "./frosted";

type StudioProgressiveImageProps = {
  /**
   * Part of the inner image's key, so a new address remounts that image. `percent` and `attempt`
   * live in this component and would survive, which is why the caller must change the outer `key`.
   */
  uri: string;
  /** Shown blurred until the picture has loaded, for example a small version of it. */
  previewUri?: string | null;
  accessibilityLabel: string;
};

/** Shows a finished picture, with progress while it loads. Another picture needs another `key`, to reset the state. */
export function StudioProgressiveImage({ uri, previewUri, accessibilityLabel }: StudioProgressiveImageProps) {
  const [state, setState] = useState<"loading" | "loaded" | "error">("loading");
  // Null means that no usable progress has arrived; the pill then shows its text without a number.
  const [percent, setPercent] = useState<number | null>(null);
  const [attempt, setAttempt] = useState(0);
  return (
    <View className="bg-surface-secondary" style={StyleSheet.absoluteFill}>
      {previewUri && state !== "loaded" ? (
        // Remove the preview once the picture has loaded, or it would show through transparent areas.
        <Animated.View exiting={GOES} style={StyleSheet.absoluteFill}>
          <Image
            source={{ uri: previewUri }}
            style={StyleSheet.absoluteFill}
            contentFit="cover"
            blurRadius={18}
            accessibilityIgnoresInvertColors
          />
        </Animated.View>
      ) : null}
      <Image
        key={`${uri} ${attempt}`}
        source={{ uri }}
        style={StyleSheet.absoluteFill}
        contentFit="contain"
        cachePolicy="memory-disk"
        transition={MOTION_TIMING.entrance}
        accessibilityLabel={accessibilityLabel}
        accessibilityIgnoresInvertColors
        onLoadStart={() => setState("loading")}
        onProgress={({ loaded, total }) => {
          // A total of 0 is skipped, since dividing by it gives no usable number. The cap holds
          // back 100 until `onLoad`: 996 of 1000 bytes rounds to 100 but is shown as 99.
          if (total > 0) setPercent(Math.min(99, Math.round((loaded / total) * 100)));
        }}
        onLoad={() => setState("loaded")}
        onError={() => setState("error")}
      />
      {state === "loaded" ? null : (
        <Animated.View entering={APPEARS} exiting={GOES} className="absolute right-3 bottom-3">
          {state === "error" ? (
            <RetryPill
              onPress={() => {
                // Clear the number of the failed attempt, or the new one would start with the old
                // percentage.
                setPercent(null);
                setState("loading");
                // The new key is what actually restarts the load; resetting `state` alone would
                // only change the pill.
                setAttempt((count) => count + 1);
              }}
            />
          ) : (
            <LoadingPill percent={percent} />
          )}
        </Animated.View>
      )}
    </View>
  );
}

/**
 * These two are built once for the module. They may stand below the component because it reads
 * them only when it renders.
 */
const APPEARS = FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);
const GOES = FadeOut.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);

/**
 * While `percent` is null, `aria-valuenow` is left undefined, so no value is announced. A real 0
 * is kept by `??` and shown as 0.
 */
function LoadingPill({ percent }: { percent: number | null }) {
  const { colors } = useTheme();
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="بارگذاری تصویر با کیفیت کامل"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent ?? undefined}
      className="flex-row-reverse items-center gap-1.5 overflow-hidden rounded-full px-3 py-1.5"
      style={{ borderWidth: StyleSheet.hairlineWidth, borderColor: colors.border }}
    >
      <Frosted intensity={40} />
      <ActivityIndicator size="small" color={colors.foreground} />
      <Text className="font-medium text-[12px]" style={EQUAL_DIGITS}>
        در حال بارگذاری کیفیت کامل
        {percent === null ? "" : ` · ${convertEnglishToPersian(String(percent))}٪`}
      </Text>
    </View>
  );
}

/**
 * Holds no state; the reset of progress and the new attempt happen in the parent's `onPress`.
 */
function RetryPill({ onPress }: { onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="بارگذاری دوباره تصویر"
      onPress={onPress}
      className="flex-row-reverse items-center gap-1.5 rounded-full bg-surface px-3 py-1.5 active:opacity-70"
    >
      <Icon as={RefreshCw} size={ICON_SIZE.sm} />
      <Text className="font-medium text-[12px]">تصویر باز نشد؛ تلاش دوباره</Text>
    </Pressable>
  );
}
