/*
 * Loads the VAT report for the chosen period and shows how the net tax comes about: tax on sales,
 * tax on purchases and the result. The period filter gives the days, the days drive the query, and
 * the totals are drawn once they are there. The position, which says whether the net is owed, a
 * credit or zero, selects the titles, the label and the explanation, so the wording agrees across
 * the page.
 */
import Percent from "lucide-react-native/icons/percent";
import { parseMoney } from "@/domain/accounting/money-values";
import type { VatPosition, VatReport } from "@/domain/accounting/report-records";
import { type DayBounds, describeDateRange } from "@/domain/dates/ranges";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { FinanceHero } from "../../kit/hero";
import { FinanceCardGroup, FinanceSection } from "../../kit/section";
import { useVatReport } from "../api";
import { ReportBarRow } from "../kit/report-bar-row";
import { DEFAULT_REPORT_PERIOD, useReportPeriod } from "../kit/report-period";
import { ReportPeriodFilter } from "../kit/report-period-filter";
import { ReportQueryState } from "../kit/report-query-state";
import { ReportNote } from "../kit/report-remarks";
import { ReportScaffold } from "../kit/report-scaffold";
import { VAT_POSITION_LABELS, vatExplanation, vatPosition } from "./vat";

const DEFAULTS = { period: DEFAULT_REPORT_PERIOD };

/**
 * `Record` makes the compiler demand titles for each position, so a new `VatPosition` has to be
 * added here too. `hero` heads the page, and `result` names the last row of the calculation.
 */
const TITLES: Record<VatPosition, { hero: string; result: string }> = {
  payable: { hero: "مالیات بر ارزش افزودهٔ قابل پرداخت", result: "خالص قابل پرداخت" },
  credit: { hero: "اعتبار مالیاتی", result: "مازاد اعتبار" },
  zero: { hero: "مانده مالیات بر ارزش افزوده", result: "خالص قابل پرداخت" },
};

/** The VAT that the shop owes to the tax office, or its tax credit. */
export function VatReportScreen() {
  const { filters, setFilter } = useFinanceFilters(DEFAULTS);
  const { range, days } = useReportPeriod(filters.period);
  const query = useVatReport(days);
  return (
    <ReportScaffold
      title="ارزش افزوده"
      icon={Percent}
      onRefresh={query.refetch}
      toolbar={
        <ReportPeriodFilter
          value={filters.period}
          onChange={(period) => setFilter("period", period)}
          range={range}
        />
      }
    >
      <ReportQueryState query={query} hasData={query.data !== undefined}>
        {query.data?.totals ? <Vat report={query.data} days={days} /> : null}
      </ReportQueryState>
    </ReportScaffold>
  );
}

/**
 * `rows` falls back to an empty list, so a report without it still shows its totals. The split by
 * period appears only from two rows up.
 */
function Vat({ report: { totals, rows = [] }, days }: { report: VatReport; days: DayBounds }) {
  // The service's own position wins over the sign of the net. Without a valid one, a net of -300
  // gives "credit", and the page shows 300 under the credit titles.
  const position = vatPosition(totals.position, totals.net);
  const { hero, result } = TITLES[position];
  // Shown without its sign, because the titles say whether the shop owes the amount or has it as a credit.
  const net = Math.abs(parseMoney(totals.net));
  return (
    <>
      <FinanceHero label={hero} value={net} caption={describeDateRange(days)} />
      <FinanceSection title="محاسبه">
        <FinanceCardGroup>
          <ReportBarRow
            title="مالیات فروش"
            subtitle="گرفته‌شده از مشتریان (پرداختنی)"
            amount={totals.vatPayable}
          />
          <ReportBarRow
            title="مالیات خرید"
            subtitle="پرداخت‌شده به تأمین‌کنندگان (کسرشدنی)"
            amount={totals.vatReceivable}
          />
          <ReportBarRow
            title={result}
            subtitle={VAT_POSITION_LABELS[position]}
            amount={net}
            emphasis
            separator={false}
          />
        </FinanceCardGroup>
      </FinanceSection>
      <ReportNote>{vatExplanation(position) ?? ""}</ReportNote>
      {rows.length > 1 ? <VatPeriods rows={rows} /> : null}
      <ReportNote>مبالغ از حساب‌های مالیات فروش و خرید در دفتر کل خوانده می‌شود.</ReportNote>
    </>
  );
}

/**
 * Passes null as the position, so each period's label comes from the sign of its own net and may
 * differ from the position of the totals. A net of -40 is labelled as a credit and shown as 40.
 * The last row has no separator.
 */
function VatPeriods({ rows }: Pick<VatReport, "rows">) {
  return (
    <FinanceSection title="به تفکیک دوره">
      <FinanceCardGroup>
        {rows.map(({ key, period, net }, index) => (
          <ReportBarRow
            key={key}
            title={period}
            subtitle={VAT_POSITION_LABELS[vatPosition(null, net)]}
            amount={Math.abs(parseMoney(net))}
            separator={index < rows.length - 1}
          />
        ))}
      </FinanceCardGroup>
    </FinanceSection>
  );
}
