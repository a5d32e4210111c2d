/*
 * Draws a translucent layer with a panel: a title, a text that changes with time, and a cancel
 * button. The outer component mounts the layer only while `visible` is true, so the stage and the
 * animation start afresh each time. The source kind selects the texts, and the reduced-motion
 * setting removes the moving band but leaves the texts changing. Nothing here stops the request;
 * that is up to `onCancel`.
 */
import WandSparkles from "lucide-react-native/icons/wand-sparkles";
import { useEffect, useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import Animated, {
  cancelAnimation,
  Easing,
  FadeIn,
  FadeOut,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { AppButton } from "@/ui/app-button";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { FAST_OVERLAY_TIMING, MOTION_TIMING } from "@/ui/theme/motion";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";
import { useTheme } from "@/ui/theme/use-theme";
import type { FormMagicSource } from "./source";

type SourceKind = FormMagicSource["kind"];

const FINDING = "دارم طرف‌حساب و کالاها را پیدا می‌کنم…";
/**
 * The last text of each list stays until the layer goes away, so it has to suit a wait of unknown
 * length.
 */
const STAGES: Record<SourceKind, readonly string[]> = {
  VOICE: ["دارم گوش می‌دهم…", "دارم می‌نویسم چه گفتید…", FINDING],
  PHOTO: ["دارم عکس را می‌خوانم…", "دارم عددها را بررسی می‌کنم…", FINDING],
};

type FormMagicProcessingOverlayProps = { visible: boolean; kind: SourceKind; onCancel: () => void };

/** Covers the form while the service reads the voice note or photos. */
export function FormMagicProcessingOverlay({ visible, ...layer }: FormMagicProcessingOverlayProps) {
  // Unmounting, rather than hiding, is what clears the timer and plays the fade-out.
  return visible ? <ProcessingLayer {...layer} /> : null;
}

function ProcessingLayer({ kind, onCancel }: Omit<FormMagicProcessingOverlayProps, "visible">) {
  const { isDark } = useTheme();
  const isStill = useReducedMotion();
  return (
    <Animated.View
      entering={FadeIn.duration(FAST_OVERLAY_TIMING.enter)}
      exiting={FadeOut.duration(FAST_OVERLAY_TIMING.exit)}
      accessibilityViewIsModal
      aria-modal
      accessibilityLiveRegion="polite"
      style={[styles.layer, { backgroundColor: isDark ? "#0a0d12b8" : "#fafafab8" }]}
    >
      {isStill ? null : <Sweep />}
      <View className="w-4/5 max-w-[320px] items-center gap-3 rounded-2xl border border-border bg-background p-5">
        <View className="size-16 items-center justify-center rounded-full bg-accent-soft">
          <Icon as={WandSparkles} size={ICON_SIZE.xl} color="accentSoftForeground" />
        </View>
        <Text className="font-medium text-[16px] leading-[26px] text-center">پرکردن جادویی</Text>
        <Stage key={kind} texts={STAGES[kind]} />
        <AppButton variant="secondary" className="self-stretch" label="انصراف" onPress={onCancel} />
      </View>
    </Animated.View>
  );
}

/** The service reports no progress, so the texts change after fixed times. */
function Stage({ texts }: { texts: readonly string[] }) {
  // Starts at 0 again when the kind changes too, since the parent uses the kind as key.
  const [stage, setStage] = useState(0);
  const last = texts.length - 1;
  useEffect(() => {
    // Stops advancing at the last index: three texts give 0, 1, 2, 2 and so on, so `texts[stage]`
    // is never undefined.
    const timer = setInterval(() => setStage((now) => Math.min(now + 1, last)), MOTION_TIMING.ambient * 5);
    return () => clearInterval(timer);
  }, [last]);
  return (
    <Text className="min-h-[40px] text-[13px] leading-[20px] text-center text-muted-foreground">
      {texts[stage]}
    </Text>
  );
}

/** A band of light that moves across the screen, behind the panel with the text. */
function Sweep() {
  const { colors, isDark } = useTheme();
  const { width } = useWindowDimensions();
  // 45% of the width, but at least 160: a width of 400 gives 180, and 320 would give 144 and so
  // gets 160.
  const band = Math.max(160, width * 0.45);
  const progress = useSharedValue(0);
  useEffect(() => {
    const pass = { duration: MOTION_TIMING.ambient * 3, easing: Easing.inOut(Easing.quad) };
    // -1 repeats without end. The value jumps back to 0 after each pass, so the band keeps moving
    // in the same direction.
    progress.set(withRepeat(withTiming(1, pass), -1));
    // An endless animation has to be cancelled when the component goes away.
    return () => cancelAnimation(progress);
  }, [progress]);
  // With a width of 400 and a band of 180, the shift runs from -180 to 580, one band width beyond
  // either side. Translating before rotating keeps the path horizontal.
  const moving = useAnimatedStyle(() => ({
    transform: [{ translateX: -band + progress.get() * (width + 2 * band) }, { rotate: "18deg" }],
  }));
  return (
    <Animated.View
      pointerEvents="none"
      style={[
        styles.band,
        { width: band, backgroundColor: colors.accentSoft, opacity: isDark ? 0.35 : 0.6 },
        moving,
      ]}
    />
  );
}

/**
 * The band reaches 200 beyond the top and bottom so that its tilted ends stay out of view;
 * `overflow` on the layer cuts off the excess.
 */
const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    zIndex: 20,
    alignItems: "center",
    justifyContent: "center",
    overflow: "hidden",
  },
  band: { position: "absolute", left: 0, top: -200, bottom: -200 },
});
