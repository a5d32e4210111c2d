/*
 * Lays out a report row: a title, an optional subtitle, and an amount or a count, with an optional
 * bar below. ReportBarRow assembles the surface and the spoken text, RowHead draws the text and
 * figures, and BarLine draws the bar. The same figure goes to the screen and to the screen reader,
 * so a change to what is shown usually needs the same change in the spoken value.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { StyleSheet, View } from "react-native";
import { type AmountTone, type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import { Amount, useSpokenAmount } from "@/money/amount";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { RowSurface } from "../../kit/row-surface";
import { formatShare } from "./shares";

type ReportBarRowProps = {
  title: string;
  subtitle?: string;
  amount?: FinanceMoneyValue;
  /** Shown instead of the amount. */
  count?: string;
  /**
   * Defaults to "plain", which lets a negative amount switch to the "out" tone; another tone is
   * used as given.
   */
  amountTone?: AmountTone;
  /** Length of the bar, as a fraction of the longest one; undefined for no bar. */
  fraction?: number;
  /** Fraction of the total, shown as a percentage beside the bar. */
  share?: number;
  /**
   * Also adds the chevron that marks the row as a link.
   */
  onPress?: () => void;
  /**
   * Draws the line below the row. Turn it off for the last row of a card.
   */
  separator?: boolean;
  /** Highlights the row, for totals. */
  emphasis?: boolean;
  accessibilityLabel?: string;
};

/** A row of a report. An optional bar compares it with the other rows. */
export function ReportBarRow({
  onPress,
  separator = true,
  emphasis = false,
  accessibilityLabel,
  fraction,
  share,
  ...head
}: ReportBarRowProps) {
  // `head` holds the props that RowHead needs too. Emphasis was taken out of it above and has to
  // be passed on separately.
  const { title, subtitle, amount, count, amountTone = "plain" } = head;
  const label = accessibilityLabel ?? title;
  // A hook, so it is called even for a row that shows a count and doesn't need it.
  const spokenAmount = useSpokenAmount();
  return (
    <RowSurface
      accessibilityLabel={label}
      accessibilityValue={spokenValue(
        label,
        subtitle,
        count ?? spokenAmount({ value: amount, tone: amountTone }),
      )}
      onPress={onPress}
      className={cn("gap-1.5 border-separator px-4 py-2.5", emphasis && "bg-surface-secondary")}
      style={separator && HAIRLINE_BELOW}
    >
      <RowHead {...head} emphasis={emphasis} isLink={onPress !== undefined} />
      {fraction === undefined ? null : <BarLine fraction={fraction} share={share} />}
    </RowSurface>
  );
}

type RowHeadProps = Pick<
  ReportBarRowProps,
  "title" | "subtitle" | "amount" | "count" | "amountTone" | "emphasis"
> & { isLink: boolean };

function RowHead({ title, subtitle, amount, count, amountTone = "plain", emphasis, isLink }: RowHeadProps) {
  // The check is limited to the plain tone, so a row marked "in" keeps its tone whatever the sign
  // of its amount.
  const isNegative = amountTone === "plain" && parseMoney(amount) < 0;
  return (
    <View className="min-h-7 flex-row-reverse items-center gap-3">
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2} className={emphasis ? "font-bold" : "font-medium"}>
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={2} className="text-[12px] text-muted-foreground">
            {subtitle}
          </Text>
        ) : null}
      </View>
      {count === undefined ? (
        <Amount
          align="left"
          value={amount}
          tone={isNegative ? "out" : amountTone}
          weight={emphasis ? "bold" : "medium"}
        />
      ) : (
        <Text className={cn("text-left", emphasis ? "font-num-bold" : "font-num-medium")}>{count}</Text>
      )}
      {isLink ? <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" /> : null}
    </View>
  );
}

/**
 * The fraction is capped at 1 and small bars are raised to 2 %: 0.005 gives 2, 0.4 gives 40, 1.3
 * gives 100. Zero or less gives an empty track. The share appears here, so a row without a
 * fraction shows no share either.
 */
function BarLine({ fraction, share }: { fraction: number; share?: number }) {
  // Even the smallest amount other than 0 gets a visible bar.
  const percent = fraction > 0 ? Math.max(2, Math.min(1, fraction) * 100) : 0;
  return (
    <View className="flex-row-reverse items-center gap-2">
      <View
        aria-hidden
        className="h-1.5 flex-1 flex-row-reverse overflow-hidden rounded-full bg-surface-secondary"
      >
        <View className="h-full rounded-full bg-accent" style={{ width: `${percent}%` }} />
      </View>
      {share === undefined ? null : (
        <Text numberOfLines={1} className="w-16 text-[12px] text-left text-muted-foreground">
          {formatShare(share)}
        </Text>
      )}
    </View>
  );
}

const HAIRLINE_BELOW = { borderBottomWidth: StyleSheet.hairlineWidth };
