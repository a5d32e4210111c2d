/*
 * Lists the accounts of one level with their debits and credits for a period. Period and level go
 * into the query, while the checkbox only filters the rows that have already loaded. The filtered
 * rows feed the table and the account count, but the totals come from the report as received. A
 * tap on a row opens that account's ledger and takes a non-default period along.
 */
import { useRouter } from "expo-router";
import Calculator from "lucide-react-native/icons/calculator";
import { useCallback, useMemo } from "react";
import { View } from "react-native";
import { ACCOUNT_LEVEL_LABELS } from "@/domain/accounting/codes";
import type { TrialBalanceReport, TrialBalanceRow } from "@/domain/accounting/ledger-records";
import type { AccountLevel } from "@/domain/accounting/records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import type { DateRangePreset } from "@/domain/dates/ranges";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { FINANCE_ROUTES, glAccountHref } from "../../core/routes";
import { useDateRange } from "../../core/use-date-range";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { FinanceBackHeader } from "../../kit/back-header";
import { PeriodFilter } from "../../kit/filters/period-filter";
import { FinanceLoading } from "../../kit/finance-loading";
import { FinanceQueryState } from "../../kit/query-state";
import { SegmentedTabs } from "../../kit/segmented-tabs";
import { FinanceEmpty } from "../../kit/state-panels";
import { persianJalaliText, reportRangeQuery } from "../books-period";
import { AccountingTableHeader } from "../table/accounting-table";
import { AccountingTableList } from "../table/table-list";
import { useTrialBalance } from "./api";
import { OnlyBalanceToggle } from "./only-balance-toggle";
import { rowsWithBalance } from "./trial-balance-rows";
import { TrialRow } from "./trial-row";
import { TrialTotals } from "./trial-totals";

/**
 * Filter values are strings, so the checkbox is stored in `only` as "balance" when it is on and
 * cleared when it is off.
 */
const DEFAULTS = { period: "fiscalYear", level: "SUBSIDIARY", only: "" };
const PRESETS: readonly DateRangePreset[] = ["thisMonth", "lastMonth", "last3Months", "fiscalYear"];
/**
 * The code itself serves as the label if the label table has no entry for it.
 */
const LEVELS = (["GROUP", "GENERAL", "SUBSIDIARY"] as const).map((value) => ({
  value,
  label: ACCOUNT_LEVEL_LABELS[value] ?? value,
}));
/**
 * One shared array, because a new `[]` on each render would change the `useMemo` dependency below
 * while there is no report.
 */
const NO_ROWS: TrialBalanceRow[] = [];

/** The accounts of one level with their debits and credits, and whether total debits equal total credits. */
export function TrialBalanceScreen() {
  const router = useRouter();
  const { filters, setFilter } = useFinanceFilters(DEFAULTS);
  const { period } = filters;
  const isDefaultPeriod = period === DEFAULTS.period;
  // The stored filter can be any string. Looking it up in `LEVELS` narrows it to a known level:
  // "GROUP" stays "GROUP", while an unknown value falls back to "SUBSIDIARY", so it reaches
  // neither the request nor the tabs.
  const level: AccountLevel = LEVELS.find(({ value }) => value === filters.level)?.value ?? "SUBSIDIARY";
  const onlyBalance = filters.only === "balance";

  const range = useDateRange(period, { fallback: "fiscalYear" });
  // `onlyBalance` is left out on purpose of the request: toggling it needs no new report, as the
  // full rows are already here.
  const query = useTrialBalance({ ...reportRangeQuery(range), level });
  const refresh = useRefresh(query);
  const report = query.data;
  const all = report?.rows ?? NO_ROWS;
  // With the filter off this is the report's own array. With it on, the memo keeps one filtered
  // array until the report or the checkbox changes, so the list does not get new data on unrelated
  // renders.
  const rows = useMemo(() => (onlyBalance ? rowsWithBalance(all) : all), [all, onlyBalance]);

  // `TrialRow` is memoized and receives this function as a prop, so a new function on each render
  // would make every visible row render again. The default period is omitted from the link because
  // the ledger screen starts from the same one.
  const openAccount = useCallback(
    (accountId: string) => router.push(glAccountHref(accountId, isDefaultPeriod ? {} : { period })),
    [router, period, isDefaultPeriod],
  );
  // The debit total serves as the table's largest amount, so that rows share one font size. A cell
  // whose own text is longer still shrinks to fit itself.
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader title="تراز آزمایشی" icon={Calculator} fallbackHref={FINANCE_ROUTES.accounting} />
      <PeriodFilter
        label="دوره"
        presets={PRESETS}
        value={period}
        defaultValue={DEFAULTS.period}
        onChange={(value) => setFilter("period", value)}
        range={range}
      />
      <View className="gap-2 px-4 pt-3">
        <SegmentedTabs
          accessibilityLabel="سطح حساب‌ها"
          options={LEVELS}
          value={level}
          onChange={(value) => setFilter("level", value)}
        />
        <OnlyBalanceToggle
          value={onlyBalance}
          onChange={(value) => setFilter("only", value ? "balance" : "")}
        />
      </View>
      <FinanceQueryState query={query} hasData={report !== undefined} loading={<FinanceLoading rows={8} />}>
        <AccountingTableList
          rows={rows}
          renderRow={(row) => <TrialRow row={row} onPress={openAccount} />}
          largestAmount={report?.totals.periodDebit}
          intro={<PeriodLine meta={report?.meta} count={rows.length} />}
          tableHeader={
            <AccountingTableHeader title="حساب" debitLabel="گردش بدهکار" creditLabel="گردش بستانکار" />
          }
          totals={report ? <TrialTotals report={report} filtered={onlyBalance} /> : null}
          empty={
            <FinanceEmpty
              icon={Calculator}
              title={onlyBalance ? "حسابی با مانده نیست" : "در این دوره گردشی ثبت نشده است"}
              description="بازهٔ تاریخ یا سطح حساب‌ها را تغییر دهید."
            />
          }
          refresh={refresh}
        />
      </FinanceQueryState>
    </View>
  );
}

/** The report's period and the number of accounts shown. The service chooses the period if the request has no dates. */
function PeriodLine({ meta, count }: { meta?: TrialBalanceReport["meta"]; count: number }) {
  if (!meta) return null;
  // A missing fiscal year name is filtered out before joining, so no stray separator appears. The
  // count follows the checkbox: if 12 of 40 accounts have a balance, it goes from 40 to 12 when
  // the filter is on.
  const parts = [
    meta.fiscalYearName && `سال مالی ${meta.fiscalYearName}`,
    `${persianJalaliText(meta.fromJalali)} تا ${persianJalaliText(meta.toJalali)}`,
    `${toPersianNumber(count)} حساب`,
  ];
  return (
    <Text className="px-5 py-3 font-num text-[12px] text-muted-foreground">
      {parts.filter(Boolean).join(" · ")}
    </Text>
  );
}
