/*
 * Shows an installment plan as its financed amount, optional profit and total, followed by the
 * first installments with their due dates. All sums are displayed as passed in; nothing is added
 * up from the rows, so the caller must keep them consistent.
 */
import { View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import { faNumber } from "@/domain/text/fa-number";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { EQUAL_DIGITS } from "@/ui/theme/fonts";

/**
 * `seq` is both the displayed number and the React key, so it must be unique within the list.
 */
type ScheduleRow = { seq: number; dueDate: string | Date | null; amount: number };

type InstallmentScheduleListProps = {
  rows: readonly ScheduleRow[];
  financedAmount: number;
  /**
   * When omitted or 0, the profit line is left out.
   */
  profitAmount?: number;
  totalAmount: number;
  formatPrice: (amount: number) => string;
  /** The maximum number of installments to list. A line below them says how many more there are. */
  limit?: number;
};

export function InstallmentScheduleList({
  rows,
  financedAmount,
  profitAmount = 0,
  totalAmount,
  formatPrice,
  limit = 6,
}: InstallmentScheduleListProps) {
  // With 8 rows and a limit of 6, six are listed and the last line announces 2 more. With 4 rows
  // this is -2, so all four appear and that line is omitted.
  const rest = rows.length - limit;
  return (
    <View className="gap-1.5">
      <Text className="text-[13px] text-muted-foreground">جدول اقساط</Text>
      <Line label="مبلغ اقساطی" value={formatPrice(financedAmount)} />
      {profitAmount > 0 ? <Line label="سود اقساط" value={formatPrice(profitAmount)} /> : null}
      <Line label="جمع اقساط" value={formatPrice(totalAmount)} strong />
      <View className="my-1 h-px bg-border" />
      {rows.slice(0, limit).map(({ seq, dueDate, amount }) => (
        <View key={seq} className="flex-row-reverse items-center gap-3">
          <Text className="text-[13px]">{`قسط ${faNumber(seq)}`}</Text>
          <Text numberOfLines={1} className="flex-1 font-num text-[13px] text-muted-foreground">
            {formatJalali(dueDate)}
          </Text>
          <Text className="font-num-bold text-[13px]" style={EQUAL_DIGITS}>
            {formatPrice(amount)}
          </Text>
        </View>
      ))}
      {rest > 0 ? (
        <Text className="text-[12px] text-muted-foreground">{`و ${faNumber(rest)} قسط دیگر`}</Text>
      ) : null}
    </View>
  );
}

/**
 * In a narrow space the label shrinks and is cut to one line, so that the amount stays readable.
 */
function Line({ label, value, strong = false }: { label: string; value: string; strong?: boolean }) {
  return (
    <View className="flex-row-reverse items-center justify-between gap-3">
      <Text numberOfLines={1} className="shrink text-[13px] text-muted-foreground">
        {label}
      </Text>
      <Text className={cn("text-[13px] text-left", strong ? "font-num-bold" : "font-num")}>{value}</Text>
    </View>
  );
}
