import type { ReactNode } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import { Amount } from "@/money/amount";
import { Bar } from "@/ui/list/skeleton";
import { Text } from "@/ui/text";

/** Amounts from this value on are abbreviated, because at full size they would be wider than a phone's screen. */
const TOO_LONG = 10_000_000_000;

type FinanceHeroProps = {
  label: string;
  value: FinanceMoneyValue;
  caption?: string;
  loading?: boolean;
  /** Chips or small figures at the bottom of the card. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** A card with the main figure of a finance screen. */
export function FinanceHero({ label, value, caption, loading = false, children, style }: FinanceHeroProps) {
  const amount = parseMoney(value);
  return (
    <View className="mx-4 gap-1 rounded-2xl border border-border bg-surface p-4" style={style}>
      <Text className="text-[13px] text-muted-foreground">{label}</Text>
      {loading ? (
        <View className="h-12 items-end justify-center">
          <Bar className="h-8 w-48" />
        </View>
      ) : (
        <Amount
          value={value}
          size="hero"
          tone={amount < 0 ? "out" : "plain"}
          compact={Math.abs(amount) >= TOO_LONG}
        />
      )}
      {caption && !loading ? <Text className="text-[12px] text-muted-foreground">{caption}</Text> : null}
      {children}
    </View>
  );
}

type FinanceChipProps = { label: string; value: FinanceMoneyValue; muted?: boolean };

/** A small amount with a label inside a `FinanceHero`, such as one part of the total above it. */
export function FinanceChip({ label, value, muted = false }: FinanceChipProps) {
  const tone = muted ? "neutral" : parseMoney(value) < 0 ? "out" : "plain";
  return (
    <View className="max-w-full flex-row-reverse items-center gap-1.5 rounded-xl bg-surface-secondary px-3 py-1.5">
      <Text numberOfLines={1} className="shrink font-medium text-[12px] text-muted-foreground">
        {label}
      </Text>
      <Amount value={value} size="sm" tone={tone} compact />
    </View>
  );
}
