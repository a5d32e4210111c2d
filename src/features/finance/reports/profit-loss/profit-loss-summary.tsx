/*
 * Lists the steps from net sales to net profit as rows of one card. `ROWS` fixes their order and
 * look, the amounts come from `totals`, and each row gets a line about its change if earlier
 * totals are given.
 */
import { parseMoney } from "@/domain/accounting/money-values";
import type { ProfitLossReport } from "@/domain/accounting/report-records";
import { FinanceCardGroup, FinanceSection } from "../../kit/section";
import { deltaArrow, describeDelta, moneyDelta } from "../kit/delta";
import { ReportBarRow } from "../kit/report-bar-row";

type Totals = ProfitLossReport["totals"];

/**
 * The order is that of the calculation. `isResult` emphasises a row, and `hiddenAtZero` drops it
 * if its current amount is zero.
 */
const ROWS: readonly { key: keyof Totals; title: string; isResult?: boolean; hiddenAtZero?: boolean }[] = [
  { key: "netSales", title: "فروش خالص" },
  { key: "cogs", title: "بهای تمام‌شده" },
  { key: "grossProfit", title: "سود ناخالص", isResult: true },
  { key: "operatingExpenses", title: "هزینه‌های عملیاتی" },
  { key: "otherNet", title: "خالص سایر درآمدها و هزینه‌ها", hiddenAtZero: true },
  { key: "netProfit", title: "سود خالص", isResult: true },
];

/** The calculation from net sales to net profit. */
export function ProfitLossSummary({ totals, before }: { totals: Totals; before?: Totals }) {
  // Filtered before rendering, so that the separators count only visible rows. The earlier amount
  // plays no part: a row at zero now is hidden even if it was 500 before.
  const rows = ROWS.filter(({ key, hiddenAtZero }) => !hiddenAtZero || parseMoney(totals[key]) !== 0);
  return (
    <FinanceSection title="خلاصه">
      <FinanceCardGroup>
        {rows.map(({ key, title, isResult }, index) => (
          <ReportBarRow
            key={key}
            title={title}
            subtitle={before && changeText(totals, before, key)}
            amount={totals[key]}
            emphasis={isResult}
            separator={index < rows.length - 1}
          />
        ))}
      </FinanceCardGroup>
    </FinanceSection>
  );
}

/**
 * An arrow for the direction, followed by the change in words.
 */
function changeText(totals: Totals, before: Totals, key: keyof Totals): string {
  const delta = moneyDelta(totals[key], before[key]);
  return `${deltaArrow(delta.direction)} ${describeDelta(delta)}`;
}
