/*
 * Draws one visible account of the chart as a pressable row with its code, name, level, nature and
 * balance. The row keeps no state: `flattenChartTree` has already worked out its depth and whether
 * it is expanded, and taps go back to the parent through the two callbacks. Whether the account
 * has children decides the tap action, the chevron and what a screen reader announces. The visible
 * amount and the spoken one both come from a single `balanceOf` result, so they agree.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { parseMoney } from "@/domain/accounting/money-values";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { Amount, useSpokenAmount } from "@/money/amount";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { accountLevelLabel, accountNatureLabel, balanceSideLabel } from "./account-labels";
import type { ChartRowItem } from "./chart-tree";

type ChartRowProps = {
  row: ChartRowItem;
  /** The search matches an account above or below this one, but not this one itself. */
  dimmed: boolean;
  /**
   * Both callbacks take the account id, so the list can pass the same two functions to each row. A
   * new closure per row would defeat `memo`.
   */
  onToggle: (accountId: string) => void;
  /**
   * Called just for accounts without children, since a tap on a parent toggles it instead.
   */
  onOpen: (accountId: string) => void;
};

/** An account in the chart. A tap expands or collapses it, or opens its ledger if there are no accounts below it. */
export const ChartRow = memo(function ChartRow({ row, dimmed, onToggle, onOpen }: ChartRowProps) {
  // `depth` also sets the indent from the right edge: 16 at the top and 20 more per level, so a
  // row at depth 2 gets 56.
  const { node, depth, hasChildren, expanded } = row;
  const code = toPersianNumber(node.code);
  // A missing or unknown level or nature gives an empty label. Filtering these out avoids a stray
  // separator.
  const facts = [accountLevelLabel(node.level), accountNatureLabel(node.nature)].filter(Boolean).join(" · ");
  const balance = balanceOf(node);
  const spokenAmount = useSpokenAmount();
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={`${node.name}، کد ${code}`}
      accessibilityValue={spokenValue("", facts, balance && spokenAmount(balance))}
      accessibilityHint={hasChildren ? undefined : "گردش این حساب را باز می‌کند"}
      aria-expanded={hasChildren ? expanded : undefined}
      pressedScale={0.99}
      onPress={() => (hasChildren ? onToggle : onOpen)(node.id)}
      className={cn(
        "min-h-14 flex-row-reverse items-center gap-2 border-border py-2 pl-4",
        depth === 0 ? "bg-surface" : "bg-background",
      )}
      style={[HAIRLINE_BELOW, { paddingRight: 16 + 20 * depth }]}
    >
      <View className="w-5 items-center">
        {hasChildren ? (
          <View style={expanded ? undefined : COLLAPSED}>
            <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
          </View>
        ) : null}
      </View>
      <View className="min-w-0 flex-1">
        <Text
          numberOfLines={1}
          className={cn("leading-[22px]", depth === 0 && "font-bold", dimmed && "text-muted-foreground")}
        >
          <Text className={cn("font-num-bold leading-[22px]", dimmed && "text-muted-foreground")}>
            {code}
          </Text>
          {`  ${node.name}`}
        </Text>
        <View className="flex-row-reverse items-center justify-between gap-2">
          <Text className="text-[12px] leading-[20px] text-muted-foreground">{facts}</Text>
          {balance ? <Amount {...balance} size="sm" align="left" /> : null}
        </View>
      </View>
      {hasChildren ? null : <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />}
    </AnimatedPressable>
  );
});

/**
 * Moves the sign of the balance into words: -2500 becomes the value 2500 with the label
 * "بستانکار". `!amount` is true for both 0 and NaN, so a zero or unreadable balance returns null
 * and the row shows and speaks no amount.
 */
function balanceOf({ balance }: ChartRowItem["node"]) {
  const amount = parseMoney(balance?.balance);
  if (!amount) return null;
  return {
    value: Math.abs(amount),
    label: balanceSideLabel(amount),
    tone: "plain",
    compact: true,
  } as const;
}

/**
 * Set as a style because the thinnest line a screen can draw depends on its pixel density.
 */
const HAIRLINE_BELOW = { borderBottomWidth: StyleSheet.hairlineWidth };
/** Turns the chevron from down to left, as usual for collapsed rows in a right-to-left layout. */
const COLLAPSED = { transform: [{ rotate: "90deg" }] };
