import { useEffect } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import Animated, {
  cancelAnimation,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { ParmelLogotype } from "./logotype";
import { Text } from "./text";
import { BRAND_EASING, MOTION_TIMING } from "./theme/motion";
import { useReducedMotion } from "./theme/use-reduced-motion";
import { useTheme } from "./theme/use-theme";

const DOTS = [0, 1, 2];

type AppLoadingScreenProps = {
  branded?: boolean;
  label?: string;
  version?: string;
  style?: StyleProp<ViewStyle>;
};

export function AppLoadingScreen({
  branded = false,
  label = "در حال آماده‌سازی…",
  version,
  style,
}: AppLoadingScreenProps) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  return (
    <View style={[styles.screen, { backgroundColor: colors.background }, style]}>
      <View
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel={label}
        aria-busy
        style={styles.progress}
      >
        <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.hiddenPart}>
          {branded ? <ParmelLogotype size={64} color={colors.accent} /> : null}
          <DotWave color={colors.accent} />
          <Text className="font-medium text-[14px] leading-[22px] text-center text-muted-foreground">
            {label}
          </Text>
        </View>
      </View>
      {version ? (
        <Text
          className="absolute inset-x-0 font-num text-[13px] leading-[20px] text-center text-muted-foreground"
          style={{ bottom: Math.max(insets.bottom + 16, 32) }}
        >
          نسخه {version}
        </Text>
      ) : null}
    </View>
  );
}

function DotWave({ color }: { color: string }) {
  const phase = useSharedValue(0);
  const reducedMotion = useReducedMotion();
  useEffect(() => {
    if (reducedMotion) return;
    phase.set(0);
    const cycle = { duration: DOTS.length * MOTION_TIMING.ambient, easing: BRAND_EASING };
    phase.set(withRepeat(withTiming(DOTS.length, cycle), -1));
    return () => {
      cancelAnimation(phase);
      phase.set(0);
    };
  }, [phase, reducedMotion]);
  return (
    <View style={styles.dots}>
      {DOTS.map((dot) => (
        <Dot key={dot} index={dot} phase={phase} color={color} still={reducedMotion} />
      ))}
    </View>
  );
}

type DotProps = { index: number; phase: SharedValue<number>; color: string; still: boolean };

function Dot({ index, phase, color, still }: DotProps) {
  const look = useAnimatedStyle(() => {
    if (still) return { opacity: 0.7, transform: [{ translateY: 0 }] };
    const wave = Math.max(0, Math.cos(((phase.get() - index) * 2 * Math.PI) / 3));
    return { opacity: 0.3 + 0.7 * wave, transform: [{ translateY: -3 * wave }] };
  });
  return <Animated.View style={[styles.dot, { backgroundColor: color }, look]} />;
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: "center", justifyContent: "center" },
  progress: { maxWidth: "100%" },
  hiddenPart: { alignItems: "center", gap: 16 },
  dots: { flexDirection: "row", alignItems: "center", gap: 8, height: 16 },
  dot: { width: 7, height: 7, borderRadius: 4 },
});
