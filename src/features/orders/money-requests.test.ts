/*
 * Runs the hooks for deposits, open balances, installments and courier money against a local
 * service, mainly to check that money moves once when a reply is lost or a request is refused or
 * repeated. Before a write, a test can tell the service how to treat the next request to a path.
 * The write runs inside act, and waitFor then watches a mounted query until its figure has moved.
 * Idempotency keys show whether two attempts count as one. FORMS gives seven forms the same shape,
 * so one scenario covers them all.
 */
import { act, waitFor } from "@testing-library/react";
import { codeOf } from "@/core/http/reply";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { useMoneyAccounts } from "@/features/finance/treasury/accounts/api";
import { Toast } from "@/ui/toast";
import { onlineOrdersOf } from "../../../local-service/sample/online-orders";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { useOpenBalances } from "./balances/api";
import { useCollectInvoice, useCompleteDepositOrder } from "./balances/settle";
import {
  useCancelOrderWithDeposit,
  useCreateCustomerDeposit,
  useCustomerCredit,
  useCustomerDepositList,
  useForfeitCustomerDeposit,
  useRefundCustomerDeposit,
} from "./deposits/api";
import {
  useApproveInstallment,
  useCollectInstallment,
  useCustomerInstallmentPlans,
  useInstallmentEligibility,
  useInstallmentPlan,
  useInstallmentsAvailable,
  useOrderInstallmentPlan,
  usePendingInstallmentRequests,
  useRejectInstallment,
} from "./installments/api";
import {
  useCourierCollection,
  useCourierSettlement,
  useCourierSettlementAccounts,
  useOnlineOrder,
  useOnlineOrderMove,
} from "./online/api";
import { useOrder } from "./order-queries";

/**
 * Both are replaced before each test, so helpers such as keysSent must read them when called, not
 * when defined.
 */
let app: ReturnType<typeof startService>;
let toast: jest.SpyInstance;

beforeEach(async () => {
  // The query client is shared by the whole module. Data left from the previous test could satisfy
  // a waitFor before the new service has answered.
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
  toast = jest.spyOn(Toast, "show").mockReturnValue("");
  toast.mockClear();
});

// Also puts Date.now back, which the scenario for the forms replaces with a fixed time two hours
// ahead.
afterEach(() => jest.restoreAllMocks());

/**
 * Lists the keys in the order of sending. Requests without the header give null and are dropped,
 * so the first entry is the first write with a key, however many reads came before it.
 */
const keysSent = () =>
  app.sent.map(({ headers }) => headers.get("idempotency-key")).filter((key) => key !== null);
/**
 * Turns an expected rejection into a value that can be inspected. A write that succeeds rejects
 * with "accepted" and fails the test. Both handlers sit in one then, because a catch after it
 * would swallow that rejection too.
 */
const failureOf = (write: Promise<unknown>) =>
  write.then(
    () => Promise.reject(new Error("accepted")),
    (error: Error) => error,
  );

test("a refund whose reply was lost is paid out once, and what follows is fresh", async () => {
  const credit = mountHook(() => useCustomerCredit(1));
  await waitFor(() => expect(credit.current.data?.balance).toBe(2_000_000));
  const refund = mountHook(useRefundCustomerDeposit);
  const id = credit.current.data?.deposits[0].id ?? 0;
  // The same object is sent three times, so only the outcome of the previous attempt can tell a
  // retry from a new refund.
  const request = { id, remaining: 2_000_000, paymentMethodId: 1, amount: 500_000 };
  // The service carries this refund out, but the caller sees a failure. The retry must not pay
  // again: 2,000,000 - 500,000 = 1,500,000 after two calls. The third call follows a success and
  // is a new refund, which leaves 1,000,000.
  app.service.next(`/v0/customer-deposits/${request.id}/refund`, { method: "POST", lost: true });
  await act(() => failureOf(refund.current.mutateAsync(request)));
  await act(() => refund.current.mutateAsync(request));
  await waitFor(() => expect(credit.current.data?.balance).toBe(1_500_000));
  await act(() => refund.current.mutateAsync(request));
  await waitFor(() => expect(credit.current.data?.balance).toBe(1_000_000));
  // The retry after the failure carries the first key again; the call after the success carries a
  // new one.
  const [first, retry, next] = keysSent();
  expect([retry === first, next === first]).toEqual([true, false]);
});

/** An open form: the path to which it sends an amount, and the figure on the screen that the amount changes. */
type Form = { path: string; send: (amount: number) => Promise<unknown>; figure: () => unknown };

/**
 * Calling an entry is like opening the form: it mounts the hooks and captures ids and remaining
 * amounts as they are now. Figures that fall when money is taken are negated, so that success
 * raises each figure by the amount sent. If 9,000 becomes 8,000, the figure goes from -9,000 to
 * -8,000, which is +1,000.
 */
const FORMS: Record<string, () => Promise<Form>> = {
  "a credit invoice is collected": async () => {
    const list = mountHook(() => useOpenBalances({}, { kinds: ["CREDIT_INVOICE"] }));
    await waitFor(() => expect(list.current.data).toBeDefined());
    const [row] = list.current.data?.items ?? [];
    const { mutateAsync } = mountHook(useCollectInvoice).current;
    return {
      path: `/v0/open-balances/invoices/${row.id}/collect`,
      send: (amount) => mutateAsync({ row, rows: [{ paymentMethodId: 1, amount }] }),
      figure: () => -Number(list.current.data?.totals.remaining),
    };
  },
  "an installment is collected": async () => {
    const plan = mountHook(() => useInstallmentPlan(1));
    await waitFor(() => expect(plan.current.data).toBeDefined());
    // The remaining amount is read once and sent as due with each amount, as on a form that stays
    // open, while figure reads the live plan.
    const { id, remaining } = plan.current.data?.installments[2] ?? { id: 0, remaining: 0 };
    const { mutateAsync } = mountHook(useCollectInstallment).current;
    const collection = { installmentId: id, planId: 1, branchId: 1, due: remaining };
    return {
      path: `/v0/installments/items/${id}/collect`,
      send: (amount) => mutateAsync({ ...collection, payments: [{ paymentMethodId: 1, amount }] }),
      figure: () => plan.current.data?.collected,
    };
  },
  "a deposit is taken": async () => {
    const list = mountHook(() => useCustomerDepositList());
    // Without this wait the figure could be undefined, and the starting value computed from it
    // would be NaN.
    await waitFor(() => expect(list.current.totalRemaining).toBeDefined());
    const { mutateAsync } = mountHook(useCreateCustomerDeposit).current;
    return {
      path: "/v0/customer-deposits",
      send: (amount) =>
        mutateAsync({ branchId: 1, customerId: 5, payments: [{ paymentMethodId: 1, amount }] }),
      figure: () => list.current.totalRemaining,
    };
  },
  "a courier brings the money of an order": async () => {
    const id = onlineOrdersOf(app.service.at("naroon")).find((one) => one.cashOnDelivery)?.id ?? "";
    const move = mountHook(useOnlineOrderMove).current.mutateAsync;
    const order = mountHook(() => useOnlineOrder(id));
    await waitFor(() => expect(order.current.data).toBeDefined());
    // Collecting needs an invoice, which accepting and shipping bring about, in this order. The
    // scenario opens the form several times, and later openings find the invoice and skip both
    // moves.
    if (!order.current.data?.invoice) {
      await act(() => move({ id, move: "accept", invoiceId: "i" }));
      await act(() => move({ id, move: "ship", invoiceId: "i" }));
      await waitFor(() => expect(order.current.data?.invoice).toBeTruthy());
    }
    // Captured at opening and sent along with each amount, whereas figure follows the invoice as
    // it changes.
    const due = order.current.data?.invoice?.due;
    const { mutateAsync } = mountHook(useCourierCollection).current;
    return {
      path: `/v0/online-orders/${id}/courier-collection`,
      send: (amount) =>
        mutateAsync({ id, moneyAccountId: "courier", amount: String(amount), reference: null, due }),
      figure: () => -Number(order.current.data?.invoice?.due),
    };
  },
  "a courier hands money over": async () => {
    const accounts = mountHook(() => useCourierSettlementAccounts(true));
    await waitFor(() => expect(accounts.current.data).toBeDefined());
    const { mutateAsync } = mountHook(useCourierSettlement).current;
    // The figure reads the balance at the same position in the list, so the first courier must
    // stay first after a settlement.
    const [{ id: fromAccountId }] = accounts.current.data?.couriers ?? [];
    // One formId per opening: two amounts sent from the same form share it, and a reopened form
    // gets a new one.
    const settlement = { fromAccountId, toAccountId: "cashbox", formId: String(Math.random()) };
    return {
      path: "/v0/online-orders/courier-settlements",
      send: (amount) => mutateAsync({ ...settlement, amount }),
      figure: () => -Number(accounts.current.data?.couriers[0].balance),
    };
  },
  "a deposit is given back": () => openReceipt("refund"),
  "a deposit is kept": () => openReceipt("forfeit"),
};

/**
 * Serves both ways of ending a deposit, since they differ only in the last part of the path and in
 * one field: a payment method for a refund, a reason for a forfeit.
 */
async function openReceipt(action: "refund" | "forfeit"): Promise<Form> {
  const list = mountHook(() => useCustomerDepositList());
  await waitFor(() => expect(list.current.total).toBeGreaterThan(0));
  // Takes the first deposit with what remains of it at opening. The figure is the negated total of
  // all deposits, so it rises by what leaves this one.
  const [{ id, remaining }] = list.current.deposits;
  const refund = mountHook(useRefundCustomerDeposit).current.mutateAsync;
  const forfeit = mountHook(useForfeitCustomerDeposit).current.mutateAsync;
  return {
    path: `/v0/customer-deposits/${id}/${action}`,
    send: (amount) =>
      action === "refund"
        ? refund({ id, remaining, amount, paymentMethodId: 1 })
        : forfeit({ id, remaining, amount, reason: "انصراف" }),
    figure: () => -Number(list.current.totalRemaining),
  };
}

test.each(Object.entries(FORMS))(
  "%s: changed after a lost reply, it goes out only when the user knows of the one before",
  async (_, open) => {
    // Declared with let because the form is opened again below, which replaces the captured
    // amounts as well as the functions.
    let { path, send, figure } = await open();
    const before = Number(figure());
    // The first 1000 is carried out although its reply is lost.
    app.service.next(path, { method: "POST", lost: true });
    await act(() => failureOf(send(1000)));
    // A different amount is held back once, with a message that the previous request was
    // registered. The figure then shows the 1000 alone, which proves that this 2000 did not go
    // out.
    const { message } = await act(() => failureOf(send(2000)));
    expect(message).toMatch(/قبلی ثبت شده است/);
    await waitFor(() => expect(figure()).toBe(before + 1000));
    // The user has now been told, so the same call goes through: 1000 + 2000 = 3000 above the
    // start.
    await act(() => send(2000));
    await waitFor(() => expect(figure()).toBe(before + 3000));

    // If the first request was not carried out, the changed one is sent right away.
    ({ path, send, figure } = await open());
    // A 503 means the 3000 was not carried out, so the 4000 needs no warning and the sum is 3000 +
    // 4000 = 7000.
    app.service.next(path, { method: "POST", refuse: { status: 503 } });
    await act(() => failureOf(send(3000)));
    await act(() => send(4000));
    await waitFor(() => expect(figure()).toBe(before + 7000));

    // The same applies two hours after a lost response, because the screen's figures then include the first request.
    ({ path, send, figure } = await open());
    app.service.next(path, { method: "POST", lost: true });
    await act(() => failureOf(send(5000)));
    // The argument is evaluated after spyOn but before the return value is set, so the inner
    // Date.now still gives the real time. From here on the clock stands still, two hours ahead.
    jest.spyOn(Date, "now").mockReturnValue(Date.now() + 2 * 3_600_000);
    // Only send is replaced; figure still reads the query mounted by the opening before.
    ({ send } = await open());
    await act(() => send(6000));
    // The 5000 with the lost reply counts as well: 7000 + 5000 + 6000 = 18,000.
    await waitFor(() => expect(figure()).toBe(before + 18_000));
  },
);

test("what a courier has collected is on the account at once", async () => {
  const accounts = mountHook(useMoneyAccounts);
  // Gives NaN until the account with the id "courier" has loaded, which is what the next wait
  // relies on.
  const held = () => Number(accounts.current.accounts.find(({ id }) => id === "courier")?.balance);
  await waitFor(() => expect(held()).not.toBeNaN());
  const before = held();
  // The accounts are mounted before the collection, so the new balance has to reach a query that
  // is already in use.
  const { send } = await FORMS["a courier brings the money of an order"]();
  await act(() => send(1000));
  await waitFor(() => expect(held()).toBe(before + 1000));
});

test("a deposit whose reply was lost is told of before another customer gets one", async () => {
  const { mutateAsync } = mountHook(useCreateCustomerDeposit).current;
  const depositOf = (customerId: number) => ({
    branchId: 1,
    customerId,
    payments: [{ paymentMethodId: 1, amount: 1000 }],
  });
  app.service.next("/v0/customer-deposits", { method: "POST", lost: true });
  await act(() => failureOf(mutateAsync(depositOf(5))));
  // Another customer does not make this an unrelated deposit: the lost one for customer 5 still
  // holds back the one for customer 6, once.
  const { message } = await act(() => failureOf(mutateAsync(depositOf(6))));
  expect(message).toMatch(/قبلی ثبت شده است/);
  // Nothing needs to be compared here, because a rejection would fail the test.
  await act(() => mutateAsync(depositOf(6)));
});

test("money does not go to another shop that is opened while it is looked after", async () => {
  const { mutateAsync } = mountHook(useCreateCustomerDeposit).current;
  // Before posting, the hook looks up the customer's deposits. Slowing that read leaves time to
  // switch shops between the lookup and the write.
  app.service.next("/v0/customer-deposits", { method: "GET", slow: 300 });
  const payments = [{ paymentMethodId: 1, amount: 1000 }];
  // Wrapped at once rather than when awaited, so the rejection has a handler whenever it arrives.
  const sent = failureOf(mutateAsync({ branchId: 1, customerId: 5, payments }));
  const LIST = "GET /v0/customer-deposits?page=1&pageSize=30&customerId=5";
  // The switch must come after the lookup has started; earlier, the deposit would simply belong to
  // the new shop.
  await waitFor(() => expect(app.calls()).toContain(LIST));
  useBusinessStore.setState({ currentBusinessId: "yas" });
  expect((await act(() => sent)).message).toMatch(/کسب‌وکار تغییر کرده/);
  expect(app.calls()).not.toContain("POST /v0/customer-deposits");
});

test("a refused refund says why, with the service's code, and changes nothing", async () => {
  const refund = mountHook(useRefundCustomerDeposit);
  // The amount is above both the stated remaining 2,000,000 and what the deposit holds, so the
  // service has to refuse it.
  const request = { id: 3, remaining: 2_000_000, paymentMethodId: 1, amount: 9_000_000 };
  const error = await act(() => failureOf(refund.current.mutateAsync(request)));
  expect(codeOf(error)).toBe("DEPOSIT_BALANCE_EXCEEDED");
  // Compares the whole list of calls, so a second toast for the same error would fail too.
  expect(toast.mock.calls).toEqual([[{ type: "error", text1: "خطا", text2: error.message }]]);
});

test("a deposit order becomes one invoice, however often and with whatever payment it is tried", async () => {
  const balances = mountHook(() => useOpenBalances({}, { kinds: ["DEPOSIT_ORDER"] }));
  // Finds an order that can be completed anywhere. It is used again at the end, where undefined
  // shows that the completed order has left the open balances.
  const readyOrder = () =>
    balances.current.data?.items.find((row) => row.depositOrder?.completeAt === "ANYWHERE");
  await waitFor(() => expect(readyOrder()).toBeDefined());
  const { id = 0, remaining = 0 } = readyOrder() ?? {};
  const sent: { key: string | null; invoiceId: string }[] = [];
  const send = globalThis.fetch;
  // Records the key and the invoiceId from the body of each request with a key, then passes the
  // request on unchanged, so the service still answers it.
  globalThis.fetch = (input, init) => {
    const key = new Headers(init?.headers).get("idempotency-key");
    if (key) sent.push({ key, invoiceId: JSON.parse(String(init?.body)).invoiceId });
    return send(input, init);
  };

  const complete = mountHook(useCompleteDepositOrder);
  const pay = (amount: number) => ({
    salesOrderId: id,
    settlementTerms: "CREDIT" as const,
    dueDate: null,
    rows: [{ paymentMethodId: 1, amount }],
  });
  // Affects one request only, so it is called before each attempt that should fail; the third
  // attempt goes through.
  const refuse = () =>
    app.service.next(`/v0/open-balances/deposit-orders/${id}/complete`, { refuse: "بعداً" });
  refuse();
  await act(() => failureOf(complete.current.mutateAsync(pay(remaining))));
  refuse();
  await act(() => failureOf(complete.current.mutateAsync(pay(remaining))));
  await act(() => complete.current.mutateAsync(pay(remaining - 1000)));
  await waitFor(() => expect(readyOrder()).toBeUndefined());

  const [first, retry, other] = sent;
  // The invoiceId stays with the order through all three attempts, while the key follows the
  // payment: the same amount keeps it, and 1000 less gets a new one.
  expect(new Set(sent.map(({ invoiceId }) => invoiceId)).size).toBe(1);
  expect([retry.key === first.key, other.key === first.key]).toEqual([true, false]);
});

test("a new receipt is in the list, with what the shop holds in all", async () => {
  const list = mountHook(() => useCustomerDepositList({ withBalanceOnly: true }));
  await waitFor(() => expect(list.current.total).toBe(3));
  const held = Number(list.current.totalRemaining);
  const create = mountHook(useCreateCustomerDeposit);
  const payments = [{ paymentMethodId: 1, amount: 700_000 }];
  await act(() => create.current.mutateAsync({ branchId: 1, customerId: 5, payments }));
  await waitFor(() => expect(list.current.totalRemaining).toBe(held + 700_000));
  // The three deposits with a balance become four, still on a single page, so the new one is in
  // the loaded rows.
  expect([list.current.deposits.length, list.current.hasNextPage]).toEqual([4, false]);
});

test("the deposit of a cancelled order becomes the customer's credit once", async () => {
  const cancel = mountHook(useCancelOrderWithDeposit);
  const settlement = { orderId: 1, reason: "انصراف", refunds: [], toCredit: 1000 };
  app.service.next("/v0/customer-deposits/orders/1/cancel", { method: "POST", lost: true });
  await act(() => failureOf(cancel.current.mutateAsync(settlement)));
  await act(() => cancel.current.mutateAsync(settlement));
  // The cancellation is the only write here, so these are its two attempts. The shared key lets
  // the service recognise the second as a repeat.
  const [first, retry] = keysSent();
  expect(retry).toBe(first);
});

test.each([
  ["the accounting is on", undefined, true],
  ["its state cannot be told", { lost: true }, true],
  ["it refuses to tell", { refuse: { status: 200 } }, true],
])("installments are offered when %s", async (_, fault, available) => {
  // The first case has no fault and gets the service's normal reply. The other two expect true as
  // well, so a failed status check does not take installments away.
  if (fault) app.service.next("/v0/accounting/setup/status", fault);
  const state = mountHook(useInstallmentsAvailable);
  // The value counts only once loading is over; before that it could be provisional.
  await waitFor(() => expect(state.current.isLoading).toBe(false));
  expect(state.current.available).toBe(available);
});

test("a shop without accounting offers no installments", async () => {
  // Replaces the sign-in from beforeEach with one for the shop "yas", whose accounting is not set
  // up.
  await app.signIn("owner", "yas");
  const state = mountHook(useInstallmentsAvailable);
  await waitFor(() => expect(state.current).toEqual({ available: false, isLoading: false }));
});

test("the terms for a cart", async () => {
  const request = { customerId: 2, items: [], total: 1_000_000 };
  const terms = mountHook(() => useInstallmentEligibility(request));
  await waitFor(() =>
    expect(terms.current.data?.map((row) => row.evaluation.eligible)).toEqual([true, false]),
  );
});

test("an installment is collected once; another amount is another collection", async () => {
  const plans = mountHook(() => useCustomerInstallmentPlans(3, true));
  await waitFor(() => expect(plans.current.data).toHaveLength(1));
  const planId = plans.current.data?.[0].id ?? 0;
  const plan = mountHook(() => useInstallmentPlan(planId));
  await waitFor(() => expect(plan.current.data?.overdueCount).toBe(1));
  const late = plan.current.data?.installments.find((one) => one.status === "OVERDUE");
  const collect = mountHook(useCollectInstallment);
  // The due amount is the one read at the start, for all the calls, so only the payment amount
  // sets one collection apart from another.
  const take = (amount: number) => ({
    installmentId: late?.id ?? 0,
    planId,
    branchId: 1,
    payments: [{ paymentMethodId: 1, amount }],
    due: late?.remaining ?? 0,
  });
  app.service.next(`/v0/installments/items/${late?.id}/collect`, { method: "POST", lost: true });
  await act(() => failureOf(collect.current.mutateAsync(take(1000))));
  await act(() => collect.current.mutateAsync(take(1000)));
  const left = (late?.remaining ?? 0) - 1000;
  // With 5,000 due, 4,000 must be left after the lost attempt and its retry; 3,000 would mean that
  // the 1000 was collected twice.
  await waitFor(() => expect(plan.current.data?.nextDue?.remaining).toBe(left));
  // The rest is a different amount and comes after a success, so it counts as a new collection and
  // settles the overdue installment.
  await act(() => collect.current.mutateAsync(take(left)));
  await waitFor(() => expect(plan.current.data?.overdueCount).toBe(0));
});

test("an open order shows the installment that was collected in its contract", async () => {
  const pending = mountHook(() => usePendingInstallmentRequests());
  await waitFor(() => expect(pending.current.data).toHaveLength(1));
  const orderId = pending.current.data?.[0].orderId ?? 0;
  const [approve, collect] = [mountHook(useApproveInstallment), mountHook(useCollectInstallment)];
  await act(() => approve.current.mutateAsync({ orderId }));
  const order = mountHook(() => useOrder(orderId));
  const plan = mountHook(() => useOrderInstallmentPlan({ id: orderId }, true));
  // Wait for the single payment first. Otherwise the two payments at the end would not prove that
  // the open order was refreshed by the collection.
  await waitFor(() => expect(order.current.data?.payments).toHaveLength(1));
  await waitFor(() => expect(plan.current.data).toBeDefined());
  // The first installment is paid in full, with its remaining amount serving as both payment and
  // due.
  const [{ id: installmentId, remaining: due }] = plan.current.data?.installments ?? [];
  const payments = [{ paymentMethodId: 1, amount: due }];
  const collection = { installmentId, planId: plan.current.data?.id ?? 0, branchId: 1, payments, due };
  await act(() => collect.current.mutateAsync(collection));
  await waitFor(() => expect(order.current.data?.payments).toHaveLength(2));
});

test("a request is decided once; the approval shows its failure in place", async () => {
  const pending = mountHook(() => usePendingInstallmentRequests());
  await waitFor(() => expect(pending.current.data).toHaveLength(1));
  const orderId = pending.current.data?.[0].orderId ?? 0;
  const reject = mountHook(useRejectInstallment);
  await act(() => reject.current.mutateAsync({ orderId, reason: "بدون ضامن" }));
  await waitFor(() => expect(pending.current.data).toHaveLength(0));
  // Forgets toasts from the rejection, so that the last check concerns the approval alone.
  toast.mockClear();
  const approve = mountHook(useApproveInstallment);
  // The request was already rejected, so the approval fails. The error reaches the caller without
  // a toast, which leaves it to the caller to show it.
  const error = await act(() => failureOf(approve.current.mutateAsync({ orderId })));
  expect(codeOf(error)).toBe("INSTALLMENT_REQUEST_STATE");
  expect(toast).not.toHaveBeenCalled();
});
