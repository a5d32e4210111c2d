/*
 * Runs the order queries and writes through mounted hooks against a local service, so that
 * requests, errors, toasts and the shared query cache are tested together. A test uses
 * `app.service.next` to prepare how a path answers: with a refusal, a lost reply or a slow one. It
 * then looks at the recorded calls, the toasts, the cache or the service's own records. Every test
 * starts with an empty cache, a new service and a signed-in owner.
 */
import type { InfiniteData } from "@tanstack/react-query";
import { act, waitFor } from "@testing-library/react";
import { codeOf } from "@/core/http/reply";
import { queryClient } from "@/core/query-client";
import { fetchPOSProducts } from "@/records/products/sale-catalogue";
import { Toast } from "@/ui/toast";
import { ordersOf } from "../../../local-service/orders/records";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { buildCreateOrderRequest } from "./create-request";
import { buildQuery } from "./order-filters";
import { orderKeys } from "./order-keys";
import {
  type OrderListPage,
  useOrder,
  useOrderPages,
  useOrderReturnInfo,
  useOrderStatusCounts,
  useSearchOrdersForReturn,
} from "./order-queries";
import {
  useAddOrderPayments,
  useBulkShipOrders,
  useCreateOrder,
  useCreateReturnRequest,
  usePlaceDepositSale,
  useReviewPaymentReceipt,
  useUpdateOrderStatus,
  useUpdateOrderTracking,
  useUpdatePaymentStatus,
  useUpdateReturnStatus,
} from "./order-writes";

let app: ReturnType<typeof startService>;
let toast: jest.SpyInstance;

beforeEach(async () => {
  // The query client is shared by all tests here. Without clearing it, a hook could show the
  // orders of the previous test instead of asking the new service.
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
  toast = jest.spyOn(Toast, "show").mockReturnValue("");
  // If `show` is already spied on, `spyOn` returns the existing spy with its old calls, which
  // would spoil the tests that count toasts.
  toast.mockClear();
});

test("the filters as a query", () => {
  expect(buildQuery()).toEqual({});
  // The empty list, the empty cursor and `includeTotal: true` leave no trace in the query, while
  // `hasReturn: false` has to stay. The first token also loses its blanks and its #, and its
  // Persian digits become Latin ones.
  expect(
    buildQuery({
      status: ["PENDING", "CONFIRMED"],
      paymentStatus: [],
      hasReturn: false,
      searchTokens: [" #۱۲ ", "34"],
      cursor: "",
      includeTotal: true,
    }),
  ).toEqual({ status: "PENDING,CONFIRMED", hasReturn: "false", searchTokens: "12|34" });
});

test("the list comes in pages, and only the first one counts", async () => {
  const list = mountHook(() => useOrderPages({ status: ["COMPLETED"] }));
  await waitFor(() => expect(list.current.data?.pages).toHaveLength(1));
  const [first] = list.current.data?.pages ?? [];
  expect(first.orders).toHaveLength(30);
  expect(first.totalCount).toBeGreaterThan(30);
  await act(() => list.current.fetchNextPage());
  // The first request does not mention `includeTotal`, because the service counts by default; the
  // second turns it off. The cursor of 30 is the one that the first page returned.
  expect(app.calls().slice(-2)).toEqual([
    "GET /v0/orders?status=COMPLETED&limit=30",
    "GET /v0/orders?status=COMPLETED&limit=30&cursor=30&includeTotal=false",
  ]);
  // Two pages must exhaust the list, so the service's data has to hold more than 30 but at most 60
  // completed orders.
  await waitFor(() => expect(list.current.hasNextPage).toBe(false));
});

test("the counts of the tabs do not depend on the tab", async () => {
  const counts = (status: "PENDING" | "SHIPPED") =>
    mountHook(() => useOrderStatusCounts({ status: [status] }, ["SHIPPED", "PENDING", "SHIPPED"]));
  const pending = counts("PENDING");
  await waitFor(() => expect(pending.current.data?.counts.SHIPPED).toBeGreaterThan(0));
  const before = app.calls().length;
  // Read at once, without waiting: the second hook must find the counts in the cache although its
  // status filter differs. The identical object and the unchanged number of calls show that
  // nothing was fetched, which requires the cached counts to be still fresh.
  expect(counts("SHIPPED").current.data).toBe(pending.current.data);
  expect(app.calls()).toHaveLength(before);
});

test("orders to return from are found by their number", async () => {
  const orders = mountHook(() => useSearchOrdersForReturn(""));
  await waitFor(() => expect(orders.current.data?.length).toBeGreaterThan(10));
  const [{ orderNumber }] = orders.current.data ?? [];
  // The blanks and the # are there so that the search has to normalize what the user typed.
  const found = mountHook(() => useSearchOrdersForReturn(` #${orderNumber} `));
  await waitFor(() => expect(found.current.data?.map((one) => one.orderNumber)).toEqual([orderNumber]));
});

test("a refusal under a good status is no empty order", async () => {
  // With retries, a second attempt might get a normal answer and hide the prepared refusal. The
  // other query defaults are kept.
  queryClient.setDefaultOptions({ queries: { ...queryClient.getDefaultOptions().queries, retry: false } });
  // The status of 200 is the point: only the content of the reply tells this refusal from an
  // order.
  const refusal = { refuse: { status: 200, message: "سفارش در دسترس نیست" } };
  for (const path of ["/v0/orders/1", "/v0/orders/1/return-info", "/v0/orders"])
    app.service.next(path, refusal);
  const queries = [() => useOrder(1), () => useOrderReturnInfo(1), () => useOrderPages()].map((query) =>
    mountHook<{ error: Error | null }>(query),
  );
  for (const query of queries)
    await waitFor(() => expect(query.current.error?.message).toBe("سفارش در دسترس نیست"));
});

const item = { variantId: 1, quantity: 1 };
/**
 * The command key identifies the sale. The request carries it twice, as the idempotency key and as
 * `localId`.
 */
const sale = { branchId: 1, items: [item], commandKey: "sale-1" };

/** A sale to a customer, of a product that the branch has in stock. */
async function realSale() {
  // The fixed `sale` will do where the service refuses anyway, but a sale that is to be recorded
  // needs a variant with stock, so one is looked up in the catalogue.
  const products = await fetchPOSProducts({ branchId: 1 });
  const variantId = products.find((one) => one.availableQuantity > 1)?.id;
  return { ...sale, items: [{ variantId, quantity: 1 }], userId: 2 };
}

/**
 * Since `never` fits any input type, hooks with different inputs can stand in one table. The price
 * is that the inputs in the table are not checked against their hooks.
 */
type Write = () => { mutateAsync: (input: never) => Promise<unknown> };
/**
 * Turns a rejection into a value, so that a test can examine the message and the code of the
 * error. If the write succeeds, the result is an error with the message "accepted", which fails
 * the comparison.
 */
const failureOf = (write: Promise<unknown>): Promise<Error> =>
  write.then(
    () => new Error("accepted"),
    (error) => error,
  );
/**
 * The ids in a path have to agree with those in the input beside it. Otherwise the refusal is
 * prepared for a path that the hook does not request.
 */
const writes: [string, string, Write, object][] = [
  ["POST", "/v0/orders", useCreateOrder, sale],
  ["POST", "/v0/open-balances/deposit-orders", usePlaceDepositSale, sale],
  ["PATCH", "/v0/orders/1/status", useUpdateOrderStatus, { id: 1, status: "CONFIRMED" }],
  ["PATCH", "/v0/orders/1/payment-status", useUpdatePaymentStatus, { id: 1, paymentStatus: "PAID" }],
  ["POST", "/v0/orders/1/payments", useAddOrderPayments, { id: 1, payments: [] }],
  [
    "POST",
    "/v0/orders/1/payment-receipts/2/review",
    useReviewPaymentReceipt,
    { orderId: 1, receiptId: 2, action: "ACCEPT" },
  ],
  ["PATCH", "/v0/orders/1/tracking", useUpdateOrderTracking, { id: 1, shipmentId: 3 }],
  ["POST", "/v0/orders/1/return", useCreateReturnRequest, { saleOrderId: 1, returnedBefore: 0, items: [] }],
  ["PATCH", "/v0/returns/1/status", useUpdateReturnStatus, { id: 1, status: "RETURNED" }],
  ["POST", "/v0/orders/bulk-ship", useBulkShipOrders, {}],
];

test.each(writes)(
  "%s %s: a refusal under a good status is a failure",
  async (method, path, useWrite, input) => {
    app.service.next(path, { method, refuse: { status: 200, code: "NOT_NOW", message: "الان ممکن نیست" } });
    const write = mountHook(useWrite);
    const error = await act(() => failureOf(write.current.mutateAsync(input as never)));
    expect([error.message, codeOf(error)]).toEqual(["الان ممکن نیست", "NOT_NOW"]);
    // Comparing the whole list of calls requires exactly one toast, so a hook that reports the
    // same failure twice fails here too.
    expect(toast.mock.calls).toEqual([[expect.objectContaining({ type: "error", text2: "الان ممکن نیست" })]]);
  },
);

test("a sale is recorded once under its key, and the list of orders is refetched", async () => {
  const list = mountHook(() => useOrderPages());
  await waitFor(() => expect(list.current.isSuccess).toBe(true));
  // Reads the total from the first list in the cache. That is the one mounted above, since the
  // cache was empty before.
  const total = () =>
    queryClient.getQueriesData<InfiniteData<OrderListPage>>({ queryKey: orderKeys.lists() })[0][1]?.pages[0]
      .totalCount;
  const before = total() ?? 0;
  // The service records the sale, but its reply gets lost, so the first attempt rejects as if the
  // connection had failed. The second attempt sends the same key, and the total must grow by 1 and
  // not by 2.
  app.service.next("/v0/orders", { method: "POST", lost: true });
  const create = mountHook(useCreateOrder);
  const paid = await realSale();
  await act(() => expect(create.current.mutateAsync(paid)).rejects.toThrow("اتصال به سرور"));
  await act(() => create.current.mutateAsync(paid));
  await waitFor(() => expect(total()).toBe(before + 1));
});

// The last column is the number of toasts. With 0 the hook leaves the error to its caller. An
// exceeded credit limit is silent for a normal sale but shown for a deposit sale.
test.each([
  ["CREDIT_LIMIT_EXCEEDED", "/v0/orders", useCreateOrder, 0],
  ["CREDIT_LIMIT_EXCEEDED", "/v0/open-balances/deposit-orders", usePlaceDepositSale, 1],
  ["OPEN_BALANCE_IDEMPOTENCY_CONFLICT", "/v0/orders", useCreateOrder, 0],
  ["PRICE_CHANGED", "/v0/open-balances/deposit-orders", usePlaceDepositSale, 0],
])("%s at %s: the sale answers with a step of its own", async (code, path, useWrite, toasts) => {
  app.service.next(path, { method: "POST", refuse: { status: 409, code, message: "ثبت نشد" } });
  const write = mountHook<{ mutateAsync: (input: typeof sale) => Promise<unknown> }>(useWrite);
  const error = await act(() => failureOf(write.current.mutateAsync(sale)));
  expect(codeOf(error)).toBe(code);
  expect(toast).toHaveBeenCalledTimes(toasts);
});

test("a payment whose reply was lost is booked once; the next one of the same amount is a new one", async () => {
  const open = mountHook(() => useOrderPages({ paymentStatus: ["PENDING"], status: ["PENDING"] }));
  await waitFor(() => expect(open.current.isSuccess).toBe(true));
  const id = open.current.data?.pages[0].orders[0].id ?? 0;
  const order = mountHook(() => useOrder(id));
  await waitFor(() => expect(order.current.data?.id).toBe(id));
  const pay = mountHook(useAddOrderPayments);
  const booked = () => ordersOf(app.service.at("naroon")).find((one) => one.id === id)?.payments.length;
  // Builds the payment as a newly opened form would. `seenPaymentIds` is fixed at this moment, so
  // a payment that arrives later is not among them.
  const begin = () => ({
    id,
    payments: [{ paymentMethodId: 1, amount: 1000 }],
    seenPaymentIds: order.current.data?.payments.map((one) => one.id) ?? [],
  });
  let payment = begin();

  app.service.next(`/v0/orders/${id}/payments`, { method: "POST", lost: true });
  // The refetch of the order is slow, so the cashier does not see the payment and taps again.
  app.service.next(`/v0/orders/${id}`, { slow: 300 });
  await act(() => expect(pay.current.mutateAsync(payment)).rejects.toThrow());
  // The service already booked the payment at the first attempt, so this repeat leaves the order
  // with 1. The repeat got its reply, which settles the payment: the same input sent once more
  // counts as a new one and makes 2.
  await act(() => pay.current.mutateAsync(payment));
  expect(booked()).toBe(1);
  await act(() => pay.current.mutateAsync(payment));
  expect(booked()).toBe(2);

  app.service.next(`/v0/orders/${id}/payments`, { method: "POST", lost: true });
  await act(() => expect(pay.current.mutateAsync(payment)).rejects.toThrow());
  // Waits until the refetched order shows the payment whose reply was lost, so that the next
  // `begin` lists all three as seen.
  await waitFor(() => expect(order.current.data?.payments).toHaveLength(3));
  // A payment entered again in a new form may be for the same money, so the first attempt to save it fails.
  payment = begin();
  // Nothing is sent to the books here, so the count stays at 3. Repeating the attempt after this
  // message means that the user wants another payment, which makes 4.
  await act(() => expect(pay.current.mutateAsync(payment)).rejects.toThrow("پرداخت قبلی ثبت شده است"));
  expect(booked()).toBe(3);
  await act(() => pay.current.mutateAsync(payment));
  expect(booked()).toBe(4);

  // A payment changed after a lost reply is not sent until the cashier has been told that the first one is recorded.
  payment = begin();
  app.service.next(`/v0/orders/${id}/payments`, { method: "POST", lost: true });
  await act(() => expect(pay.current.mutateAsync(payment)).rejects.toThrow());
  // Changes the method in place and keeps the same `seenPaymentIds`. The lost payment has raised
  // the count from 4 to 5; the refusal leaves it there, and the next attempt brings it to 6.
  payment.payments[0].paymentMethodId = 2;
  await act(() => expect(pay.current.mutateAsync(payment)).rejects.toThrow("پرداخت قبلی ثبت شده است"));
  expect(booked()).toBe(5);
  await act(() => pay.current.mutateAsync(payment));
  expect(booked()).toBe(6);
});

test("a sale does not wait for the list of orders, other changes wait ten seconds at most", async () => {
  const list = mountHook(() => useOrderPages({ status: ["PENDING"] }));
  await waitFor(() => expect(list.current.isSuccess).toBe(true));
  const id = list.current.data?.pages[0].orders[0].id ?? 0;
  const input = await realSale();
  const [create, move] = [mountHook(useCreateOrder), mountHook(useUpdateOrderStatus)];
  // The clock is faked only after the list and the products have loaded, because that loading
  // waits in real time. `queueMicrotask` and `setImmediate` stay real, so that work queued through
  // them still runs while the clock stands still.
  jest.useFakeTimers({ doNotFake: ["queueMicrotask", "setImmediate"] });
  app.service.next("/v0/orders", { method: "GET", slow: 60_000 });
  // The refetch of the list would take a minute on a clock that nobody moves here, so this
  // resolves only if the sale does not wait for it.
  await expect(create.current.mutateAsync(input)).resolves.toMatchObject({ message: "سفارش ثبت شد" });
  app.service.next("/v0/orders", { method: "GET", slow: 60_000 });
  const moved = move.current.mutateAsync({ id, status: "CANCELLED" });
  // Eleven seconds exceed the limit of ten but not the 60 of the slow list, so `moved` can settle
  // only if the wait is cut off.
  await act(() => jest.advanceTimersByTimeAsync(11_000));
  jest.useRealTimers();
  await moved;
});

test("what goes out with a new order", () => {
  const { body, idempotencyKey } = buildCreateOrderRequest({
    ...sale,
    creditOverrideReason: " مشتری قدیمی ",
    depositDueDate: "",
    manualDiscountType: "fixed",
    manualDiscountValue: 500,
  });
  expect(idempotencyKey).toBe("sale-1");
  // An empty deposit date sent as "" would fail this comparison. The reason is trimmed, and the
  // discount type "fixed" goes out under the service's own name.
  expect(body).toEqual({
    branchId: 1,
    items: [item],
    localId: "sale-1",
    manualDiscountType: "POS_CUSTOM_FIXED",
    manualDiscountValue: 500,
    creditOverrideReason: "مشتری قدیمی",
  });
});
