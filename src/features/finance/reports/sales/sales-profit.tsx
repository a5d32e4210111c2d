/*
 * Draws the profit block of the sales report from totals that its parent has already loaded. The
 * net revenue goes to a hero and the gross profit to a card, and a group of bar rows then repeats
 * the calculation line by line. `rights` removes only the revenue and cost lines, because the
 * parent mounts this block only for users who may see the profit.
 */
import { View } from "react-native";
import { parseMoney } from "@/domain/accounting/money-values";
import { type DayBounds, describeDateRange } from "@/domain/dates/ranges";
import { FinanceHero } from "../../kit/hero";
import { FinanceCardGroup, FinanceSection } from "../../kit/section";
import { FinanceStatCard } from "../../kit/stat-card";
import { ReportBarRow } from "../kit/report-bar-row";
import { formatPercent } from "../kit/shares";
import { salesMargin } from "./sales-margin";
import type { SalesProfitReport } from "./sales-shapes";
import type { SalesRights } from "./use-sales-rights";

type SalesProfitProps = { totals: SalesProfitReport["totals"]; days: DayBounds; rights: SalesRights };

export function SalesProfit({ totals, days, rights }: SalesProfitProps) {
  const { netRevenue, cogs, grossProfit, marginPercent } = totals;
  // Computed once, so that the card and the last bar row show the same margin. If the service
  // sends no finite percentage, a profit of 50 on revenue of 200 gives 50 / 200 * 100 = 25. With
  // zero revenue it is null, and the row then has no subtitle.
  const margin = salesMargin(marginPercent, netRevenue, grossProfit);
  return (
    <>
      {rights.amounts ? (
        <FinanceHero label="فروش خالص" value={netRevenue} caption={describeDateRange(days)} />
      ) : null}
      <View className="flex-row-reverse gap-2.5 px-4">
        <FinanceStatCard
          label="سود ناخالص"
          value={grossProfit}
          tone={parseMoney(grossProfit) < 0 ? "out" : "plain"}
        />
        <FinanceStatCard
          label="حاشیه سود ناخالص"
          type="number"
          value={formatPercent(margin)}
          hint="سود ناخالص از فروش خالص"
        />
      </View>
      <FinanceSection title="سود ناخالص">
        <FinanceCardGroup>
          {rights.amounts ? <ReportBarRow title="فروش خالص" amount={netRevenue} /> : null}
          {rights.cost ? <ReportBarRow title="بهای تمام‌شدهٔ کالای فروش‌رفته" amount={cogs} /> : null}
          <ReportBarRow
            title="سود ناخالص"
            subtitle={margin === null ? undefined : `حاشیه ${formatPercent(margin)}`}
            amount={grossProfit}
            emphasis
            separator={false}
          />
        </FinanceCardGroup>
      </FinanceSection>
    </>
  );
}
