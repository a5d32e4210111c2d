/*
 * Runs the treasury hooks against an in-process service and checks what they show after requests
 * succeed, fail or lose their reply. Before each test the query cache is emptied, a new service is
 * started and the owner signs in, because the hooks read the shared query client and access store.
 * A test then mounts hooks, waits for their first data, may tell the service how to answer the
 * next request to a path, and sends a mutation. Balances and lists are read again through the
 * hooks mounted earlier, so the tests also cover the refetching that follows a mutation.
 */
import { act, waitFor } from "@testing-library/react";
import { useAccessStore } from "@/core/access/access-store";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { useMoneyAccounts } from "./accounts/api";
import { useAccountLedgerNewestFirst } from "./accounts/ledger";
import { useRecentActivity } from "./activity/api";
import { useApproval, useApprovalCount, useApprovals } from "./approvals/api";
import { useApproveApproval, useRejectApproval } from "./approvals/decisions";
import { useCheque, useCheques, useChequeTransition } from "./cheques/api";
import { useUnusedChequeLeaves } from "./cheques/cheque-leaves";
import { useRecordTransfer } from "./record/api";

/**
 * Replaced before each test, so helpers must read it when they are called and not keep an earlier
 * service.
 */
let app: ReturnType<typeof startService>;

/**
 * The access store is refreshed after the sign-in, since it needs the current business id, which
 * is read from the business store at that point.
 */
const signIn = async (user: Parameters<typeof app.signIn>[0]) => {
  await app.signIn(user);
  await useAccessStore.getState().refresh(useBusinessStore.getState().currentBusinessId ?? "");
};

// The cache is cleared first because the query client is a module-level object that outlives a
// test; data left in it could satisfy a `waitFor` before the new service has answered.
beforeEach(async () => {
  queryClient.clear();
  app = startService();
  await signIn("owner");
});

/**
 * `balanceOf` looks into `accounts.current` on each call, so the same function gives the old
 * balance before a mutation and the new one after the refetch. An unknown id gives NaN, which
 * fails a comparison with a real balance.
 */
async function mountAccounts() {
  const accounts = mountHook(useMoneyAccounts);
  await waitFor(() => expect(accounts.current.accounts.length).toBeGreaterThan(0));
  const balanceOf = (id: string) => Number(accounts.current.accounts.find((one) => one.id === id)?.balance);
  return { accounts, balanceOf };
}

test("a ledger comes from its newest end and adds up to the account's balance", async () => {
  const { accounts, balanceOf } = await mountAccounts();
  const { cashAndBank, clearing, cashAndBankTotal } = accounts.current;
  expect(clearing.map(({ type }) => type)).toEqual(["TERMINAL_CLEARING", "CARRIER_CLEARING"]);
  expect(cashAndBankTotal).toBe(cashAndBank.reduce((sum, { balance }) => sum + Number(balance), 0));

  // Pages of 9 lines force several fetches, so the joins between pages are tested too.
  const ledger = mountHook(() => useAccountLedgerNewestFirst("bank", {}, 9));
  await waitFor(() => expect(ledger.current.isSuccess).toBe(true));
  expect(ledger.current.lines).toHaveLength(9);
  // Pages are fetched one after another, since `hasNextPage` is only up to date once the previous
  // page has been rendered.
  while (ledger.current.hasNextPage) await act(() => ledger.current.fetchNextPage());
  const { lines, total, closingBalance, openingBalance } = ledger.current;
  // Distinct ids are counted, so a line that was read twice cannot make up for a missing one.
  expect(new Set(lines.map(({ id }) => id)).size).toBe(total);
  expect([lines[0].runningBalance, closingBalance]).toEqual([balanceOf("bank"), balanceOf("bank")]);
  // Undoing a line must give the balance of the next older line: 700 after a debit of 200 means
  // 500 before it. The oldest line has no neighbour and is compared with the opening balance.
  lines.forEach(({ runningBalance, debit, credit }, index) => {
    const before = Number(runningBalance) - Number(debit) + Number(credit);
    expect(before).toBe(lines[index + 1]?.runningBalance ?? openingBalance);
  });
});

test("a transfer whose reply was lost is recorded once; a corrected one is another", async () => {
  const { balanceOf } = await mountAccounts();
  const before = [balanceOf("savings"), balanceOf("petty-cash")];
  const transfer = mountHook(useRecordTransfer);
  const input = { fromAccountId: "savings", toAccountId: "petty-cash", amount: 1000, feeAmount: 0 };
  // The service carries out this request but its reply does not arrive, so the hook sees a failure
  // although the money has moved.
  app.service.next("/v0/treasury/transfers", { lost: true });
  await act(() => transfer.current.mutateAsync(input).catch(() => {}));
  // The same input without `renewAttempt` counts as a retry, so the service answers with the
  // document it already has.
  const repeat = await act(() => transfer.current.mutateAsync(input));
  expect(repeat).toMatchObject({ status: "posted", duplicate: true, document: { amount: 1000 } });

  app.service.next("/v0/treasury/transfers", { refuse: "موجودی کافی نیست" });
  await act(() => transfer.current.mutateAsync(input).catch(() => {}));
  // The key of the form is constant, so without this call the next request would still belong to
  // the previous attempt.
  act(() => transfer.current.renewAttempt());
  // This request is not carried out, but after a 503 the app cannot know that.
  app.service.next("/v0/treasury/transfers", { refuse: { status: 503 } });
  await act(() => transfer.current.mutateAsync(input).catch(() => {}));
  act(() => transfer.current.renewAttempt());
  // The corrected transfer must be a new document even though the attempt before it was left
  // unanswered.
  const other = await act(() => transfer.current.mutateAsync({ ...input, amount: 500, feeAmount: 20 }));
  expect(other).toMatchObject({ duplicate: false, document: { amount: 500 } });
  // Savings lose 1000 + 500 + 20 = 1520, while petty cash gains 1000 + 500 = 1500, because the fee
  // does not reach the target account. The refused request and the 503 add nothing.
  await waitFor(() =>
    expect([balanceOf("savings"), balanceOf("petty-cash")]).toEqual([before[0] - 1520, before[1] + 1500]),
  );
});

test("a cheque goes to the bank and becomes money there", async () => {
  const { balanceOf } = await mountAccounts();
  const before = balanceOf("bank");
  const inHand = mountHook(() => useCheques("in_hand"));
  await waitFor(() => expect(inHand.current.cheques.length).toBeGreaterThan(0));
  const [{ id, amount }] = inHand.current.cheques;
  const cheque = mountHook(() => useCheque(id));
  // The status and its actions must be loaded before the move, and depositing must be the first
  // action offered.
  await waitFor(() => expect(cheque.current.data?.actions?.[0].toStatus).toBe("DEPOSITED"));

  const move = mountHook(useChequeTransition);
  const deposit = { chequeId: id, toStatus: "DEPOSITED", accountId: "bank" };
  app.service.next(`/v0/treasury/cheques/${id}/transition`, { lost: true });
  await act(() => move.current.mutateAsync(deposit).catch(() => {}));
  // The first deposit was recorded despite its lost reply, so the repeat is reported as a
  // duplicate.
  expect(await act(() => move.current.mutateAsync(deposit))).toMatchObject({ duplicate: true });
  await waitFor(() => expect(inHand.current.cheques.some((one) => one.id === id)).toBe(false));
  // A deposit hands the cheque over without changing the balance; the amount is added only by the
  // move to CLEARED below.
  expect(balanceOf("bank")).toBe(before);

  await act(() => move.current.mutateAsync({ chequeId: id, toStatus: "CLEARED" }));
  await waitFor(() => expect(balanceOf("bank")).toBe(before + Number(amount)));
});

test("an approval posts what was held", async () => {
  const { balanceOf } = await mountAccounts();
  const before = balanceOf("bank");
  const count = mountHook(useApprovalCount);
  const waiting = mountHook(() => useApprovals());
  await waitFor(() => expect(waiting.current.total).toBeGreaterThan(0));
  // The counter and the list come from separate hooks and must agree.
  expect(count.current).toMatchObject({ pending: waiting.current.total, canApprove: true });
  const [{ id, amount }] = waiting.current.approvals;

  const approve = mountHook(useApproveApproval);
  await act(() => approve.current.mutateAsync(id));
  await waitFor(() => expect(balanceOf("bank")).toBe(before - Number(amount)));
  await waitFor(() => expect(waiting.current.approvals.some((one) => one.id === id)).toBe(false));
  // Approving the same request again succeeds as a replay instead of failing.
  expect(await act(() => approve.current.mutateAsync(id))).toMatchObject({ replayed: true });
});

test("a decision whose reply was lost is seen at once, though its repeat is refused", async () => {
  const waiting = mountHook(() => useApprovals());
  await waitFor(() => expect(waiting.current.total).toBeGreaterThan(0));
  const [{ id: approvalId }] = waiting.current.approvals;
  const request = mountHook(() => useApproval(approvalId));
  // The request is on screen as PENDING before the decision, so REJECTED below can only come from
  // a refetch.
  await waitFor(() => expect(request.current.data?.status).toBe("PENDING"));

  const reject = mountHook(useRejectApproval);
  app.service.next(`/v0/accounting/approvals/${approvalId}/reject`, { lost: true });
  const input = { approvalId, reason: "تکراری است" };
  // The error is swallowed, because the test is about the status that the mounted hooks show
  // afterwards, not about the outcome of the mutation.
  await act(() => reject.current.mutateAsync(input).catch(() => {}));
  await waitFor(() => expect(request.current.data?.status).toBe("REJECTED"));
});

test("recent activity asks only for what the user may see", async () => {
  const feed = mountHook(() => useRecentActivity(12));
  await waitFor(() => expect(feed.current.data).toHaveLength(12));
  expect(new Set(feed.current.data?.map(({ source }) => source)).size).toBe(2);

  // Stays null if the permissions are not known, rather than turning into an empty list.
  const permissions = useAccessStore.getState().permissions?.filter((key) => key !== "expenses.view") ?? null;
  // Remembers how many calls were made so far, so that the last check sees only those caused by
  // the changed permissions.
  const sent = app.calls().length;
  await act(async () => useAccessStore.setState({ permissions }));
  await waitFor(() => expect(feed.current.data?.every(({ source }) => source === "voucher")).toBe(true));
  // Exactly one call is allowed: a request for expenses would fail the test even if its result
  // were not shown.
  expect(app.calls().slice(sent)).toEqual(["GET /v0/treasury/vouchers?limit=12"]);
});

test("the blank leaves of a cheque book", async () => {
  const leaves = mountHook(() => useUnusedChequeLeaves("bank"));
  await waitFor(() =>
    expect(leaves.current.data?.[0]).toMatchObject({ number: "384402", bookId: "cheque-book-1" }),
  );
});
