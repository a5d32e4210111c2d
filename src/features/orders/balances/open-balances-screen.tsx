/*
 * Shows a filterable list of open balances and opens one of four sheets to act on a row. The view
 * state starts from the route, is changed by the filters, and feeds the query whose rows and
 * totals fill the header, filters and list. A card reports an action through a callback, which
 * either navigates or stores a task. The sheets read that task, and closing one marks the task as
 * closed without removing it. While a sheet is open, its row is looked up again in the list by
 * key, so refetched amounts reach it; the stored row serves if the key is no longer listed.
 */
import { useLocalSearchParams, useRouter } from "expo-router";
import HandCoins from "lucide-react-native/icons/hand-coins";
import { useCallback, useMemo, useState } from "react";
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import type { PermissionKey } from "@/domain/access/permission-records";
import {
  installmentPlanIdOf,
  isOpenBalanceKind,
  OPEN_BALANCE_LABELS,
  type OpenBalanceRow,
  openBalanceDocumentLabel,
} from "@/domain/orders/open-balance";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { useAvailablePaymentMethods } from "@/records/payment-methods/api";
import { Text } from "@/ui/text";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { CreateDepositSheet } from "../deposits/create-deposit-sheet";
import { DepositCancelSheet } from "../deposits/deposit-cancel-sheet";
import { MoneyList } from "../money-list";
import { MoneyScreenHeader } from "../money-screen-header";
import { useOpenBalances } from "./api";
import { CollectInvoiceSheet } from "./collect-invoice-sheet";
import { CompleteDepositSheet } from "./complete-deposit-sheet";
import { type BalanceSheetKind, OpenBalanceCard } from "./open-balance-card";
import { type BalanceView, OpenBalanceFilters } from "./open-balance-filters";

const SEARCH_DELAY_MS = 300;

/** Deposit orders, credit invoices and installment plans with a balance, and paid orders not picked up yet. */
export function OpenBalancesScreen() {
  const router = useRouter();
  const [view, setView] = useViewFromRoute();
  // Trimming comes before the delay, so typing only a trailing space yields an equal value and the
  // same query filters.
  const search = useDebouncedValue(view.search.trim(), SEARCH_DELAY_MS);
  const { kind, overdueOnly, customerId } = view;
  // Choosing "ALL" passes an empty list of kinds, while any other choice passes a list with just
  // that kind. A blank search is passed as undefined, so it does not act as a filter.
  const list = useOpenBalances(
    { overdueOnly, search: search || undefined, customerId },
    { kinds: kind === "ALL" ? [] : [kind] },
  );
  // Until data arrives there are no rows and `totals` is undefined, which also keeps the header
  // summary and the footer note away.
  const { items = [], totals } = list.data ?? {};
  const { formatPrice } = usePriceFormatter();
  const { can, unknown } = usePermissions();
  // While `unknown` is true, every action counts as allowed. Completing needs both of its
  // permissions, because it creates an invoice and may record a payment; cancelling needs either
  // one. The memo keeps the same object between renders until `can` or `unknown` changes.
  const allowed = useMemo(() => {
    const may = (key: PermissionKey) => unknown || can(key);
    return {
      complete: may("orders.create") && may("payments.record"),
      addDeposit: may("payments.record"),
      cancel: may("orders.cancel") || may("pos.cancel"),
      collect: may("payments.record"),
    };
  }, [can, unknown]);
  // Null only until the first sheet is opened. One task is held at a time, so opening another
  // sheet replaces both the row and the sheet kind.
  const [task, setTask] = useState<BalanceTask | null>(null);
  const openSheet = useCallback(
    (row: OpenBalanceRow, sheet: BalanceSheetKind) => setTask({ row, sheet, isOpen: true }),
    [],
  );
  const openPlan = useCallback(
    (row: OpenBalanceRow) => router.push(`/installments/${installmentPlanIdOf(row)}`),
    [router],
  );
  const openOrder = useCallback((orderId: string) => router.push(`/orders/${orderId}`), [router]);
  // Placeholder rows may belong to the previous filters, so no note is shown for them. With 50
  // rows loaded and a count of 120 this is true; with 50 of 50 it is false.
  const isTruncated = totals && !list.isPlaceholderData && items.length < totals.count;

  return (
    <View className="flex-1 bg-background">
      <MoneyScreenHeader
        title={OPEN_BALANCE_LABELS.title}
        summary={
          totals && totals.count > 0
            ? `مانده ${formatPrice(totals.remaining)} در ${faNumber(totals.count)} مورد`
            : undefined
        }
      />
      <OpenBalanceFilters
        view={view}
        onChange={(change) => setView((last) => ({ ...last, ...change }))}
        totals={totals}
        showsInstallments={unknown || can("installments.view")}
      />
      <MoneyList
        query={list}
        rows={items}
        keyOf={({ key }) => key}
        renderRow={(row) => (
          <OpenBalanceCard
            row={row}
            formatPrice={formatPrice}
            allowed={allowed}
            onSheet={openSheet}
            onOpenPlan={openPlan}
            onOpenOrder={openOrder}
          />
        )}
        isOutdated={list.isPlaceholderData}
        empty={{ icon: HandCoins, title: emptyText(overdueOnly, search) }}
        footer={isTruncated ? <CutNote shown={items.length} count={totals.count} /> : null}
      />
      <BalanceSheets
        task={
          task?.isOpen ? { ...task, row: items.find(({ key }) => key === task.row.key) ?? task.row } : task
        }
        onClose={(sheet) => {
          // A sheet may report its closing late. If another sheet has opened by then, keep that sheet open.
          setTask((last) => (last?.sheet === sheet ? { ...last, isOpen: false } : last));
        }}
      />
    </View>
  );
}

/** The route parameters only set the initial filters; after that the user changes them on the screen. */
function useViewFromRoute() {
  const params = useLocalSearchParams<{ kind?: string; overdue?: string; customerId?: string }>();
  // The initialiser runs on the first render only. An unrecognised kind becomes "ALL", and only
  // the exact text "1" turns on the overdue filter. A customer id of "42" gives 42, while "abc"
  // gives NaN and "0" gives 0, both of which end up as undefined, meaning no customer filter.
  return useState<BalanceView>(() => ({
    kind: isOpenBalanceKind(params.kind) ? params.kind : "ALL",
    overdueOnly: params.overdue === "1",
    customerId: Number(params.customerId) || undefined,
    search: "",
  }));
}

/**
 * The overdue message wins when a search is active too. The search passed in is the delayed one,
 * so the text matches the filters of the request, not the latest keystroke.
 */
function emptyText(overdueOnly: boolean, search: string): string {
  if (overdueOnly) return "ماندهٔ فروشی که سررسیدش گذشته باشد نیست.";
  return search ? "موردی با این جست‌وجو پیدا نشد." : OPEN_BALANCE_LABELS.empty;
}

function CutNote({ shown, count }: { shown: number; count: number }) {
  return (
    <Text className="py-4 text-center font-num text-[12px] text-muted-foreground">
      {`${faNumber(shown)} مورد از ${faNumber(count)} نشان داده شد؛ با جست‌وجو محدودترش کنید.`}
    </Text>
  );
}

/** The row that the user acts on, and the sheet for it. Both are kept while the closed sheet slides away. */
type BalanceTask = { row: OpenBalanceRow; sheet: BalanceSheetKind; isOpen: boolean };

type BalanceSheetsProps = { task: BalanceTask | null; onClose: (sheet: BalanceSheetKind) => void };

/**
 * Renders all four sheets at all times, even without a task, so each must accept a missing row.
 * `bind` decides which one is open.
 */
function BalanceSheets({ task, onClose }: BalanceSheetsProps) {
  const { formatPrice, businessCurrencyCode } = usePriceFormatter();
  const { methods } = useAvailablePaymentMethods();
  const row = task?.row ?? null;
  // Formats in the row's own currency. The complete and collect sheets get the plain `formatPrice`
  // instead, because their payment hook adds the row's currency itself.
  const money = (amount: number) => formatPrice(amount, row?.currency);
  const currencyCode = row?.currency ?? businessCurrencyCode;
  // The sales order id of the deposit is preferred over the row's own id, since the deposit and
  // cancel sheets act on the order.
  const orderId = row?.depositOrder?.salesOrderId ?? row?.id ?? "";
  // Ties one sheet to the shared task. With a task of "collect" that is open, only
  // `bind("collect")` gives true; with no task, all four give false.
  const bind = (sheet: BalanceSheetKind) => ({
    isOpen: task?.sheet === sheet && task.isOpen,
    onOpenChange: (isOpen: boolean) => {
      // Only closing is passed on, together with the sheet's kind, so that the parent can tell a
      // late report from the current sheet. Opening goes through the task alone.
      if (!isOpen) onClose(sheet);
    },
    methods,
  });
  // The loose comparison with null covers both a missing row and a row without a branch. In either
  // case the deposit sheet gets no order, because the order details need a branch id.
  return (
    <>
      <CompleteDepositSheet {...bind("complete")} row={row} formatPrice={formatPrice} />
      <CollectInvoiceSheet {...bind("collect")} row={row} formatPrice={formatPrice} />
      <CreateDepositSheet
        {...bind("deposit")}
        customerId={row?.party?.customerId ?? undefined}
        currencyCode={currencyCode}
        order={
          row?.branchId == null
            ? undefined
            : {
                salesOrderId: orderId,
                branchId: row.branchId,
                label: openBalanceDocumentLabel(row),
                partyName: row.party?.name,
                remaining: row.remaining,
                formatPrice: money,
              }
        }
      />
      <DepositCancelSheet
        {...bind("cancel")}
        orderId={orderId}
        money={row?.paid ?? 0}
        credit={0}
        hasCustomer={row?.party?.customerId != null}
        formatPrice={money}
        currencyCode={currencyCode}
      />
    </>
  );
}
