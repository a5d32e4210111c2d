/*
 * Renders the summary of an order: `orderSummaryRows` turns the amounts into labelled rows, and
 * the total follows below a separator. The total is passed in and is not added up from the rows
 * here. Tax that lies in the prices gets no row, so it appears as a note under the total. Changes
 * are animated in three ways: the amounts dim while `pending`, a changed value fades in, and the
 * total grows briefly.
 */
import { useEffect } from "react";
import { View } from "react-native";
import Animated, {
  FadeIn,
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import { PriceText } from "@/money/price-text";
import { Text } from "@/ui/text";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { type OrderSummary, orderSummaryRows, type SummaryRow } from "./order-summary-rows";

type OrderSummaryCardProps = OrderSummary & {
  total: number;
  /** True while newer amounts are being calculated or loaded. */
  pending: boolean;
};

/** Shows how the total of an order is made up, what was paid and what is still owed. */
export function OrderSummaryCard({ total, pending, ...summary }: OrderSummaryCardProps) {
  const opacity = useSharedValue(1);
  useEffect(() => {
    // The old amounts stay readable at 55% opacity until the new ones arrive. A card that mounts
    // while `pending` starts at full opacity and then fades.
    opacity.set(withTiming(pending ? 0.55 : 1, TIMING));
  }, [pending, opacity]);
  const dimmed = useAnimatedStyle(() => ({ opacity: opacity.get() }));

  // `key` is taken out of each row before the spread, because React wants it passed explicitly and
  // does not hand it to `Row` as a prop.
  return (
    <View className="gap-3 rounded-2xl border border-border bg-surface-secondary p-4">
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text accessibilityRole="header" className="font-bold text-[15px]">
          خلاصه سفارش
        </Text>
        {pending ? (
          <Animated.View entering={APPEARS}>
            <Text className="text-[12px] text-muted-foreground">در حال محاسبه…</Text>
          </Animated.View>
        ) : null}
      </View>
      <Animated.View style={[ROWS, dimmed]}>
        {orderSummaryRows(summary).map(({ key, ...row }) => (
          <Row key={key} {...row} />
        ))}
        <View className="my-0.5 h-px bg-separator" />
        <Total total={total} text={summary.formatPrice(total)} />
        {summary.isTaxInPrices ? (
          <Text className="font-num text-[12px] text-muted-foreground">
            {`شامل ${summary.formatPrice(summary.taxAmount)} مالیات`}
          </Text>
        ) : null}
      </Animated.View>
    </View>
  );
}

/**
 * The value serves as the `key` of the animated view, so a new value remounts that view and plays
 * the fade again. The label stays mounted.
 */
function Row({ label, value, tone }: Omit<SummaryRow, "key">) {
  return (
    <View className="flex-row-reverse items-center justify-between gap-3">
      <Text maxFontSizeMultiplier={1.3} className="shrink text-[13px] text-muted-foreground">
        {label}
      </Text>
      <Animated.View key={value} entering={APPEARS}>
        <PriceText
          maxFontSizeMultiplier={1.3}
          className={`font-num-medium ${COLOR[tone]}`}
          unitClassName={COLOR[tone]}
        >
          {value}
        </PriceText>
      </Animated.View>
    </View>
  );
}

/** Grows for a moment when the total changes. */
function Total({ total, text }: { total: number; text: string }) {
  const scale = useSharedValue(1);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of `total` starts the animation
  useEffect(() => {
    // Effects also run after the first render, so the total moves once on mount too. If it changes
    // again midway, the new sequence replaces the running one and starts from the current scale.
    scale.set(withSequence(withTiming(1.04, TIMING), withSpring(1, { damping: 15, stiffness: 220 })));
  }, [total, scale]);
  const stirred = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  return (
    <Animated.View style={[TOTAL, stirred]}>
      <Text maxFontSizeMultiplier={1.3} className="font-medium text-[15px]">
        مبلغ نهایی
      </Text>
      <PriceText
        maxFontSizeMultiplier={1.3}
        className="text-[18px] text-money-in"
        unitClassName="text-money-in"
      >
        {text}
      </PriceText>
    </Animated.View>
  );
}

const TIMING = { duration: MOTION_TIMING.micro };
const APPEARS = FadeIn.duration(MOTION_TIMING.micro);
const ROWS = { gap: 8 };
const TOTAL = {
  flexDirection: "row-reverse",
  alignItems: "center",
  justifyContent: "space-between",
  gap: 12,
} as const;
/**
 * `Row` looks up its colour here by `SummaryTone`, so a new tone needs an entry as well.
 */
const COLOR = {
  default: "text-foreground",
  discount: "text-money-in",
  moneyOut: "text-money-out",
  warning: "text-warning-text",
  success: "text-success",
};
