/*
 * Shows the ledger of the account whose id is in the route, for a period the user picks. The
 * period filter yields a date range, which feeds the ledger query together with the account id;
 * the rows then go to a paged table with a head above and totals below. A second query for the
 * same account in the chart supplies the title and extra details for the head. Only the ledger
 * query decides between the loading state and the content, so a slow chart query does not hold
 * back the rows.
 */
import { useLocalSearchParams } from "expo-router";
import BookOpen from "lucide-react-native/icons/book-open";
import FileText from "lucide-react-native/icons/file-text";
import { View } from "react-native";
import type { GlLedgerPage } from "@/domain/accounting/ledger-records";
import type { DateRangePreset } from "@/domain/dates/ranges";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { FINANCE_ROUTES } from "../../core/routes";
import { useDateRange } from "../../core/use-date-range";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { FinanceBackHeader } from "../../kit/back-header";
import { PeriodFilter } from "../../kit/filters/period-filter";
import { FinanceLoading } from "../../kit/finance-loading";
import { FinanceQueryState } from "../../kit/query-state";
import { FinanceEmpty } from "../../kit/state-panels";
import { reportRangeQuery } from "../books-period";
import { balanceSideLabel } from "../chart/account-labels";
import { useChartAccount } from "../chart/api";
import { AccountingTableHeader, AccountingTotalsRow, useTableAmount } from "../table/accounting-table";
import { AccountingTableList } from "../table/table-list";
import { useGlLedger } from "./api";
import { LedgerHead } from "./ledger-head";
import { MovementRow } from "./movement-row";

/**
 * The trial balance screen leaves the period out of its account links when it equals that screen's
 * own default, which is also "fiscalYear". If only one of the two defaults changes, a tapped
 * account opens on a different period from the one the user was looking at.
 */
const DEFAULTS = { period: "fiscalYear" };
/**
 * Includes all four presets of the trial balance screen, so a period carried over from there is
 * also on offer here.
 */
const PRESETS: readonly DateRangePreset[] = [
  "today",
  "thisWeek",
  "thisMonth",
  "lastMonth",
  "last3Months",
  "fiscalYear",
];

/** The ledger of one account in the chart of accounts. */
export function GlAccountScreen() {
  const { accountId = "" } = useLocalSearchParams<{ accountId: string }>();
  const { filters, setFilter } = useFinanceFilters(DEFAULTS);
  const range = useDateRange(filters.period, { fallback: "fiscalYear" });
  const ledger = useGlLedger({ accountId, ...reportRangeQuery(range) });
  // Its account name comes first in the title, then the name in the ledger reply, then a general
  // heading, so the header has text while both queries are still loading.
  const chart = useChartAccount(accountId);
  const refresh = useRefresh(ledger, chart);
  // Totals appear only once they have arrived, the last page is loaded and the data is not a
  // placeholder. With two of three pages loaded, for example, `hasNextPage` is true and `totals`
  // is null, so a total never stands below an incomplete set of rows.
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader
        title={chart.data?.account.name ?? ledger.account?.name ?? "گردش حساب"}
        icon={BookOpen}
        fallbackHref={FINANCE_ROUTES.chart}
      />
      <PeriodFilter
        label="دوره"
        presets={PRESETS}
        value={filters.period}
        defaultValue={DEFAULTS.period}
        onChange={(period) => setFilter("period", period)}
        range={range}
      />
      <FinanceQueryState
        query={ledger}
        hasData={ledger.data !== undefined}
        loading={<FinanceLoading variant="hero" />}
      >
        <AccountingTableList
          rows={ledger.rows}
          renderRow={(row) => <MovementRow row={row} />}
          intro={
            <LedgerHead
              account={ledger.account}
              totals={ledger.totals}
              meta={ledger.meta}
              chart={chart.data}
            />
          }
          tableHeader={<AccountingTableHeader title="شرح" />}
          totals={
            ledger.totals && !ledger.hasNextPage && !ledger.isPlaceholderData ? (
              <LedgerTotals totals={ledger.totals} hasMovements={ledger.rows.some(isMovement)} />
            ) : null
          }
          empty={
            <FinanceEmpty
              icon={FileText}
              title="در این دوره گردشی ندارد"
              description="بازهٔ تاریخ را تغییر دهید."
            />
          }
          refresh={refresh}
          paging={ledger}
        />
      </FinanceQueryState>
    </View>
  );
}

/**
 * Matches the split in `MovementRow`: whatever is not the opening balance counts as a movement.
 */
const isMovement = ({ kind }: GlLedgerPage["rows"][number]) => kind !== "opening";

type LedgerTotalsProps = { totals: GlLedgerPage["totals"]; hasMovements: boolean };

/**
 * The table's empty panel needs zero rows, so a period with only an opening balance does not show
 * it. In that case `hasMovements` is false and the note here tells the user that nothing was
 * posted.
 */
function LedgerTotals({ totals: { debit, credit, closingBalance }, hasMovements }: LedgerTotalsProps) {
  const format = useTableAmount();
  return (
    <>
      {hasMovements ? null : (
        <Text className="p-4 text-[13px] text-center text-muted-foreground">
          در این دوره گردشی ثبت نشده است.
        </Text>
      )}
      <AccountingTotalsRow
        title="جمع گردش"
        debit={debit}
        credit={credit}
        footer={
          <Text className="px-4 font-num-medium text-[13px]">
            {`مانده پایان دوره: ${format(closingBalance)} ${balanceSideLabel(closingBalance)}`}
          </Text>
        }
      />
    </>
  );
}
