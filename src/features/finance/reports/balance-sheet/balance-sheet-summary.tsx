/*
 * Lists assets, liabilities, equity and the sum of the last two, and adds a row with the
 * difference if the sheet doesn't balance. It does no arithmetic of its own: the figures and the
 * verdict come from the caller.
 */
import { View } from "react-native";
import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import type { BalanceSheetReport } from "@/domain/accounting/report-records";
import { Amount } from "@/money/amount";
import { Text } from "@/ui/text";
import { FinanceCardGroup, FinanceSection } from "../../kit/section";
import { ReportBarRow } from "../kit/report-bar-row";

type BalanceSheetSummaryProps = {
  totals: BalanceSheetReport["totals"];
  /**
   * The caller prefers the equity section's subtotal and falls back to the figure in the totals.
   */
  equity: FinanceMoneyValue;
  /**
   * Also controls the line under the sum, which is drawn just when the difference row follows it.
   */
  isBalanced: boolean;
};

export function BalanceSheetSummary({ totals, equity, isBalanced }: BalanceSheetSummaryProps) {
  // The absolute value makes a loss count too: -500 shows the subtitle just as 500 does.
  const holdsOpenResult = Math.abs(parseMoney(totals.currentProfitLoss)) > 0;
  return (
    <FinanceSection title="خلاصه">
      <FinanceCardGroup>
        <ReportBarRow title="دارایی‌ها" amount={totals.assets} />
        <ReportBarRow title="بدهی‌ها" amount={totals.liabilities} />
        <ReportBarRow
          title="حقوق صاحبان سرمایه"
          subtitle={holdsOpenResult ? "شامل سود (زیان) بسته‌نشدهٔ سال جاری" : undefined}
          amount={equity}
        />
        <ReportBarRow
          title="جمع بدهی‌ها و حقوق صاحبان سرمایه"
          amount={totals.liabilitiesAndEquity}
          emphasis
          separator={!isBalanced}
        />
        {isBalanced ? null : (
          <View className="flex-row-reverse items-center justify-between gap-3 px-4 py-2.5">
            <Text className="font-medium text-warning-text">اختلاف</Text>
            <Amount value={totals.difference} tone="plain" align="left" />
          </View>
        )}
      </FinanceCardGroup>
    </FinanceSection>
  );
}
