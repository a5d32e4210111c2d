import { BlurView } from "expo-blur";
import { StyleSheet } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";

/** The background of a round control: blurs the picture behind it. */
export function Frosted({ intensity }: { intensity: number }) {
  const { isDark } = useTheme();
  return (
    <BlurView
      intensity={intensity}
      tint={isDark ? "dark" : "light"}
      // Round the blur itself, because browsers also blur outside the parent's rounded corners, even if the parent
      // clips its content.
      style={[StyleSheet.absoluteFill, { borderRadius: 999 }]}
    />
  );
}
