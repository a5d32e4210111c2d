/*
 * Draws the last part of the trial balance table: the period's totals in the amount columns, then
 * a footer with the closing totals and the result of the balance check. Nothing is added up here;
 * the sums and the `balanced` flag are taken from the report.
 */
import { View } from "react-native";
import type { TrialBalanceReport } from "@/domain/accounting/ledger-records";
import type { FinanceMoneyValue } from "@/domain/accounting/money-values";
import { Text } from "@/ui/text";
import { AccountingTotalsRow, useTableAmount } from "../table/accounting-table";
import { BalanceCheck } from "../table/balance-check";

type TrialTotalsProps = { report: TrialBalanceReport; filtered: boolean };

/**
 * `filtered` does not change any amount. It only reaches the footer, which then explains why the
 * visible rows may not seem to match the totals.
 */
export function TrialTotals({ report: { totals, balanced }, filtered }: TrialTotalsProps) {
  const { periodDebit, periodCredit, closingDebit, closingCredit } = totals;
  return (
    <AccountingTotalsRow
      debit={periodDebit}
      credit={periodCredit}
      footer={
        <TotalsFooter
          closingDebit={closingDebit}
          closingCredit={closingCredit}
          balanced={balanced}
          filtered={filtered}
        />
      }
    />
  );
}

type TotalsFooterProps = {
  closingDebit: FinanceMoneyValue;
  closingCredit: FinanceMoneyValue;
  balanced: boolean;
  /** Whether accounts with a zero balance are hidden. The totals still include them. */
  filtered: boolean;
};

/**
 * The closing sums are written as text because the two columns above already hold the period's
 * sums. A sum of zero reads "—".
 */
function TotalsFooter({ closingDebit, closingCredit, balanced, filtered }: TotalsFooterProps) {
  const format = useTableAmount();
  return (
    <View className="gap-1.5">
      <Text className="px-4 font-num text-[12px]">
        {`جمع مانده‌ها: بدهکار ${format(closingDebit)} · بستانکار ${format(closingCredit)}`}
      </Text>
      <BalanceCheck
        balanced={balanced}
        text={balanced ? "تراز است." : "تراز نیست؛ جمع بدهکار و بستانکار برابر نیست."}
      />
      {filtered ? (
        <Text className="px-4 text-[12px] text-muted-foreground">
          جمع‌ها همهٔ حساب‌ها را می‌شمارد، حتی آن‌هایی که بی‌مانده‌اند و پنهان شده‌اند.
        </Text>
      ) : null}
    </View>
  );
}
