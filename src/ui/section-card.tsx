import type { ReactElement, ReactNode } from "react";
import { View } from "react-native";
import Animated, { FadeInDown, FadeInUp, ReduceMotion } from "react-native-reanimated";
import { Ltr } from "./ltr";
import { Text } from "./text";
import { FAST_OVERLAY_REANIMATED_ENTER_EASING, MOTION_TIMING } from "./theme/motion";

const appear = (entrance: typeof FadeInDown | typeof FadeInUp) =>
  entrance
    .duration(MOTION_TIMING.entrance)
    .easing(FAST_OVERLAY_REANIMATED_ENTER_EASING)
    .reduceMotion(ReduceMotion.System);
const ENTRANCES = { below: appear(FadeInDown), above: appear(FadeInUp) };

type AppearingProps = { from?: keyof typeof ENTRANCES; children: ReactNode };

/** Fades its children in and slides them into place, once, when they mount. */
export const Appearing = ({ from = "below", children }: AppearingProps) => (
  <Animated.View entering={ENTRANCES[from]}>{children}</Animated.View>
);

export function SectionCard({ title, from, children }: AppearingProps & { title?: string }) {
  return (
    <Appearing from={from}>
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

type InfoRowProps = {
  label: string;
  value: string | ReactElement;
  /** For a number or code that the user may want to copy: shown left to right, and selectable by default. */
  isCode?: boolean;
  /** Whether the value can be selected and copied. Must be false inside a pressable element. */
  selectable?: boolean;
};

/** A label and its value; a long value wraps onto more lines. */
export function InfoRow({ label, value, isCode = false, selectable = isCode }: InfoRowProps) {
  const Value = isCode ? Ltr : Text;
  return (
    <View className="flex-row-reverse items-start justify-between gap-4">
      <Text maxFontSizeMultiplier={1.3} className="text-[13px] text-muted-foreground">
        {label}
      </Text>
      {typeof value === "string" ? (
        <Value
          selectable={selectable}
          maxFontSizeMultiplier={1.3}
          className="min-w-0 shrink font-num-medium text-[13px] text-left"
        >
          {value}
        </Value>
      ) : (
        value
      )}
    </View>
  );
}
