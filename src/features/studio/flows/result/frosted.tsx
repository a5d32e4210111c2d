import { BlurView } from "expo-blur";
import { StyleSheet } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";

/** Blurs the background of a round control. */
export function Frosted({ intensity }: { intensity: number }) {
  const { isDark } = useTheme();
  return (
    <BlurView
      intensity={intensity}
      tint={isDark ? "dark" : "light"}
      // Browsers also blur outside the parent's rounded corners, even if the parent clips its content.
      style={[StyleSheet.absoluteFill, { borderRadius: 999 }]}
    />
  );
}
