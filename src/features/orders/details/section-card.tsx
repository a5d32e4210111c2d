/*
 * Supplies the building blocks of the detail cards: a framed section that fades in, plainer boxes
 * for the records inside it, a line for empty lists and rows of label and value. Only the outer
 * section animates; what it contains appears along with it.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import Animated, { FadeInDown, ReduceMotion } from "react-native-reanimated";
import { FAST_OVERLAY_REANIMATED_ENTER_EASING, MOTION_TIMING } from "@/ui/motion";
import { Text } from "@/ui/text";

/**
 * Built once and shared by all sections. It plays when a section mounts, not when it renders
 * again, and is skipped if the device is set to reduce motion.
 */
const APPEARS = FadeInDown.duration(MOTION_TIMING.entrance)
  .easing(FAST_OVERLAY_REANIMATED_ENTER_EASING)
  .reduceMotion(ReduceMotion.System);

/** What stands on the screen fades in from below, once. */
export const Appearing = ({ children }: { children: ReactNode }) => (
  <Animated.View entering={APPEARS}>{children}</Animated.View>
);

export function SectionCard({ title, children }: { title?: string; children: ReactNode }) {
  return (
    <Appearing>
      <View className="gap-3 rounded-2xl border border-border bg-surface p-4">
        {title ? (
          <Text accessibilityRole="header" className="font-bold text-[15px]">
            {title}
          </Text>
        ) : null}
        {children}
      </View>
    </Appearing>
  );
}

/** One of several records within a card. */
export function SubCard({ children }: { children: ReactNode }) {
  return <View className="gap-2 rounded-xl bg-surface-secondary p-3">{children}</View>;
}

export function EmptyText({ text }: { text: string }) {
  return <Text className="py-2 text-center text-[13px] text-muted-foreground">{text}</Text>;
}

/** A fact in one line; a long value goes on below. */
export function InfoRow({ label, value }: { label: string; value: string }) {
  // Only the value may shrink, so a long one wraps while the label stays level with its first
  // line. The multiplier caps the user's font scaling: 13 grows to at most 16.9.
  return (
    <View className="flex-row-reverse items-start justify-between gap-4">
      <Text maxFontSizeMultiplier={1.3} className="text-[13px] text-muted-foreground">
        {label}
      </Text>
      <Text maxFontSizeMultiplier={1.3} className="shrink font-num-medium text-[13px] text-left">
        {value}
      </Text>
    </View>
  );
}
