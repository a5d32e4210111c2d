/*
 * Draws a single pressable figure tile and the placeholders that stand in for such tiles while
 * data loads. The tile receives a finished value, tone and small text and makes no decisions about
 * access or routes. The visible amount and the spoken one are built from the same value and tone,
 * and both forms of tile share one frame so that the layout holds still when the figures arrive.
 */
import { memo } from "react";
import { View } from "react-native";
import type { AmountTone, FinanceMoneyValue } from "@/domain/accounting/money-values";
import { Amount, useSpokenAmount } from "@/money/amount";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Bar, LoadingGroup } from "@/ui/list/skeleton";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { useIsNarrow } from "@/ui/use-is-narrow";

type SummaryTileProps = {
  label: string;
  icon: IconComponent;
  value: FinanceMoneyValue;
  tone: AmountTone | "auto";
  /**
   * May be empty; the tile then still reserves the line, so its height matches its neighbours.
   */
  meta: string;
  /**
   * Pass a stable function: the tile is memoised with a shallow comparison, and a new closure on
   * each parent render would make it render again.
   */
  onPress: () => void;
};

/**
 * Two tiles of 49% fill 98% of a row, and the remaining 2% becomes the gap when the container
 * spreads them apart. A wider tile would need the container to wrap after one.
 */
const FRAME = "min-h-[100px] w-[49%] rounded-2xl border border-border bg-surface p-3";

/** One key figure in the finance section of the home tab. */
export const SummaryTile = memo(function SummaryTile({
  label,
  icon,
  value,
  tone,
  meta,
  onPress,
}: SummaryTileProps) {
  // On a narrow screen the icon is dropped, which leaves its width to the label, as that is cut
  // off after one line.
  const isNarrow = useIsNarrow();
  const spokenAmount = useSpokenAmount();
  // A screen reader gets the label, amount and small text from the button itself. The spoken
  // amount is requested with `compact`, like the visible one, so the two agree.
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityValue={spokenValue(label, spokenAmount({ value, tone, compact: true }), meta)}
      onPress={withImpact(onPress)}
      className={`${FRAME} justify-between`}
    >
      <View className="flex-row-reverse items-center gap-2">
        {isNarrow ? null : (
          <View className="size-6 items-center justify-center rounded-lg bg-surface-secondary">
            <Icon as={icon} size={ICON_SIZE.xs} />
          </View>
        )}
        <Text
          numberOfLines={1}
          maxFontSizeMultiplier={1.3}
          className="min-w-0 flex-1 font-medium text-[12px] text-muted-foreground"
        >
          {label}
        </Text>
      </View>
      <Amount value={value} tone={tone} weight="bold" compact />
      <Text numberOfLines={1} maxFontSizeMultiplier={1.3} className="text-[12px] text-muted-foreground">
        {/* Without a text, a space keeps the height of the line. */}
        {meta || " "}
      </Text>
    </AnimatedPressable>
  );
});

/**
 * Pass the number of tiles expected, so that the space matches: four placeholders wrap into two
 * rows of two.
 */
export function SummaryTileSkeletons({ count }: { count: number }) {
  // The index is a sound key here because placeholders are identical and do not change places.
  return (
    <LoadingGroup label="در حال بارگذاری" className="flex-row-reverse flex-wrap justify-between gap-y-3">
      {Array.from({ length: count }, (_, index) => index).map((tile) => (
        <View key={tile} className={`${FRAME} items-end justify-between`}>
          <Bar className="h-3 w-24" />
          <Bar className="h-5 w-28" />
          <Bar className="h-3 w-16" />
        </View>
      ))}
    </LoadingGroup>
  );
}
