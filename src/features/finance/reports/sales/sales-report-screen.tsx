/*
 * Puts the sales report together from three separate queries that share one range of days. The
 * filters hold the period and the breakdown's dimension, and a change to either flows back through
 * `setFilter` into the queries. The user's rights are applied twice: they enable each query, and
 * they decide whether its block is mounted.
 */
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import type { SalesDimension } from "@/domain/accounting/report-records";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { useSalesBreakdown, useSalesProfit, useSalesReturns } from "../api";
import { DEFAULT_REPORT_PERIOD, useReportPeriod } from "../kit/report-period";
import { ReportPeriodFilter } from "../kit/report-period-filter";
import { ReportQueryState } from "../kit/report-query-state";
import { ReportNote } from "../kit/report-remarks";
import { ReportScaffold } from "../kit/report-scaffold";
import { SalesBreakdown } from "./sales-breakdown";
import { SalesProfit } from "./sales-profit";
import { SalesReturns } from "./sales-returns";
import { useSalesRights } from "./use-sales-rights";

const DEFAULTS = { period: DEFAULT_REPORT_PERIOD, by: "channel" };

/** The sales of a period and the profit on them. Each block loads, fails and retries separately. */
export function SalesReportScreen() {
  const { filters, setFilter } = useFinanceFilters(DEFAULTS);
  const { range, days } = useReportPeriod(filters.period);
  // The filter can hold other text than the two dimensions, so anything except "category" counts
  // as "channel".
  const by: SalesDimension = filters.by === "category" ? "category" : "channel";
  const rights = useSalesRights();
  // Rights are read before the queries, so that a block the user may not see is not enabled
  // either.
  const profit = useSalesProfit(days, { enabled: rights.profit });
  const returns = useSalesReturns(days, { enabled: rights.returns });
  const breakdown = useSalesBreakdown(days, by, { enabled: rights.breakdown });

  // Each refetch is guarded by the same right as its query, so a refresh asks for no hidden block.
  // `allSettled` waits for all three entries and does not reject when one fails; a `false` from a
  // missing right simply counts as settled.
  const refresh = () =>
    Promise.allSettled([
      rights.profit && profit.refetch(),
      rights.returns && returns.refetch(),
      rights.breakdown && breakdown.refetch(),
    ]);
  return (
    <ReportScaffold
      title="فروش و سود ناخالص"
      icon={ShoppingCart}
      onRefresh={refresh}
      toolbar={
        <ReportPeriodFilter
          value={filters.period}
          onChange={(period) => setFilter("period", period)}
          range={range}
        />
      }
    >
      {rights.profit ? (
        <ReportQueryState query={profit} hasData={profit.data !== undefined}>
          {profit.data?.totals ? (
            <SalesProfit totals={profit.data.totals} days={days} rights={rights} />
          ) : null}
        </ReportQueryState>
      ) : null}
      {rights.returns ? <SalesReturns query={returns} /> : null}
      {rights.breakdown ? (
        <SalesBreakdown
          query={breakdown}
          by={by}
          onChangeBy={(value) => setFilter("by", value)}
          showsAmounts={rights.amounts}
        />
      ) : null}
      {rights.amounts ? (
        <ReportNote>فروش خالص بعد از کسر تخفیف و برگشتی‌ها و بدون مالیات و عوارض است.</ReportNote>
      ) : null}
    </ReportScaffold>
  );
}
