import { createContext, type ReactNode, useContext } from "react";
import { type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from "react-native";
import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import { useAmountText } from "@/money/amount";
import { cn } from "@/ui/cn";
import { spokenValue } from "@/ui/spoken-value";
import { Text, type TextProps } from "@/ui/text";
import { EQUAL_DIGITS } from "@/ui/theme/fonts";
import { useIsNarrow } from "@/ui/use-is-narrow";
import { RowSurface } from "../../kit/row-surface";

/** In points. Headings, rows and totals all use this width, so that the amounts line up. */
export const ACCOUNTING_AMOUNT_COLUMN_WIDTH = 92;

const COLUMN = { width: ACCOUNTING_AMOUNT_COLUMN_WIDTH };
const HAIRLINE_BELOW = { borderBottomWidth: StyleSheet.hairlineWidth };
const ROW_CLASS = "flex-row-reverse gap-1.5 px-4";

type AccountingTableHeaderProps = {
  title: string;
  debitLabel?: string;
  creditLabel?: string;
  style?: StyleProp<ViewStyle>;
};

export function AccountingTableHeader({
  title,
  debitLabel = "بدهکار",
  creditLabel = "بستانکار",
  style,
}: AccountingTableHeaderProps) {
  return (
    <View
      accessibilityRole="header"
      className={`min-h-11 items-center border-border py-2 ${ROW_CLASS}`}
      style={[HAIRLINE_BELOW, style]}
    >
      <Text className="min-w-0 flex-1 font-medium text-[12px] text-muted-foreground">{title}</Text>
      <HeaderCell label={debitLabel} />
      <HeaderCell label={creditLabel} />
    </View>
  );
}

function HeaderCell({ label }: { label: string }) {
  const currency = useAmountText()(0).unit;
  return (
    <View style={COLUMN}>
      <Text numberOfLines={1} className="font-medium text-[12px] text-left text-muted-foreground">
        {label}
      </Text>
      {currency ? (
        <Text
          numberOfLines={1}
          className="text-[11px] text-left text-muted-foreground"
        >{`(${currency})`}</Text>
      ) : null}
    </View>
  );
}

type AccountingMoneyCellProps = { value: FinanceMoneyValue; bold?: boolean; caption?: string };

const EMPTY = "—";

/**
 * The largest amount of the table, if known. All rows use the font size that fits this amount. If each amount had its
 * own font size, the largest amounts would have the smallest digits.
 */
export const LargestAmount = createContext<FinanceMoneyValue>(0);

/**
 * Returns a formatter for amounts in tables: "—" for zero or an unreadable amount, else only the digits. Headings or
 * labels name the currency and the side (debit or credit).
 */
export function useTableAmount() {
  const amountText = useAmountText();
  return (value: FinanceMoneyValue) => (parseMoney(value) === 0 ? EMPTY : amountText(value).digits);
}

export function AccountingMoneyCell({ value, bold = false, caption }: AccountingMoneyCellProps) {
  const { fontScale } = useWindowDimensions();
  const format = useTableAmount();
  const text = format(value);
  const longest = Math.max(text.length, format(useContext(LargestAmount)).length);
  return (
    <View style={COLUMN}>
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={MIN_SCALE}
        className={cn(
          "leading-[20px] text-left",
          bold ? "font-num-bold" : "font-num-medium",
          text === EMPTY && "text-muted-foreground",
        )}
        style={digitsFor(longest, fontScale)}
      >
        {text}
      </Text>
      {caption ? (
        <Text numberOfLines={1} className="text-[11px] text-left text-muted-foreground">
          {caption}
        </Text>
      ) : null}
    </View>
  );
}

const FONT_SIZE = 13;
const MIN_SCALE = 0.75;

/**
 * Shrinks amounts that are too long for the column, since `adjustsFontSizeToFit` does not work on every platform.
 * Amounts of more than 13 characters (ten billion and up) also do without equal-width digits, which take more room.
 */
function digitsFor(length: number, fontScale: number) {
  const width = ACCOUNTING_AMOUNT_COLUMN_WIDTH / fontScale;
  if (length <= 13) {
    const fitting = width / (0.58 * length);
    return [EQUAL_DIGITS, { fontSize: Math.min(FONT_SIZE, fitting) }];
  }
  const fitting = width / (0.52 * length);
  return { fontSize: Math.max((FONT_SIZE * MIN_SCALE) / fontScale, Math.min(FONT_SIZE, fitting)) };
}

type AccountingTableRowProps = {
  /** The content of the text column. */
  children: ReactNode;
  /** Shown below the amounts across the full width of the row, since it may be too long for the text column. */
  balance?: ReactNode;
  debit: FinanceMoneyValue;
  credit: FinanceMoneyValue;
  onPress?: () => void;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  shaded?: boolean;
};

/** A table row with a debit and a credit amount. With `onPress`, the whole row is a link. */
export function AccountingTableRow({
  children,
  balance,
  debit,
  credit,
  shaded = false,
  ...link
}: AccountingTableRowProps) {
  const isNarrow = useIsNarrow();
  const format = useTableAmount();
  return (
    <RowSurface
      accessibilityRole="link"
      accessibilityValue={spokenValue("", `بدهکار ${format(debit)}`, `بستانکار ${format(credit)}`)}
      {...link}
      className={cn("border-border py-2.5", shaded && "bg-surface-secondary")}
      style={HAIRLINE_BELOW}
    >
      {isNarrow ? <View className="px-4">{children}</View> : null}
      <View className={`items-start ${ROW_CLASS}`}>
        <View className="min-w-0 flex-1">{isNarrow ? null : children}</View>
        <AccountingMoneyCell value={debit} />
        <AccountingMoneyCell value={credit} />
      </View>
      {balance ? <View className="px-4">{balance}</View> : null}
    </RowSurface>
  );
}

/**
 * Text in a table row, with the same whole-number line height as the amounts, because the thin separator may not be
 * drawn below rows with a fractional height.
 */
export function AccountingRowText({ className, ...props }: TextProps) {
  return <Text numberOfLines={1} className={cn("text-[12px] leading-[20px]", className)} {...props} />;
}

type AccountingTotalsRowProps = {
  title?: string;
  debit: FinanceMoneyValue;
  credit: FinanceMoneyValue;
  /** Shown below the totals, such as the closing balance. */
  footer?: ReactNode;
};

export function AccountingTotalsRow({ title = "جمع", debit, credit, footer }: AccountingTotalsRowProps) {
  return (
    <View className="gap-1.5 bg-surface-secondary py-3">
      <View className={`items-center ${ROW_CLASS}`}>
        <Text className="min-w-0 flex-1 font-bold">{title}</Text>
        <AccountingMoneyCell value={debit} bold />
        <AccountingMoneyCell value={credit} bold />
      </View>
      {footer}
    </View>
  );
}
