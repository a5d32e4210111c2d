import { View } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { Amount, type AmountProps } from "@/money/amount";
import { Text } from "@/ui/text";

type ListSummaryProps = {
  label: string;
  caption: string;
  /** The total of the rows. Omitted if it would mean nothing, such as for received and issued cheques together. */
  amount?: AmountProps["value"];
  tone?: AmountProps["tone"];
  amountLabel?: string;
};

/** Returns "۳۰ از ۴۵ چک" (30 of 45 cheques) until all pages are loaded, then "۴۵ چک". */
export const countOf = (loaded: number, total: number, unit: string) =>
  toPersianNumber(loaded < total ? `${loaded} از ${total} ${unit}` : `${total} ${unit}`);

/** A summary above a list, usually with the total of its rows. */
export function ListSummary({ label, caption, amount, tone = "plain", amountLabel }: ListSummaryProps) {
  return (
    <View accessible accessibilityRole="summary" className="px-5 py-3">
      <View className="flex-row-reverse flex-wrap items-center justify-between gap-x-3">
        <Text className="shrink font-num-medium text-[13px]">{label}</Text>
        {amount === undefined ? null : (
          <Amount value={amount} tone={tone} label={amountLabel} size="lg" align="left" />
        )}
      </View>
      {caption ? <Text className="text-[12px] text-muted-foreground">{caption}</Text> : null}
    </View>
  );
}
