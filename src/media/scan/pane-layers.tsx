import { useEffect, useRef } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withTiming,
} from "react-native-reanimated";
import type { AimRect, GateHint } from "@/domain/catalog/scan-gate";
import type { SaleScanPulse } from "@/media/scan/scan-pulse";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";

const timed = (duration: number) => ({ duration, easing: BRAND_EASING });

/** The frame that shows where to hold the barcode. Leaves room for the scan's result at the bottom of the picture. */
export function AimBox({ busy, onPlace }: { busy: boolean; onPlace: (rect: AimRect) => void }) {
  return (
    <View
      pointerEvents="none"
      className="absolute inset-x-0 top-0 items-center justify-center"
      style={{ bottom: 62 }}
    >
      <View
        onLayout={({ nativeEvent }) => onPlace(nativeEvent.layout)}
        className={cn(
          "h-28 w-[58%] items-center justify-center rounded-2xl border-2",
          busy ? "border-white" : "border-accent",
        )}
      >
        {busy ? <ActivityIndicator size="small" color="#FFFFFF" /> : null}
      </View>
    </View>
  );
}

export function DimLayer({ isActive }: { isActive: boolean }) {
  const opacity = useSharedValue(1);
  useEffect(() => {
    opacity.set(withTiming(isActive ? 0 : 1, timed(MOTION_TIMING.entrance)));
  }, [isActive, opacity]);
  const style = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return <Animated.View pointerEvents="none" style={[StyleSheet.absoluteFill, styles.dim, style]} />;
}

/** Flashes once for each new `pulse`, in the colour of its tone. */
export function FlashLayer({ pulse }: { pulse: SaleScanPulse | null }) {
  const { colors } = useTheme();
  const opacity = useSharedValue(0);
  const key = pulse?.key;
  // When the pane opens, it must not flash for an earlier pulse.
  const seenKey = useRef(key);
  useEffect(() => {
    if (key === seenKey.current) return;
    seenKey.current = key;
    opacity.set(0);
    opacity.set(
      withSequence(
        withTiming(0.32, timed(MOTION_TIMING.micro)),
        withTiming(0, timed(MOTION_TIMING.entrance)),
      ),
    );
  }, [key, opacity]);
  const style = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  const backgroundColor = {
    success: colors.success,
    warning: colors.warning,
    error: colors.danger,
  }[pulse?.tone ?? "success"];
  return <Animated.View pointerEvents="none" style={[StyleSheet.absoluteFill, { backgroundColor }, style]} />;
}

const HINTS: Record<GateHint["kind"] | "aim", string> = {
  hold: "برای افزودن دوباره، کالا را از جلوی دوربین بردارید",
  multiple: "فقط یک بارکد جلوی دوربین باشد",
  aim: "بارکد را داخل کادر دوربین نگه دارید",
};

/** A hint on the picture. "aim", at the bottom, says how to aim; the others, at the top, why a code is not scanned. */
export function Hint({ kind }: { kind: keyof typeof HINTS }) {
  const isAim = kind === "aim";
  return (
    <View
      pointerEvents="none"
      accessibilityLiveRegion={isAim ? undefined : "polite"}
      className={cn(
        "self-center rounded-full bg-black/65 px-3.5 py-1.5",
        !isAim && "absolute top-3 max-w-[70%] rounded-xl",
      )}
    >
      <Text className="text-center text-[12px] text-white">{HINTS[kind]}</Text>
    </View>
  );
}

const styles = StyleSheet.create({ dim: { backgroundColor: "rgba(0, 0, 0, 0.55)" } });
