/*
 * Layers that cover the studio's canvas during an upload, during a run or after a failure. All
 * three share `Overlay`, which fills its parent, fades in and out and tints what lies beneath.
 * `GenerationOverlay` does the most: it counts the seconds since the run started, has
 * `studioBuildProgress` turn them into a fraction and a remaining time, and feeds these to the
 * progress bar and the caption. The parent decides which layer is mounted.
 */
import { BlurView } from "expo-blur";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { type ReactNode, useEffect } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import Animated, {
  FadeIn,
  FadeOut,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import type { StudioOperationType } from "@/domain/studio/operations";
import { isStudioRunLive, type StudioRunStatus } from "@/domain/studio/run";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { EQUAL_DIGITS } from "@/ui/theme/fonts";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { formatStudioDuration, studioBuildProgress } from "../../progress/build-progress";
import { StudioOperationLoader } from "../../progress/studio-operation-loader";
import { useSecondsSince } from "../../progress/use-seconds-since";

const APPEARS = FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);
/**
 * Reanimated keeps an unmounted layer on screen until this fade ends, so a layer that replaces
 * another overlaps it briefly.
 */
const GOES = FadeOut.duration(MOTION_TIMING.micro).easing(BRAND_EASING);

/**
 * Positioned absolutely, so the parent must be the area to cover. The translucent background is
 * drawn with or without the blur, which keeps the content legible in both cases.
 */
function Overlay({ isBlurred = true, children }: { isBlurred?: boolean; children: ReactNode }) {
  const { isDark } = useTheme();
  const backgroundColor = isDark ? "rgba(0,0,0,0.45)" : "rgba(255,255,255,0.55)";
  return (
    <Animated.View entering={APPEARS} exiting={GOES} style={StyleSheet.absoluteFill}>
      {isBlurred ? (
        <BlurView intensity={24} tint={isDark ? "dark" : "light"} style={StyleSheet.absoluteFill} />
      ) : null}
      <View className="flex-1 items-center justify-center gap-4 p-6" style={{ backgroundColor }}>
        {children}
      </View>
    </Animated.View>
  );
}

/**
 * `aria-live` lets screen readers announce a changed caption, such as a new remaining time,
 * without moving the focus.
 */
const Caption = ({ text }: { text: string }) => (
  <View className="rounded-full bg-surface-secondary px-4 py-1.5">
    <Text aria-live="polite" className="text-center font-medium text-[13px]" style={EQUAL_DIGITS}>
      {text}
    </Text>
  </View>
);

export function UploadOverlay() {
  const { colors } = useTheme();
  return (
    <Overlay>
      <ActivityIndicator size="small" color={colors.foreground} />
      <Caption text="در حال آپلود تصویر..." />
    </Overlay>
  );
}

export type GenerationOverlayProps = {
  operationType: StudioOperationType;
  /**
   * Without a status the run does not count as live: the overlay then shows the loader and a
   * general caption, but no progress bar.
   */
  runStatus?: StudioRunStatus | null;
  estimatedSeconds?: number | null;
  /**
   * Elapsed time is counted only for a live run that has this value.
   */
  runStartedAt?: string | null;
};

export function GenerationOverlay({
  operationType,
  runStatus,
  estimatedSeconds,
  runStartedAt,
}: GenerationOverlayProps) {
  const { colors } = useTheme();
  const isLive = Boolean(runStatus && isStudioRunLive(runStatus));
  // Both arguments switch the counter off unless the run is live and its start is known.
  const elapsed = useSecondsSince(isLive ? runStartedAt : null, isLive && Boolean(runStartedAt));
  const { fraction, remaining, overdue } = studioBuildProgress(elapsed, estimatedSeconds);
  // The order matters: a queued run says so even if an estimate exists. After that a remaining
  // time wins, then the elapsed time of an overdue run, and the general text covers what is left,
  // such as a live run with neither.
  const caption = (() => {
    if (runStatus === "QUEUED") return "در صف پردازش";
    if (isLive && remaining !== null) return `در حال پردازش · حدود ${formatStudioDuration(remaining)} مانده`;
    if (isLive && overdue) return `در حال پردازش · ${formatStudioDuration(elapsed)} گذشته`;
    return "در حال پردازش";
  })();
  return (
    <Overlay>
      <StudioOperationLoader
        operationType={operationType}
        size={104}
        color={colors.foreground}
        mutedColor={colors.mutedForeground}
      />
      {isLive ? <DeterminateProgressBar percent={fraction * 100} /> : null}
      <Caption text={caption} />
    </Overlay>
  );
}

/** Grows from the right. */
function DeterminateProgressBar({ percent }: { percent: number }) {
  // Starts at 0, so a bar mounted in the middle of a run first grows to the current value.
  const filled = useSharedValue(0);
  // Each new percentage animates from the width reached so far, so the bar does not jump between
  // updates. For a fraction of 0.426 the width heads for 42.6%, while screen readers get the
  // rounded 43.
  useEffect(() => {
    filled.set(withTiming(percent, { duration: MOTION_TIMING.ambient, easing: BRAND_EASING }));
  }, [filled, percent]);
  // Reads the shared value inside the animated style, so the width changes without rendering the
  // component again.
  const width = useAnimatedStyle(() => ({ width: `${filled.get()}%` }));
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(percent)}
      className="h-1 w-[150px] overflow-hidden rounded-full bg-border"
    >
      <Animated.View className="absolute right-0 h-1 rounded-full bg-accent" style={width} />
    </View>
  );
}

/**
 * Leaves the picture beneath unblurred. The retry button exists only if `onRetry` is given, so an
 * error that cannot be retried shows just its message. The icon's background appends the hex alpha
 * `1f`, about 12%, to the danger colour, which therefore has to be a six-digit hex value.
 */
export function ErrorOverlay({ message, onRetry }: { message: string; onRetry?: () => void }) {
  const { colors } = useTheme();
  return (
    <Overlay isBlurred={false}>
      <View className="max-w-full items-center gap-3 rounded-2xl border border-border bg-surface-secondary p-5">
        <View
          className="h-12 w-12 items-center justify-center rounded-xl"
          style={{ backgroundColor: `${colors.danger}1f` }}
        >
          <Icon as={CircleAlert} size={ICON_SIZE.lg} color="danger" />
        </View>
        <Text accessibilityRole="alert" className="text-center">
          {message}
        </Text>
        {onRetry ? (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="تلاش مجدد"
            onPress={onRetry}
            className="min-h-10 flex-row-reverse items-center gap-1.5 rounded-full bg-accent px-4 active:opacity-80"
          >
            <Icon as={RefreshCw} size={ICON_SIZE.sm} color="accentForeground" />
            <Text className="font-medium text-[13px] text-accent-foreground">تلاش مجدد</Text>
          </Pressable>
        ) : null}
      </View>
    </Overlay>
  );
}
