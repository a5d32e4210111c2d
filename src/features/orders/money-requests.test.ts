import { act, waitFor } from "@testing-library/react";
import { codeOf } from "@/core/http/reply";
import { queryClient } from "@/core/query-client";
import { Toast } from "@/ui/toast";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { useCompleteDepositOrder, useOpenBalances } from "./balances/api";
import {
  useCancelOrderWithDeposit,
  useCreateCustomerDeposit,
  useCustomerCredit,
  useCustomerDepositList,
  useRefundCustomerDeposit,
} from "./deposits/api";
import {
  useApproveInstallment,
  useCollectInstallment,
  useCustomerInstallmentPlans,
  useInstallmentEligibility,
  useInstallmentPlan,
  useInstallmentsAvailable,
  usePendingInstallmentRequests,
  useRejectInstallment,
} from "./instalments/api";

let app: ReturnType<typeof startService>;
let toast: jest.SpyInstance;

beforeEach(async () => {
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
  toast = jest.spyOn(Toast, "show").mockReturnValue("");
  toast.mockClear();
});

const keysSent = () =>
  app.sent.map(({ headers }) => headers.get("idempotency-key")).filter((key) => key !== null);
const failureOf = (write: Promise<unknown>) =>
  write.then(
    () => Promise.reject(new Error("accepted")),
    (error: Error) => error,
  );

test("a refund whose reply was lost is paid out once, and what follows is fresh", async () => {
  const credit = mountHook(() => useCustomerCredit(1));
  await waitFor(() => expect(credit.current.data?.balance).toBe(2_000_000));
  const refund = mountHook(useRefundCustomerDeposit);
  const request = { id: credit.current.data?.deposits[0].id ?? 0, paymentMethodId: 1, amount: 500_000 };
  app.service.next(`/v0/customer-deposits/${request.id}/refund`, { method: "POST", lost: true });
  await act(() => failureOf(refund.current.mutateAsync(request)));
  await act(() => refund.current.mutateAsync(request));
  await waitFor(() => expect(credit.current.data?.balance).toBe(1_500_000));
  await act(() => refund.current.mutateAsync(request));
  await waitFor(() => expect(credit.current.data?.balance).toBe(1_000_000));
  const [first, retry, next] = keysSent();
  expect([retry === first, next === first]).toEqual([true, false]);
});

test("a refused refund says why, with the service's code, and changes nothing", async () => {
  const refund = mountHook(useRefundCustomerDeposit);
  const request = { id: 3, paymentMethodId: 1, amount: 9_000_000 };
  const error = await act(() => failureOf(refund.current.mutateAsync(request)));
  expect(codeOf(error)).toBe("DEPOSIT_BALANCE_EXCEEDED");
  expect(toast.mock.calls).toEqual([[{ type: "error", text1: "خطا", text2: error.message }]]);
});

test("a deposit order becomes one invoice, however often and with whatever payment it is tried", async () => {
  const balances = mountHook(() => useOpenBalances({}, { kinds: ["DEPOSIT_ORDER"] }));
  const readyOrder = () =>
    balances.current.data?.items.find((row) => row.depositOrder?.completeAt === "ANYWHERE");
  await waitFor(() => expect(readyOrder()).toBeDefined());
  const { id = 0, remaining = 0 } = readyOrder() ?? {};
  const sent: { key: string | null; invoiceId: string }[] = [];
  const send = globalThis.fetch;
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
  const refuse = () =>
    app.service.next(`/v0/open-balances/deposit-orders/${id}/complete`, { refuse: "بعداً" });
  refuse();
  await act(() => failureOf(complete.current.mutateAsync(pay(remaining))));
  refuse();
  await act(() => failureOf(complete.current.mutateAsync(pay(remaining))));
  await act(() => complete.current.mutateAsync(pay(remaining - 1000)));
  await waitFor(() => expect(readyOrder()).toBeUndefined());

  const [first, retry, other] = sent;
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
  expect([list.current.deposits.length, list.current.hasNextPage]).toEqual([4, false]);
});

test("the deposit of a cancelled order becomes the customer's credit once", async () => {
  const cancel = mountHook(useCancelOrderWithDeposit);
  const settlement = { orderId: 1, reason: "انصراف", refunds: [], toCredit: 1000 };
  app.service.next("/v0/customer-deposits/orders/1/cancel", { method: "POST", lost: true });
  await act(() => failureOf(cancel.current.mutateAsync(settlement)));
  await act(() => cancel.current.mutateAsync(settlement));
  const [first, retry] = keysSent();
  expect(retry).toBe(first);
});

test.each([
  ["the accounting is on", undefined, true],
  ["its state cannot be told", { lost: true }, true],
  ["it refuses to tell", { refuse: { status: 200 } }, true],
])("instalments are offered when %s", async (_, fault, available) => {
  if (fault) app.service.next("/v0/accounting/setup/status", fault);
  const state = mountHook(useInstallmentsAvailable);
  await waitFor(() => expect(state.current.isLoading).toBe(false));
  expect(state.current.available).toBe(available);
});

test("a shop without accounting offers no instalments", async () => {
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

test("an instalment is collected once; another amount is another collection", async () => {
  const plans = mountHook(() => useCustomerInstallmentPlans(3, true));
  await waitFor(() => expect(plans.current.data).toHaveLength(1));
  const planId = plans.current.data?.[0].id ?? 0;
  const plan = mountHook(() => useInstallmentPlan(planId));
  await waitFor(() => expect(plan.current.data?.overdueCount).toBe(1));
  const late = plan.current.data?.installments.find((one) => one.status === "OVERDUE");
  const collect = mountHook(useCollectInstallment);
  const take = (amount: number) => ({
    installmentId: late?.id ?? 0,
    planId,
    branchId: 1,
    payments: [{ paymentMethodId: 1, amount }],
  });
  app.service.next(`/v0/installments/items/${late?.id}/collect`, { method: "POST", lost: true });
  await act(() => failureOf(collect.current.mutateAsync(take(1000))));
  await act(() => collect.current.mutateAsync(take(1000)));
  const left = (late?.remaining ?? 0) - 1000;
  await waitFor(() => expect(plan.current.data?.nextDue?.remaining).toBe(left));
  await act(() => collect.current.mutateAsync(take(left)));
  await waitFor(() => expect(plan.current.data?.overdueCount).toBe(0));
});

test("a request is decided once; the approval shows its failure in place", async () => {
  const pending = mountHook(() => usePendingInstallmentRequests());
  await waitFor(() => expect(pending.current.data).toHaveLength(1));
  const orderId = pending.current.data?.[0].orderId ?? 0;
  const reject = mountHook(useRejectInstallment);
  await act(() => reject.current.mutateAsync({ orderId, reason: "بدون ضامن" }));
  await waitFor(() => expect(pending.current.data).toHaveLength(0));
  toast.mockClear();
  const approve = mountHook(useApproveInstallment);
  const error = await act(() => failureOf(approve.current.mutateAsync({ orderId })));
  expect(codeOf(error)).toBe("INSTALLMENT_REQUEST_STATE");
  expect(toast).not.toHaveBeenCalled();
});
