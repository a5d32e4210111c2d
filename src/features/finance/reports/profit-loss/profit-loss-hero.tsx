/*
 * Shows a period's net result as the headline of the report and, if there is something to compare
 * with, its change since the previous period.
 */
import { View } from "react-native";
import { parseMoney } from "@/domain/accounting/money-values";
import type { ProfitLossReport } from "@/domain/accounting/report-records";
import { type DayBounds, describeDateRange } from "@/domain/dates/ranges";
import { FinanceHero } from "../../kit/hero";
import { moneyDelta } from "../kit/delta";
import { ReportDelta } from "../kit/report-delta";

type ProfitLossHeroProps = {
  totals: ProfitLossReport["totals"];
  /** Totals of the previous period; undefined if the comparison is off, or until they have loaded. */
  before?: ProfitLossReport["totals"];
  days: DayBounds;
  /**
   * Needed together with `before`: if either is missing, the comparison is left out.
   */
  earlierDays?: DayBounds;
};

export function ProfitLossHero({ totals, before, days, earlierDays }: ProfitLossHeroProps) {
  // Only the label depends on the sign, and zero counts as profit. A loss of 500 is passed on as
  // -500, with its sign kept.
  const { netProfit } = totals;
  return (
    <FinanceHero
      label={parseMoney(netProfit) < 0 ? "زیان خالص" : "سود خالص"}
      value={netProfit}
      caption={describeDateRange(days)}
    >
      {before && earlierDays ? (
        <View className="mt-2 border-separator border-t pt-3">
          <ReportDelta
            delta={moneyDelta(netProfit, before.netProfit)}
            previousLabel={describeDateRange(earlierDays)}
          />
        </View>
      ) : null}
    </FinanceHero>
  );
}
