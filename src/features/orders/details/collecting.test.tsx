import { act, waitFor } from "@testing-library/react";
import { router } from "expo-router";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { tm } from "@/features/bank-terminals/kit/messages";
import { releaseTerminalPayment } from "@/features/bank-terminals/payment/release-payment";
import { getMobileTerminalService } from "@/features/bank-terminals/service";
import { Toast } from "@/ui/toast";
import { ordersOf } from "../../../../local-service/orders/records";
import { MAIN_BRANCH } from "../../../../local-service/sample/branches";
import { MAIN_SHOP } from "../../../../local-service/sample/people";
import { mountHook } from "../../../../test/mount-hook";
import { openTerminalShop, type TerminalShop } from "../../../../test/terminal-shop";
import { useOrder } from "../order-queries";
import { orderPosition } from "./order-position";
import { useOpenSheet } from "./use-open-sheet";
import type { OrderView } from "./use-order-view";
import { usePaymentByHand } from "./use-payment-by-hand";
import { useReceiptReview } from "./use-receipt-review";
import { useTerminalCollection } from "./use-terminal-collection";

let shop: TerminalShop;
beforeEach(async () => {
  shop = await openTerminalShop("sadad");
  shop.phone.start();
  queryClient.clear();
});
afterEach(() => shop.close());

/** Finds an unpaid order and opens it as the order screen does, with the payment sheet open. */
async function openOrder({ hasReceipt = false } = {}) {
  const sold = ordersOf(shop.service.at(MAIN_SHOP)).find(
    ({ status, branchId, payments, paymentReceipts }) =>
      status === "PENDING" &&
      branchId === MAIN_BRANCH &&
      payments.length === 0 &&
      (!hasReceipt || paymentReceipts.length > 0),
  );
  if (!sold) throw new Error("everything is paid");
  const query = mountHook(() => useOrder(sold.id));
  await waitFor(() => expect(query.current.data).toBeTruthy());
  const order = query.current.data as NonNullable<typeof query.current.data>;
  const view = { order, ...orderPosition(order) } as OrderView;
  const sheet = { isOpen: true, onOpenChange: () => {} };
  return { sold, order, view, payment: mountHook(() => usePaymentByHand(view, sheet)) };
}

test("what a card terminal collects is begun once and not written down besides", async () => {
  const push = jest.spyOn(router, "push").mockImplementation(() => {});
  const toast = jest.spyOn(Toast, "show").mockReturnValue("");
  const { sold, order, payment } = await openOrder();

  const collection = mountHook(() => useTerminalCollection(order));
  const reopened = mountHook(() => useTerminalCollection(order));
  for (const opened of [2, 4]) {
    act(() => {
      collection.current.start();
      collection.current.start();
      reopened.current.start();
    });
    expect(collection.current.isStarting).toBe(true);
    await waitFor(() => expect(push).toHaveBeenCalledTimes(opened));
  }
  expect(new Set(push.mock.calls.map((call) => JSON.stringify(call))).size).toBe(1);

  const byHand = { paymentMethodId: 1, amount: 1000 };
  await act(async () => payment.current.submitPayment(byHand));
  await waitFor(() => expect(toast).toHaveBeenCalledWith({ type: "error", text1: tm.collecting }));
  expect(sold.payments).toEqual([]);

  // While the collection is being cancelled on a slow connection, the payment by hand waits.
  const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
  shop.service.next("/v0/terminal-checkouts/cancel-creation", { slow: 300 });
  void releaseTerminalPayment(service, (await service.workflows())[0].id);
  await act(async () => payment.current.submitPayment(byHand));
  await waitFor(() => expect(sold.payments).toHaveLength(1));
});

test.each(["by hand", "with its receipt"])(
  "money that a colleague has written down meanwhile is not written down again %s without a question",
  async (way) => {
    const { sold, order, view, payment } = await openOrder({ hasReceipt: true });
    const receipts = mountHook(() => useReceiptReview(view, useOpenSheet(), false));
    const amount = order.total ?? 0;
    const taken = { id: 1, paymentMethodId: 1, amount, createdAt: sold.createdAt, type: "SALE" };
    sold.payments.push({ ...taken, status: "SUCCEEDED", direction: "IN" });
    const [{ id: receiptId }] = sold.paymentReceipts;
    act(() => receipts.current.openReceiptReview({ id: receiptId }));
    const isByHand = way === "by hand";
    act(() => {
      if (isByHand) payment.current.submitPayment({ paymentMethodId: 1, amount });
      else receipts.current.sheet.onSubmit({ receiptId, action: "ACCEPT" });
    });
    await waitFor(() => expect((isByHand ? payment : receipts).current.held.isAsked).toBe(true));
    expect(sold.payments).toHaveLength(1);
  },
);

test("a part of the amount, sent again after a lost reply, does not mark the order as paid", async () => {
  const { sold, order, payment } = await openOrder();
  const half = { paymentMethodId: 1, amount: (order.total ?? 0) / 2 };
  const send = async () => {
    act(() => payment.current.submitPayment(half));
    await waitFor(() => expect(payment.current.isSaving).toBe(true));
    await waitFor(() => expect(payment.current.isSaving).toBe(false));
  };
  shop.service.next(`/v0/orders/${sold.id}/payments`, { lost: true });
  await send();
  await send();
  expect(sold).toMatchObject({ paymentStatus: "PENDING", payments: [{ amount: half.amount }] });
});

test("an order paid in full is marked as paid even if the refetch fails", async () => {
  const { sold, order, payment } = await openOrder();
  const path = `/v0/orders/${sold.id}`;
  shop.service.next(`${path}/payments`, {
    // The sample service marks the order itself. The app must not rely on that.
    change: (reply) => {
      sold.paymentStatus = "PENDING";
      return reply;
    },
  });
  for (const fault of [{}, { refuse: "سفارش خوانده نشد" }]) shop.service.next(path, fault);
  act(() => payment.current.submitPayment({ paymentMethodId: 1, amount: order.total ?? 0 }));
  await waitFor(() => expect(sold).toMatchObject({ paymentStatus: "PAID", payments: [{}] }));
});

test("whoever has gone on to another business marks no order of that one as paid", async () => {
  const { sold, order, payment } = await openOrder();
  shop.service.next(`/v0/orders/${sold.id}/payments`, { slow: 100 });
  act(() => payment.current.submitPayment({ paymentMethodId: 1, amount: order.total ?? 0 }));
  await waitFor(() => expect(sold.paymentStatus).toBe("PAID"));
  useBusinessStore.setState({ currentBusinessId: "yas" });
  // After a real switch, marking this id as paid would change an order of the other shop. This test switches only the
  // app's store, not the session, so such a request would mark `sold` as paid again.
  sold.paymentStatus = "PENDING";
  await waitFor(() => expect(payment.current.isSaving).toBe(false));
  expect(sold.paymentStatus).toBe("PENDING");
});
