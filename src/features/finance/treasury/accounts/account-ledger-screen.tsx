import { FlashList } from "@shopify/flash-list";
import { useLocalSearchParams, useRouter } from "expo-router";
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import FileText from "lucide-react-native/icons/file-text";
import Landmark from "lucide-react-native/icons/landmark";
import { useMemo } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useRouteAccess } from "@/core/access/permission-checks";
import { loadMore } from "@/core/load-more";
import type { MoneyAccount, MoneyAccountType } from "@/domain/accounting/records";
import type { DateRange } from "@/domain/dates/ranges";
import { MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { MoreRows } from "@/ui/list/more-rows";
import { useRefresh } from "@/ui/list/use-refresh";
import { FINANCE_ROUTES, recordTransferHref, routePathOf } from "../../core/routes";
import { useDateRange } from "../../core/use-date-range";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { accountIcon } from "../../kit/account-icon";
import { FinanceBackHeader } from "../../kit/back-header";
import { PeriodFilter } from "../../kit/filters/period-filter";
import { FinanceLoading } from "../../kit/finance-loading";
import { FinanceQueryState } from "../../kit/query-state";
import { FinanceRefreshControl } from "../../kit/refresh-control";
import { FinanceEmpty } from "../../kit/state-panels";
import { useAccountLedgerNewestFirst } from "./ledger";
import { LedgerHead } from "./ledger-head";
import { LedgerDay, LedgerLine } from "./ledger-line";
import { type LedgerRow, ledgerRows } from "./ledger-rows";

const DEFAULTS = { period: "all" };

/**
 * Types of accounts with money that has not reached the bank yet. The money gets there without a transfer by the user,
 * so these accounts have no transfer button. `BNPL_CLEARING` accounts are treated like ordinary ones on this screen.
 */
const CLEARING_TYPES: readonly MoneyAccountType[] = [
  "TERMINAL_CLEARING",
  "GATEWAY_CLEARING",
  "CARRIER_CLEARING",
];

export function AccountLedgerScreen() {
  const { accountId } = useLocalSearchParams<{ accountId: string }>();
  const { filters, setFilter } = useFinanceFilters(DEFAULTS);
  const range = useDateRange(filters.period);
  const ledger = useAccountLedgerNewestFirst(accountId, range);
  const { account } = ledger;
  const isClearing = account !== undefined && CLEARING_TYPES.includes(account.type);
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader
        title={account?.name ?? "گردش حساب"}
        icon={account ? accountIcon(account.type) : Landmark}
        fallbackHref={FINANCE_ROUTES.accounts}
        actions={account && !isClearing ? <TransferButton account={account} /> : null}
      />
      <PeriodFilter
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
        <Ledger ledger={ledger} range={range} isClearing={isClearing} />
      </FinanceQueryState>
    </View>
  );
}

function TransferButton({ account }: { account: MoneyAccount }) {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  if (!canOpen(routePathOf(FINANCE_ROUTES.recordTransfer))) return null;
  return (
    <MobileScreenHeaderActionButton
      accessibilityLabel="انتقال از این حساب"
      onPress={() => router.push(recordTransferHref(account.id))}
    >
      <Icon as={ArrowLeftRight} />
    </MobileScreenHeaderActionButton>
  );
}

type LedgerProps = {
  ledger: ReturnType<typeof useAccountLedgerNewestFirst>;
  range: DateRange;
  isClearing: boolean;
};

function Ledger({ ledger, range, isClearing }: LedgerProps) {
  const { isRefreshing, refresh } = useRefresh(ledger);
  const { bottom } = useSafeAreaInsets();
  const { lines } = ledger;
  const rows = useMemo(() => ledgerRows(lines), [lines]);
  const isRanged = Boolean(range.from || range.to);
  return (
    <FlashList
      data={rows}
      keyExtractor={({ key }) => key}
      getItemType={({ type }) => type}
      renderItem={({ item, index }) => renderRow(item, rows[index - 1], rows[index + 1])}
      ListHeaderComponent={<LedgerHead ledger={ledger} range={range} isClearing={isClearing} />}
      ListEmptyComponent={<NoLines isRanged={isRanged} />}
      ListFooterComponent={<MoreRows pages={ledger} />}
      // By default the list keeps the visible rows in place, so a line just added above them would stay out of sight.
      maintainVisibleContentPosition={{ disabled: true }}
      onEndReachedThreshold={0.5}
      onEndReached={() => loadMore(ledger)}
      contentContainerStyle={{ paddingTop: 16, paddingBottom: bottom + 24 }}
      refreshControl={<FinanceRefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
    />
  );
}

const renderRow = (row: LedgerRow, before: LedgerRow | undefined, after: LedgerRow | undefined) =>
  row.type === "day" ? (
    <LedgerDay label={row.label} />
  ) : (
    <LedgerLine line={row.line} isFirst={before?.type !== "line"} isLast={after?.type !== "line"} />
  );

function NoLines({ isRanged }: { isRanged: boolean }) {
  return isRanged ? (
    <FinanceEmpty
      icon={FileText}
      title="در این بازه گردشی نیست"
      description="بازهٔ تاریخ دیگری را از «فیلتر» انتخاب کنید."
    />
  ) : (
    <FinanceEmpty
      icon={FileText}
      title="هنوز گردشی ثبت نشده است"
      description="دریافت‌ها، پرداخت‌ها و هزینه‌هایی که از این حساب ثبت شوند اینجا می‌آیند."
    />
  );
}
