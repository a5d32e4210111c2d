/*
 * Splits the sales of a period by a dimension that the user picks from tabs, with one bar per
 * channel or category. The parent owns the query and the chosen dimension; a tab press only
 * reports the new choice. Loading and failure are left to `ReportBlock`, below the tabs.
 */
import { View } from "react-native";
import { parseMoney } from "@/domain/accounting/money-values";
import type { SalesDimension } from "@/domain/accounting/report-records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { FinanceCardGroup, FinanceSection } from "../../kit/section";
import { SegmentedTabs } from "../../kit/segmented-tabs";
import type { useSalesBreakdown } from "../api";
import { ReportBarRow } from "../kit/report-bar-row";
import { ReportBlock } from "../kit/report-query-state";
import { ReportNote } from "../kit/report-remarks";
import { scaleBars } from "../kit/shares";
import { isReportUnavailable } from "../report-unavailable";
import type { SalesBreakdownReport } from "./sales-shapes";

const DIMENSIONS: readonly { value: SalesDimension; label: string }[] = [
  { value: "channel", label: "کانال فروش" },
  { value: "category", label: "دسته کالا" },
];

type SalesBreakdownProps = {
  /**
   * The type is derived from the hook, so it follows any change to the query's result.
   */
  query: ReturnType<typeof useSalesBreakdown>;
  by: SalesDimension;
  onChangeBy: (by: SalesDimension) => void;
  /** True if the bars compare amounts, false if they compare quantities. */
  showsAmounts: boolean;
};

/** The sales by channel or product category. */
export function SalesBreakdown({ query, by, onChangeBy, showsAmounts }: SalesBreakdownProps) {
  // If the service lacks this report, the whole section goes, tabs included. Data that is already
  // loaded keeps it visible, and other failures are shown under the tabs.
  if (!query.data && isReportUnavailable(query.error)) return null;
  return (
    <FinanceSection title="به تفکیک">
      <View className="px-4">
        <SegmentedTabs
          accessibilityLabel="تفکیک فروش"
          options={DIMENSIONS}
          value={by}
          onChange={onChangeBy}
        />
      </View>
      <ReportBlock query={query} failedText="تفکیک فروش بارگذاری نشد">
        {query.data ? <Bars rows={query.data.rows} showsAmounts={showsAmounts} /> : null}
      </ReportBlock>
    </FinanceSection>
  );
}

type BarsProps = Pick<SalesBreakdownReport, "rows"> & { showsAmounts: boolean };

function Bars({ rows, showsAmounts }: BarsProps) {
  // Quantities of 3 and 1 give fractions of 1 and 1/3, and shares of 0.75 and 0.25. Rows at zero
  // in the chosen measure are left out.
  const bars = scaleBars(rows, ({ netRevenue, quantity }) => (showsAmounts ? netRevenue : quantity));
  // Also reached if there are rows but all of them are zero.
  if (bars.length === 0) return <ReportNote>در این دوره فروشی ثبت نشده است.</ReportNote>;
  // The amount is the net revenue in both modes; comparing quantities adds the count beside it.
  // The discount remark appears only with amounts, and only if the discount is above zero.
  return (
    <FinanceCardGroup>
      {bars.map(({ item: { key, title, netRevenue, quantity = 0, discount }, fraction, share }, index) => (
        <ReportBarRow
          key={key}
          title={title}
          subtitle={showsAmounts && parseMoney(discount) > 0 ? "پس از کسر تخفیف" : undefined}
          amount={netRevenue}
          count={showsAmounts ? undefined : `${toPersianNumber(quantity)} عدد`}
          fraction={fraction}
          share={share}
          separator={index < bars.length - 1}
        />
      ))}
    </FinanceCardGroup>
  );
}
