/*
 * Checks the rules that decide what staff can do with an order and what they and the customer are
 * told about it. Small payloads go through the real payload formatter and the real position
 * calculation, and the results feed the functions under test: next step, allowed moves, timeline
 * and receipt message. Most cases state only what differs from a pending order of 100 without
 * items or payments. Rights are passed as a list, so the same order can be tested for different
 * staff.
 */
import type { PermissionKey } from "@/domain/access/permission-records";
import type { OrderDetail } from "@/domain/orders/records";
import { formatOrderDetailPayload } from "../order-detail-payload";
import { orderPosition } from "./order-position";
import { buildOrderTimelineNodes } from "./order-timeline-nodes";
import { allowedMoves, choosePrimaryAction, returnMoves } from "./primary-action";
import { receiptText } from "./receipt-text";

/**
 * The id equals the amount, so payments within one order need different amounts to have different
 * ids. No status or direction is given; the cases below show that such a payment counts as money
 * received.
 */
const paid = (amount: number, more = {}) => ({
  id: amount,
  amount,
  createdAt: "2026-12-01T10:00:00Z",
  ...more,
});
/**
 * `sent` is spread last, so a case can replace any default, even with null as in the case of the
 * unreadable total.
 */
const orderOf = (sent: object): OrderDetail =>
  formatOrderDetailPayload({
    id: 7,
    orderNumber: "10407",
    status: "PENDING",
    total: 100,
    items: [],
    payments: [],
    ...sent,
  });

const formatPrice = (amount?: number | null) => `${amount ?? 0} T`;
const viewOf = (sent: object, rights?: PermissionKey[]) => {
  const order = orderOf(sent);
  // Without a list of rights everything is allowed. With a list, one of the requested keys is
  // enough, and an empty list allows nothing.
  const may = (...keys: PermissionKey[]) => !rights || keys.some((key) => rights.includes(key));
  return { order, ...orderPosition(order), formatPrice, may };
};

/**
 * Covers 60 of the 100 owed, so on its own it does not stop staff with the right to record
 * payments from collecting the money.
 */
const RECEIPT = { paymentReceipts: [{ id: 1, status: "PENDING_REVIEW", amount: 60 }] };
/**
 * 40 is paid, so 60 is left, and the waiting receipt covers exactly that. 60 >= 60 makes
 * `isRestInReview` true, and nothing more is asked of the buyer.
 */
const REST_SENT = { ...RECEIPT, payments: [paid(40)] };
const ASKS_FOR_INSTALLMENTS = { installmentRequestedAt: "2026-12-01T10:00:00Z" };
/**
 * A shipment with a city is not an in-person sale, so a part payment on such an order does not
 * make it a deposit order.
 */
const SENT_HOME = { shipments: [{ id: 1, shippingCity: "کرج" }] };
/**
 * Paid in full, so `isDepositOrder` is false because nothing is owed, but the due date and the
 * confirmed status still make `isHeld` true. Handing over is therefore the next step.
 */
const HELD = { status: "CONFIRMED", depositDueDate: "2026-12-10", payments: [paid(100)] };

// Each row holds a name, the payload, the rights and the expected label. Undefined rights mean
// that all is allowed, and an undefined label means that no step is offered. In the case with a
// partial refund, 50 was paid and 40 went back for returned goods. That refund is left out of the
// sum, so 50 is still due and not 90.
test.each<[string, object, PermissionKey[] | undefined, string | undefined]>([
  ["a draft waits for its buyer", { status: "DRAFT" }, undefined, undefined],
  [
    "a receipt comes before everything",
    { ...RECEIPT, ...ASKS_FOR_INSTALLMENTS },
    undefined,
    "بررسی رسید 60 T",
  ],
  ["a receipt that others review", RECEIPT, ["payments.record"], "دریافت وجه 100 T"],
  ["a receipt for the rest that others review", REST_SENT, ["payments.record"], undefined],
  [
    "goods to send while others review it",
    { ...REST_SENT, ...SENT_HOME, status: "CONFIRMED" },
    ["orders.shipping"],
    "ثبت ارسال",
  ],
  ["installments are decided first", ASKS_FOR_INSTALLMENTS, undefined, "تأیید قرارداد اقساطی"],
  [
    "installments that others decide on",
    ASKS_FOR_INSTALLMENTS,
    ["payments.record", "orders.process"],
    undefined,
  ],
  ["the rest of a deposit", { payments: [paid(30)] }, undefined, "دریافت مانده 70 T"],
  [
    "an order that is sent has no deposit",
    { payments: [paid(30)], ...SENT_HOME },
    undefined,
    "دریافت وجه 70 T",
  ],
  ["a deposit order that is paid", HELD, ["orders.create", "payments.record"], "تکمیل و تحویل"],
  ["a deposit order that others hand over", HELD, ["orders.create", "orders.process"], undefined],
  ["a deposit order that others collect", { ...HELD, payments: [paid(30)] }, ["orders.process"], undefined],
  ["a deposit order that is sent", { ...HELD, ...SENT_HOME }, undefined, "ثبت ارسال"],
  ["unpaid, and others take the money", {}, ["orders.process"], undefined],
  ["on its way unpaid, and others take the money", { status: "SHIPPED" }, ["orders.process"], undefined],
  ["paid", { payments: [paid(100)] }, undefined, "تایید سفارش"],
  ["paid too much", { payments: [paid(120)] }, undefined, "تایید سفارش"],
  ["confirmed", { status: "CONFIRMED", payments: [paid(100)] }, ["orders.shipping"], "ثبت ارسال"],
  ["on its way", { status: "SHIPPED", payments: [paid(100)] }, undefined, "تکمیل سفارش"],
  ["done on credit", { status: "COMPLETED", salesInvoiceId: "a" }, undefined, "دریافت مانده 100 T"],
  [
    "done, and its money went back with the goods",
    { status: "COMPLETED", salesInvoiceId: "a", paymentStatus: "REFUNDED" },
    undefined,
    undefined,
  ],
  [
    "done on credit, and a part of it refunded with its goods",
    {
      status: "COMPLETED",
      salesInvoiceId: "a",
      payments: [paid(50), paid(40, { direction: "OUT", saleReturnId: 1 })],
    },
    undefined,
    "دریافت مانده 50 T",
  ],
  ["done without an invoice", { status: "COMPLETED" }, undefined, undefined],
  ["cancelled", { status: "CANCELLED", ...RECEIPT }, undefined, undefined],
  ["called paid, whatever the payments say", { paymentStatus: "PAID" }, undefined, "تایید سفارش"],
  ["an unreadable total asks for nothing", { total: null }, undefined, "تایید سفارش"],
])("the next step: %s", (_, sent, rights, label) => {
  // No action gives undefined through the optional chaining, which matches the rows that expect no
  // label.
  expect(choosePrimaryAction(viewOf(sent, rights))?.label).toBe(label);
});

test("moves are offered to those who may make them", () => {
  const movesOf = (sent: object, rights?: PermissionKey[]) => allowedMoves(viewOf(sent, rights));
  // The full list for a pending order is the baseline. The cases after it show it shrinking
  // through missing rights, an open installment request, a finished order and goods held for the
  // buyer.
  expect(movesOf({})).toEqual(["CONFIRMED", "SHIPPED", "COMPLETED", "CANCELLED"]);
  expect(movesOf({}, ["orders.shipping"])).toEqual(["SHIPPED", "COMPLETED"]);
  expect(movesOf(ASKS_FOR_INSTALLMENTS, ["orders.cancel"])).toEqual([]);
  expect(movesOf({ status: "COMPLETED" })).toEqual([]);
  expect(movesOf(HELD)).toEqual(["CANCELLED"]);
  // `returnMoves` needs only the status of the order, so a bare object will do.
  expect(returnMoves({ status: "CANCELLED" }, "REQUESTED")).toEqual(["DECLINED", "CANCELLED"]);
  expect(returnMoves({ status: "CANCELLED" }, "INSPECTION_COMPLETE")).toEqual([]);
});

test("an overpaid order may go on, and payments that failed or went back do not count", () => {
  // 100 - 120 leaves -20. `isSettled` alone would be false here, so this guards the rule that too
  // much money does not block fulfilment.
  expect(viewOf({ payments: [paid(120)] })).toMatchObject({
    remainingAmount: -20,
    settledForFulfilment: true,
    owed: false,
  });
  // Only 100 - 40 = 60 counts: the failed 90 is ignored, and the 40 that went back is subtracted
  // because it does not belong to a return.
  const payments = [paid(100), paid(90, { status: "FAILED" }), paid(40, { direction: "OUT" })];
  const due = { depositDueDate: "2026-12-10" };
  // The time is passed in, so the result does not depend on the day the test runs. It is one day
  // after the due date, and 40 is still owed, so the deposit is overdue.
  const deposit = orderPosition(orderOf({ payments, ...due }), new Date("2026-12-11T12:00:00Z"));
  expect(deposit).toMatchObject({ paidAmount: 60, isDepositOrder: true, depositOverdue: true });
});

// The expected text lists every step with its state in order, so a missing, extra or misplaced
// step fails as well. An order confirmed without payment has two current steps, paying and
// shipping, while approved installments count as paid before any money has arrived. A cancelled
// order keeps only its first step and the cancellation.
test.each<[string, object, string]>([
  ["new", {}, "placed:done paid:current confirmed:upcoming shipped:upcoming completed:upcoming"],
  [
    "confirmed on trust",
    { status: "CONFIRMED" },
    "placed:done paid:current confirmed:done shipped:current completed:upcoming",
  ],
  [
    "installments",
    { installmentApprovedAt: "2026-12-01T10:00:00Z" },
    "placed:done paid:done confirmed:current shipped:upcoming completed:upcoming",
  ],
  ["cancelled", { status: "CANCELLED" }, "placed:done cancelled:cancelled"],
])("the way of an order: %s", (_, sent, steps) => {
  const { order, isCovered, settledForFulfilment } = viewOf(sent);
  const nodes = buildOrderTimelineNodes(order, isCovered, settledForFulfilment);
  expect(nodes.map(({ key, state }) => `${key}:${state}`).join(" ")).toBe(steps);
});

// The amounts fit together: 100 - 10 + 10 gives the total of 100, and 30 paid leaves 70. The item
// has no variant, so the general word for a product takes the place of its name.
test("the receipt as a message", () => {
  const sent = {
    paymentStatus: "PENDING",
    createdAt: "2026-12-23T08:00:00Z",
    depositDueDate: "2026-12-30",
    subtotal: 100,
    discountTotal: 10,
    shippingCost: 10,
    items: [{ id: 1, quantity: 2, unitPrice: 50, subtotal: 100, variant: null }],
    payments: [paid(30)],
    shipments: [{ id: 1, trackingCode: "RB1", trackingProvider: "پست" }],
  };
  // `slice(2)` leaves the first two lines of the message unchecked. Empty strings in the list are
  // the blank lines between the sections, so their position is tested, too.
  expect(receiptText(viewOf(sent), {}, "تومان").split("\n").slice(2)).toEqual([
    "وضعیت: در انتظار · در انتظار پرداخت",
    "",
    "\u200f• محصول\u200f (۲ × 50 T) = 100 T",
    "",
    "جمع اقلام: 100 T",
    "تخفیف: -10 T",
    "هزینه ارسال: 10 T",
    "مبلغ کل: 100 T",
    "(صد تومان)",
    "پرداخت‌شده: 30 T",
    "مانده: 70 T",
    "موعد تسویه: ۹ دی ۱۴۰۵",
    "",
    "کد رهگیری: RB1 (پست)",
  ]);
});
