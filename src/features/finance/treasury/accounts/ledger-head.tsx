/*
 * Draws the head of an account's ledger from the totals that the ledger hook returns. It has two
 * forms: one balance when the range is open on both sides, and a closing and an opening balance
 * otherwise. It loads nothing itself.
 */
import { View } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { type DateRange, describeDateRange } from "@/domain/dates/ranges";
import { Amount } from "@/money/amount";
import { Text } from "@/ui/text";
import { FinanceHero } from "../../kit/hero";
import type { useAccountLedgerNewestFirst } from "./ledger";

type LedgerHeadProps = {
  ledger: Pick<ReturnType<typeof useAccountLedgerNewestFirst>, "total" | "openingBalance" | "closingBalance">;
  range: DateRange;
  isClearing: boolean;
};

/** Shows the current balance or, for a date range, the balances at its end and at its beginning. */
export function LedgerHead({ ledger, range, isClearing }: LedgerHeadProps) {
  const { total, openingBalance, closingBalance } = ledger;
  // Empty when there are no lines, which also empties the caption of the first form; the second
  // form then says that there was no turnover.
  const count = total > 0 ? `${toPersianNumber(total)} گردش` : "";
  // One bound is enough to make a period: a range with only `from` shows both balances.
  if (!range.from && !range.to) {
    return (
      <FinanceHero
        label={isClearing ? "تسویه‌نشده" : "مانده فعلی"}
        value={closingBalance}
        caption={count && `${count} ثبت شده`}
      />
    );
  }
  return (
    <View className="gap-2">
      <FinanceHero
        label="مانده پایان دوره"
        value={closingBalance}
        caption={`${describeDateRange(range)} · ${count || "بدون گردش"}`}
      />
      <View className="mx-4 flex-row-reverse items-center justify-between gap-3 rounded-2xl bg-surface-secondary px-4 py-2.5">
        <Text className="text-[13px] text-muted-foreground">مانده ابتدای دوره</Text>
        <Amount value={openingBalance} size="sm" align="left" />
      </View>
    </View>
  );
}
