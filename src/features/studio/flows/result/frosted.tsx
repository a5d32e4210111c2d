import { BlurView } from "expo-blur";
import { StyleSheet } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";

/** Blurs what lies behind a round control. */
export function Frosted({ intensity }: { intensity: number }) {
  const { isDark } = useTheme();
  return (
    <BlurView
      intensity={intensity}
      tint={isDark ? "dark" : "light"}
      // A browser blurs beyond the corners of what clips it.
      style={[StyleSheet.absoluteFill, { borderRadius: 999 }]}
    />
  );
}
