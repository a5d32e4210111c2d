/*
 * Puts the profit and loss report together from two queries, one for the chosen period and one for
 * the period before it. The period and the comparison switch live in the finance filters, from
 * which the days of both queries are derived. The current report decides what is shown; the
 * earlier one only adds changes to the hero and the summary, so its failure leaves the rest in
 * place.
 */
import ChartColumn from "lucide-react-native/icons/chart-column";
import { type DayBounds, describeDateRange, previousPeriod } from "@/domain/dates/ranges";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { useProfitLoss } from "../api";
import { DEFAULT_REPORT_PERIOD, daysOf, useReportPeriod } from "../kit/report-period";
import { ReportPeriodFilter } from "../kit/report-period-filter";
import { ReportQueryState } from "../kit/report-query-state";
import { ReportNote } from "../kit/report-remarks";
import { ReportScaffold } from "../kit/report-scaffold";
import { ReportToggleRow } from "../kit/report-toggle-row";
import { ProfitLossHero } from "./profit-loss-hero";
import { ProfitLossStatement } from "./profit-loss-statement";
import { ProfitLossSummary } from "./profit-loss-summary";

/**
 * Filter values are strings: `compare` is "1" when on and empty when off.
 */
const DEFAULTS = { period: DEFAULT_REPORT_PERIOD, compare: "" };
/**
 * Stands in for the earlier days when there are none. The query that gets it is disabled then.
 */
const NO_DAYS: DayBounds = {};

/** The shop's profit or loss in a period, with an optional comparison with the previous period. */
export function ProfitLossScreen() {
  const { filters, setFilter } = useFinanceFilters(DEFAULTS);
  const { period } = filters;
  const { range, days, isProvisional } = useReportPeriod(period);
  // Undefined if the range has no previous period, which also disables the switch.
  const earlierDays = previousPeriod(range);
  const isCompareOn = filters.compare === "1";
  // Kept apart from the switch: with "1" stored and a range without a previous period, the switch
  // still shows on, but nothing is compared.
  const isComparing = isCompareOn && earlierDays !== undefined;

  // Both queries wait while the period is provisional, so nothing is requested for days that may
  // still change.
  const current = useProfitLoss(days, { enabled: !isProvisional });
  const earlier = useProfitLoss(earlierDays ? daysOf(earlierDays) : NO_DAYS, {
    enabled: isComparing && !isProvisional,
  });
  // Ignore placeholder data: it is another period's report, returned while the previous period's report loads.
  const before = isComparing && !earlier.isPlaceholderData ? earlier.data?.totals : undefined;
  const report = current.data;
  // A refresh uses `allSettled`, so one failed request neither rejects it nor cuts the other
  // short. With the comparison off, the second entry is just `false`.
  return (
    <ReportScaffold
      title="سود و زیان"
      icon={ChartColumn}
      onRefresh={() => Promise.allSettled([current.refetch(), isComparing && earlier.refetch()])}
      toolbar={
        <ReportPeriodFilter value={period} onChange={(value) => setFilter("period", value)} range={range} />
      }
    >
      <ReportQueryState query={current} hasData={report !== undefined}>
        {report?.totals ? (
          <ProfitLossHero totals={report.totals} before={before} days={days} earlierDays={earlierDays} />
        ) : null}
        <ReportToggleRow
          label="مقایسه با دوره قبل"
          hint={earlierDays ? describeDateRange(earlierDays) : "دوره قبل برای این بازه تعریف نمی‌شود"}
          value={isCompareOn}
          disabled={!earlierDays}
          onChange={(isOn) => setFilter("compare", isOn ? "1" : "")}
        />
        {isComparing && earlier.error && !before ? <ComparisonFailure error={earlier.error} /> : null}
        {report?.totals ? <ProfitLossSummary totals={report.totals} before={before} /> : null}
        {report ? <ProfitLossStatement rows={report.rows} period={period} /> : null}
      </ReportQueryState>
    </ReportScaffold>
  );
}

/**
 * Shown only while no earlier totals are available, so a failed refetch does not hide a comparison
 * that is already there.
 */
function ComparisonFailure({ error }: { error: unknown }) {
  const reason = error instanceof Error ? error.message : "گزارش دوره قبل در دسترس نیست.";
  return <ReportNote>{`مقایسه انجام نشد: ${reason}`}</ReportNote>;
}
