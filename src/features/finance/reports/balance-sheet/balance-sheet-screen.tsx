/*
 * Shows the balance sheet for one day. BalanceSheetScreen settles the day, requests the report for
 * it and mounts BalanceSheet once the loaded report has totals. BalanceSheet groups the rows into
 * sections and decides a single time whether the two sides agree, then hands that result to both
 * the remark under the hero and the summary, so the two can't contradict each other. Pressing an
 * account's row opens that account.
 */
import { useRouter } from "expo-router";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Landmark from "lucide-react-native/icons/landmark";
import { View } from "react-native";
import type { BalanceSheetReport } from "@/domain/accounting/report-records";
import { formatJalaliDay, type IsoDay, isIsoDay } from "@/domain/dates/jalali";
import { customDateRange, encodeDateRange } from "@/domain/dates/ranges";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { glAccountHref } from "../../core/routes";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { FinanceHero } from "../../kit/hero";
import { Remark } from "../../kit/notice";
import { useBalanceSheet } from "../api";
import { ReportAsOfBar } from "../kit/report-as-of-bar";
import { ReportQueryState } from "../kit/report-query-state";
import { ReportWarning } from "../kit/report-remarks";
import { ReportScaffold } from "../kit/report-scaffold";
import { ReportStatementSection } from "../kit/report-statement-section";
import { groupStatement } from "../kit/statement";
import { BalanceSheetSummary } from "./balance-sheet-summary";

const DEFAULTS = { asOf: "" };

/**
 * Titles by section key. A key without an entry gives undefined, and its section is still drawn,
 * just without a title from here.
 */
const SECTION_TITLES: Readonly<Partial<Record<string, string>>> = {
  assets: "دارایی‌ها",
  liabilities: "بدهی‌ها",
  equity: "حقوق صاحبان سرمایه",
};

/** What the shop owned and owed on one day. */
export function BalanceSheetScreen() {
  const { filters, setFilter } = useFinanceFilters(DEFAULTS);
  const today = useTehranDay();
  // Falls back to today if the filter isn't a valid ISO day. ReportAsOfBar receives the raw filter
  // and applies the same fallback, so change both together or the bar will show another day than
  // the report.
  const asOf = isIsoDay(filters.asOf) ? filters.asOf : today;
  const query = useBalanceSheet(asOf);
  return (
    <ReportScaffold
      title="ترازنامه"
      icon={Landmark}
      onRefresh={query.refetch}
      toolbar={<ReportAsOfBar value={filters.asOf} onChange={(day) => setFilter("asOf", day)} />}
    >
      <ReportQueryState query={query} hasData={query.data !== undefined}>
        {query.data?.totals ? <BalanceSheet report={query.data} asOf={asOf} /> : null}
      </ReportQueryState>
    </ReportScaffold>
  );
}

function BalanceSheet({ report, asOf }: { report: BalanceSheetReport; asOf: IsoDay }) {
  const router = useRouter();
  const { rows, totals, meta } = report;
  const { sections, byKey } = groupStatement(rows);
  // `??` skips a missing flag but keeps false: with no flag in the totals and false on the report,
  // the warning appears. If neither is set, the sheet counts as balanced.
  const isBalanced = totals.balanced ?? report.balanced ?? true;
  const year = meta?.fiscalYearName ? ` · سال مالی ${meta.fiscalYearName}` : "";
  const openAccount = (accountId: string) => {
    // The account opens on the span from the report's first day to the chosen day, so its entries
    // match the balance that was pressed. Without a valid first day, no period is passed.
    const period = isIsoDay(meta?.from) ? encodeDateRange(customDateRange(meta.from, asOf)) : undefined;
    router.push(glAccountHref(accountId, { period }));
  };
  return (
    <>
      <View className="gap-3">
        <FinanceHero
          label="جمع دارایی‌ها"
          value={totals.assets}
          caption={`در تاریخ ${formatJalaliDay(asOf)}${year}`}
        />
        {isBalanced ? (
          <Remark
            icon={CircleCheck}
            tone="success"
            text="دارایی‌ها با جمع بدهی‌ها و حقوق صاحبان سرمایه برابر است."
            className="px-5"
            textClassName="text-[12px] text-muted-foreground"
          />
        ) : (
          <ReportWarning>
            ترازنامه تراز نیست: جمع دارایی‌ها با جمع بدهی‌ها و حقوق صاحبان سرمایه اختلاف دارد. اسناد حسابداری را
            در پنل وب بررسی کنید.
          </ReportWarning>
        )}
      </View>
      <BalanceSheetSummary
        totals={totals}
        equity={byKey.equity?.subtotal?.amount ?? totals.equity}
        isBalanced={isBalanced}
      />
      {sections.map((section) => (
        <ReportStatementSection
          key={section.key}
          section={section}
          title={SECTION_TITLES[section.key]}
          emptyText="مانده‌ای ندارد."
          onPressRow={openAccount}
        />
      ))}
    </>
  );
}
