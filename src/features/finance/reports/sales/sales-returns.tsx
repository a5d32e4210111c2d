/*
 * Shows how much returns and discounts took off the sales, with their sum as the last row. The
 * query comes from the parent, and `ReportBlock` receives it together with the rows.
 */
import { FinanceCardGroup, FinanceSection } from "../../kit/section";
import type { useSalesReturns } from "../api";
import { ReportBarRow } from "../kit/report-bar-row";
import { ReportBlock } from "../kit/report-query-state";
import { formatPercent } from "../kit/shares";
import { isReportUnavailable } from "../report-unavailable";
import type { SalesReturnsReport } from "./sales-shapes";

export function SalesReturns({ query }: { query: ReturnType<typeof useSalesReturns> }) {
  const totals = query.data?.totals;
  // The whole section, title included, disappears if the report is unavailable and there are no
  // totals. Totals that are already loaded stay on screen even if a later fetch ends with that
  // error.
  if (!totals && isReportUnavailable(query.error)) return null;
  return (
    <FinanceSection title="برگشت و تخفیف">
      <ReportBlock query={query} failedText="برگشت و تخفیف بارگذاری نشد">
        {totals ? <Reductions totals={totals} /> : null}
      </ReportBlock>
    </FinanceSection>
  );
}

function Reductions({ totals }: Pick<SalesReturnsReport, "totals">) {
  const { returns, salesDiscount, total, returnRate, discountRate } = totals;
  return (
    <FinanceCardGroup>
      <ReportBarRow title="برگشت از فروش" subtitle={shareOfSales(returnRate)} amount={returns} />
      <ReportBarRow title="تخفیف فروش" subtitle={shareOfSales(discountRate)} amount={salesDiscount} />
      <ReportBarRow title="جمع برگشت و تخفیف" amount={total} emphasis separator={false} />
    </FinanceCardGroup>
  );
}

/**
 * A rate of 0 is treated like null: the row gets no subtitle.
 */
const shareOfSales = (rate: number | null) => (rate ? `${formatPercent(rate)} از فروش ناخالص` : undefined);
