import { BlurView } from "expo-blur";
import { LinearGradient } from "expo-linear-gradient";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { cn } from "./cn";
import { useTheme } from "./theme/use-theme";

const LIGHT = ["rgba(255, 255, 255, 0.7)", "rgba(255, 255, 255, 0.45)"] as const;
const DARK = ["rgba(255, 255, 255, 0.08)", "rgba(255, 255, 255, 0.03)"] as const;

/** A frosted glass surface: what is behind it shows through, blurred. */
export function Frosted({ className, children }: { className?: string; children: ReactNode }) {
  const { isDark } = useTheme();
  return (
    <View className={cn("overflow-hidden rounded-2xl border border-border", className)}>
      <BlurView
        intensity={isDark ? 20 : 40}
        tint={isDark ? "dark" : "light"}
        style={StyleSheet.absoluteFill}
      />
      <LinearGradient colors={isDark ? DARK : LIGHT} style={StyleSheet.absoluteFill} />
      {children}
    </View>
  );
}
