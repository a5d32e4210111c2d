/*
 * Checks the order rules with literal inputs and expected results, covering number formats,
 * payment status, online order states and moves, scaled amounts, invoice adjustments and request
 * fingerprints. The tests share no data or setup, so they can run in any order.
 */
import { requestFingerprint } from "./command-key";
import { computeInvoiceAdjustments } from "./invoice-adjustments";
import {
  addressText,
  dayInstant,
  moveIssuesInvoice,
  onlineOrderLabel,
  onlineOrderState,
  primaryMove,
  scaledText,
  toScaled,
} from "./online-order";
import { formatOrderNumber, normalizeOrderNumber } from "./order-number";
import { isOrderAttentionQueue, settledPayments } from "./status";

test("order numbers as typed and as shown", () => {
  // Only one leading "#" is removed, so "##12" keeps its second one.
  expect(["# ۱۲۳", "##12", " A-٤٥ "].map(normalizeOrderNumber)).toEqual(["123", "#12", "A-45"]);
  // The region is cut from "fa-IR" before the language is compared, and a call without a locale
  // gives Latin digits.
  expect([formatOrderNumber("#٤٥", "fa-IR"), formatOrderNumber("45", "ar"), formatOrderNumber("۴۵")]).toEqual(
    ["۴۵", "٤٥", "45"],
  );
  expect([formatOrderNumber(" "), formatOrderNumber(null)]).toEqual(["—", "—"]);
});

test("only received payments are settled", () => {
  // The entry without a status counts as received, so the first two entries are expected back.
  const payments = [{ status: "SUCCEEDED" }, {}, { status: "FAILED" }, { status: "PENDING" }];
  expect(settledPayments(payments)).toEqual(payments.slice(0, 2));
  expect(["to_ship", "TO_SHIP", undefined].map(isOrderAttentionQueue)).toEqual([true, false, false]);
});

// The rows follow the order of the checks: cancelled and draft win over fulfilment, fulfilment
// wins over status, and an unknown status shows its own code.
test.each([
  ["CANCELLED", "DELIVERED", "لغوشده"],
  ["DRAFT", "NONE", "در انتظار پرداخت"],
  ["INVOICED", "SHIPPED", "ارسال‌شده"],
  ["INVOICED", "NONE", "فاکتورشده"],
  ["HELD", "NONE", "HELD"],
])("an online order %s and %s shows %s", (status, fulfilment, label) => {
  expect(onlineOrderState({ status, fulfilment }).label).toBe(label);
});

test("moves of an online order", () => {
  expect([primaryMove(["prepare", "ship"]), primaryMove(["prepare", "pickUp"]), primaryMove([])]).toEqual([
    "ship",
    "prepare",
    null,
  ]);
  // The second case was not invoiced when it shipped, so delivery issues the invoice. The third is
  // already invoiced, so accepting it issues none, while a reissue always does.
  expect([
    moveIssuesInvoice("ship", "ON_DELIVERY", "ACCEPTED"),
    moveIssuesInvoice("deliver", "ON_SHIP", "ACCEPTED"),
    moveIssuesInvoice("accept", "ON_ACCEPT", "INVOICED"),
    moveIssuesInvoice("reissue", null, "INVOICED"),
  ]).toEqual([false, true, false, true]);
});

test("money texts of online orders", () => {
  // Covers Persian digits and separators, a plain number, rounding away from zero on both sides,
  // and three values that count as zero.
  const values = ["۱٬۲۳۴٫۵", 2, "0.00005", "-0.00005", "1e5", "", null];
  expect(values.map(toScaled)).toEqual([12345000n, 20000n, 1n, -1n, 0n, 0n, 0n]);
  expect([15000n, 10000n, 0n, -5n].map(scaledText)).toEqual(["1.5", "1", "0", "-0.0005"]);
});

test("labels, days and addresses of online orders", () => {
  expect([onlineOrderLabel(1024), onlineOrderLabel(null)]).toEqual(["سفارش ۱۰۲۴", "سفارش آنلاین"]);
  expect(dayInstant("2024-05-01T20:00:00Z")?.toISOString()).toBe("2024-05-01T12:00:00.000Z");
  expect([dayInstant("2024-05"), dayInstant("2024-13-01"), dayInstant(null)]).toEqual([null, null, null]);
  // The blank city is left out, and the numeric postal code is kept.
  expect(addressText({ province: "فارس", city: " ", address: "زند", postalCode: 71 })).toBe(
    "فارس، زند، کد پستی 71",
  );
});

test("additions and deductions of an invoice", () => {
  const row = (direction: "ADDITION" | "DEDUCTION", mode: "FIXED" | "PERCENT", value: number) => ({
    direction,
    mode,
    value,
  });
  // Ten percent of 100,000 is 10,000. The row keeps it positive, and only `net` applies the sign:
  // 5,000 - 10,000 = -5,000.
  expect(
    computeInvoiceAdjustments(100_000, [row("ADDITION", "FIXED", 5000), row("DEDUCTION", "PERCENT", 10)]),
  ).toEqual({ rows: [{ amount: 5000 }, { amount: 10_000 }], net: -5000 });
  // 1.14 becomes 114 hundredths, and 2500 * 114 / 10,000 = 28.5 rounds up to 29.
  expect(computeInvoiceAdjustments(2500, [row("ADDITION", "PERCENT", 1.14)]).net).toBe(29);
  expect(computeInvoiceAdjustments(100, [row("ADDITION", "FIXED", -5)])).toEqual({
    rows: [{ amount: 0 }],
    net: 0,
  });
});

test("the same request has the same fingerprint", () => {
  // Keys are sorted as text, so "10" comes before "9", although JavaScript lists integer keys in
  // numeric order. An undefined property disappears, but an undefined array item becomes null to
  // keep its position.
  const fingerprint = requestFingerprint({
    b: [1, undefined, { d: "x", c: null }],
    a: undefined,
    10: 1,
    9: 2,
  });
  expect(fingerprint).toBe('{"10":1,"9":2,"b":[1,null,{"c":null,"d":"x"}]}');
  expect(requestFingerprint({ 9: 2, 10: 1, b: [1, null, { c: null, d: "x" }] })).toBe(fingerprint);
});
