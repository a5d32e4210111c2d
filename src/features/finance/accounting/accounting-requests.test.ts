/*
 * Runs the accounting and report hooks against a test service and checks that their figures agree
 * with one another. Each test signs in to a newly started service with an empty query cache,
 * mounts hooks and waits for them to load before it compares. Most expectations set one hook's
 * result against another's instead of a fixed number, so they hold for whatever books the service
 * provides. The last tests cover switching sides, a missing report and a failed request.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import type { AgingSide } from "@/domain/accounting/report-records";
import { addDays, todayIso } from "@/domain/dates/jalali";
import { InApp, mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import {
  useBalanceSheet,
  useCashForecast,
  usePartyAging,
  useProfitLoss,
  useSalesBreakdown,
  useSalesProfit,
  useVatReport,
} from "../reports/api";
import { useChartTree } from "./chart/api";
import { useCurrentFiscalYear } from "./fiscal-years";
import { useJournal, useJournalEntry } from "./journal/api";
import { journalLineTotals } from "./journal/journal-labels";
import { useGlLedger } from "./ledger/api";
import { useTrialBalance } from "./trial-balance/api";

let app: ReturnType<typeof startService>;
const today = todayIso();
/**
 * Both ends count, so going back 89 days gives 90 days with today.
 */
const quarter = { from: addDays(today, -89), to: today };

beforeEach(async () => {
  // The client is a shared module object. Without clearing it, a test could be answered from data
  // that an earlier test had loaded.
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
});

/**
 * Mounts a hook and waits until it reports success. The result is read through `current`, so the
 * caller must read it again after paging to see the later rows.
 */
async function loaded<Result extends { isSuccess: boolean }>(hook: () => Result) {
  const mounted = mountHook(hook);
  await waitFor(() => expect(mounted.current.isSuccess).toBe(true));
  return mounted;
}

test("the journal page by page, and an entry whose sides agree", async () => {
  const journal = await loaded(() => useJournal({ sourceType: "SaleOrder" }, 5));
  // Pages of 5 are loaded one after another until none is left. `act` lets React apply each page
  // before `hasNextPage` is read again.
  while (journal.current.hasNextPage) await act(() => journal.current.fetchNextPage());
  const { entries, total } = journal.current;
  // Comparing distinct ids with the total catches both a page that repeats an entry and one that
  // leaves an entry out.
  expect(new Set(entries.map(({ id }) => id)).size).toBe(total);
  const entry = await loaded(() => useJournalEntry(entries[0].id));
  const totals = journalLineTotals(entry.current.data?.lines ?? []);
  // The sum of the entry's own lines must equal the debit that the journal list shows for it.
  expect(totals).toMatchObject({ balanced: true, debit: entries[0].totalDebit });
});

test("the ledger of an account counts its movements and ends at the balance of the chart", async () => {
  const chart = await loaded(useChartTree);
  const assets = chart.current.data?.roots[0];
  const ledger = await loaded(() =>
    useGlLedger({ accountId: assets?.id ?? "", from: addDays(today, -400), to: today }, 20),
  );
  // A page of 20 gives 21 rows, because the ledger has one row that is not a movement.
  expect(ledger.current.rows).toHaveLength(21);
  while (ledger.current.hasNextPage) await act(() => ledger.current.fetchNextPage());
  const { rows, total, totals } = ledger.current;
  // That extra row may appear only once however many pages are loaded, hence the total plus one.
  expect(new Set(rows.map(({ key }) => key)).size).toBe(total + 1);
  // The running balance of the last row and the closing total must both match the account's
  // balance in the chart.
  expect([rows.at(-1)?.balance, totals?.closingBalance]).toEqual([
    assets?.balance?.balance,
    assets?.balance?.balance,
  ]);
});

test("all reports tell of the same books", async () => {
  const trial = await loaded(() => useTrialBalance({ ...quarter, level: "GENERAL" }));
  expect(trial.current.data).toMatchObject({ balanced: true });
  const sheet = await loaded(() => useBalanceSheet(today));
  const statement = await loaded(() => useProfitLoss({}));
  // A balance sheet that balances has a difference of 0, and its profit for the period must be the
  // net profit of the statement.
  expect(sheet.current.data?.totals).toMatchObject({
    difference: 0,
    currentProfitLoss: statement.current.data?.totals.netProfit,
  });

  const sales = await loaded(() => useSalesProfit({}));
  const byCategory = await loaded(() => useSalesBreakdown({}, "category"));
  const netSales = statement.current.data?.totals.netSales;
  expect(sales.current.data?.totals.netRevenue).toBe(netSales);
  // `Number` makes each row's amount fit for adding. The categories together must give the net
  // sales of the statement, so no sale may be lost or counted twice.
  expect(byCategory.current.data?.rows.reduce((sum, row) => sum + Number(row.netRevenue), 0)).toBe(netSales);

  const aging = await loaded(() => usePartyAging("PAYABLE", today));
  const { total, partyCount } = aging.current.data?.totals ?? {};
  // If the totals are missing, -1 makes this fail, since no list has that length.
  expect(aging.current.data?.rows).toHaveLength(partyCount ?? -1);
  expect(aging.current.data?.rows.reduce((sum, row) => sum + Number(row.total), 0)).toBe(total);

  const forecast = await loaded(() => useCashForecast(8));
  expect(forecast.current.data?.rows).toHaveLength(8);
});

test("claims that still show while the debts load are not taken for debts", async () => {
  // Uses `renderHook` directly because the test needs `rerender` to change the side on the same
  // mounted hook.
  const { result: aging, rerender } = renderHook((side: AgingSide) => usePartyAging(side, today), {
    initialProps: "RECEIVABLE" as AgingSide,
    wrapper: InApp,
  });
  await waitFor(() => expect(aging.current.isSuccess).toBe(true));
  const claims = aging.current.data?.totals.total;
  rerender("PAYABLE");
  // Right after the switch the old claims are still shown, and `side` must say so. A screen that
  // trusted the requested side would label them as debts.
  expect(aging.current.data).toMatchObject({ side: "RECEIVABLE", totals: { total: claims } });
  await waitFor(() => expect(aging.current.data?.side).toBe("PAYABLE"));
});

test("a report that the service does not have is asked for once", async () => {
  app.service.next("/v0/reports/finance/tax/vat", { refuse: { status: 404, message: "نیست" } });
  const vat = mountHook(() => useVatReport(quarter));
  await waitFor(() => expect(vat.current.isError).toBe(true));
  // One call in all means that a 404 is not tried again.
  expect(app.calls()).toHaveLength(1);
});

test("the fiscal year that holds today, and what a failure leaves", async () => {
  const year = await loaded(useCurrentFiscalYear);
  const { bounds, fiscalYear } = year.current;
  expect(fiscalYear?.isCurrent).toBe(true);
  // ISO dates can be compared as text, and both ends of the year belong to it.
  expect(bounds && bounds.from <= today && today <= bounds.to).toBe(true);

  // Removes the years loaded above, so the second mount has to ask the service and meets the
  // refusal.
  queryClient.clear();
  app.service.next("/v0/accounting/fiscal-years", { refuse: "خطا" });
  const failed = mountHook(useCurrentFiscalYear);
  await waitFor(() => expect(failed.current.isError).toBe(true));
  // After a failure the hook still gives an empty list and nulls, so callers can read these fields
  // without checking for the error first.
  expect(failed.current).toMatchObject({ years: [], fiscalYear: null, bounds: null });
});
