/*
 * Tests the rules of the documents other than invoices: payments, shift closes, stock documents,
 * cash transfers and attention records. Most tests take a small valid document, change a few
 * members and compare the full list of refusals, written as a code and a path. An unexpected extra
 * issue therefore fails a test just as a missing one does. One test covers the arithmetic of
 * expected cash, which has no schema.
 */
import { z } from "zod";
import { documentDay as day, documentId as id, refusals } from "../../../test/documents";
import { shiftCloseDifference, shiftCloseSchema, shiftExpectedCash } from "../hosted-service/documents/shift";
import { stockDocumentSchema } from "../hosted-service/documents/stock";
import { cashTransferSchema } from "../hosted-service/documents/transfer";
import { attentionItemKindLabel, attentionItemKindSchema, attentionItemRecordSchema } from "./attention";
import { paymentSchema } from "./payment";

const time = "2024-05-01T08:00:00.000Z";

/**
 * Its amount equals the `total` of `payment` below, so a case that changes the lines must keep the
 * sum at 1000 or change the total as well.
 */
const cash = { id: id(1), lineNo: 1, method: "CASH", moneyAccountId: "till-1", amount: "1000" };
/**
 * Not valid by itself: cases add either the details of a new cheque or the id of an existing one.
 */
const cheque = { ...cash, method: "CHEQUE", moneyAccountId: null };
const leaf = { number: "12", dueDate: day };
/**
 * Valid as it stands, so each refusal in the table comes from the change made to it.
 */
const payment = {
  documentType: "PAYMENT",
  id: id(0),
  direction: "IN",
  purpose: "SETTLEMENT",
  partyId: "party-1",
  paymentDate: day,
  currency: "IRR",
  total: "1000",
  lines: [cash],
};
/**
 * Allocates 400 of the 1000 paid, so a second copy stays within the payment and is refused only as
 * a repetition.
 */
const toInvoice = { targetType: "SALES_INVOICE", targetId: id(7), amount: "400" };

test("a payment comes back from its value as it was sent, with its empty members named", () => {
  const allocations = [{ ...toInvoice, exchangeRate: { from: "USD", to: "IRR", value: "600000" } }];
  const sent = { ...payment, occurredAt: time, allocations };
  // The round trip shows that decoding loses nothing. Members that were not sent come back as
  // explicit nulls, which the second expectation looks for.
  const written = z.encode(paymentSchema, z.decode(paymentSchema, sent as never));
  expect(written).toMatchObject(sent);
  expect(written).toMatchObject({ tillId: null, lines: [{ cheque: null }] });
});

// Each case has a title, the changed members and the expected refusals. The repeated line raises
// the total to 2000, so that only its id and number are wrong. A till needs a shift for its cash,
// but the shift may stand on the cash line alone. In the case with the amount "01", the malformed
// field keeps the checks across fields from running, so the total of 999 goes unreported, while
// the allocation's own check still reports its target.
test.each<[string, object, string[]]>([
  ["a wrong sum", { total: "999" }, ["PAYMENT_TOTAL_MISMATCH total"]],
  [
    "a repeated line",
    { total: "2000", lines: [cash, { ...cash, lineNo: 3 }] },
    ["PAYMENT_LINE_METHOD lines.1.id", "PAYMENT_LINE_METHOD lines.1.lineNo"],
  ],
  ["card data on cash", { lines: [{ ...cash, cardRrn: "12" }] }, ["PAYMENT_LINE_METHOD lines.0.cardRrn"]],
  [
    "cash without an account",
    { lines: [{ ...cash, moneyAccountId: null }] },
    ["PAYMENT_LINE_METHOD lines.0.moneyAccountId"],
  ],
  ["cash of a till without a shift", { tillId: 3 }, ["PAYMENT_LINE_METHOD lines.0.shiftId"]],
  [
    "cash of another shift",
    { tillId: 3, shiftId: id(8), lines: [{ ...cash, shiftId: id(9) }] },
    ["PAYMENT_LINE_METHOD lines.0.shiftId"],
  ],
  ["a shift on its cash alone", { tillId: 3, lines: [{ ...cash, shiftId: id(9) }] }, []],
  [
    "a cheque twice over",
    { lines: [{ ...cheque, cheque: leaf, chequeId: "c1" }] },
    ["PAYMENT_LINE_METHOD lines.0.cheque"],
  ],
  [
    "passing on a cheque when receiving",
    { lines: [{ ...cheque, chequeId: "c1" }] },
    ["PAYMENT_LINE_METHOD lines.0.chequeId"],
  ],
  [
    "an issued cheque drawn on nothing",
    { direction: "OUT", lines: [{ ...cheque, cheque: leaf }] },
    ["PAYMENT_LINE_METHOD lines.0.cheque"],
  ],
  ["no party", { partyId: null }, ["PAYMENT_PARTY partyId"]],
  ["a chargeback that comes in", { purpose: "CHARGEBACK", partyId: null }, ["PAYMENT_PARTY direction"]],
  [
    "an allocated advance",
    { purpose: "ADVANCE", allocations: [toInvoice] },
    ["PAYMENT_ALLOCATION allocations"],
  ],
  ["one invoice twice", { allocations: [toInvoice, toInvoice] }, ["PAYMENT_ALLOCATION allocations.1"]],
  [
    "more allocated than paid",
    { allocations: [{ ...toInvoice, amount: "1001" }] },
    ["PAYMENT_ALLOCATION allocations"],
  ],
  [
    "a rate of other currencies",
    { exchangeRate: { from: "USD", to: "EUR", value: "2" } },
    ["DOCUMENT_EXCHANGE_RATE exchangeRate"],
  ],
  [
    "an allocation to no invoice, even beside a bad amount, and no check across the fields",
    { total: "999", allocations: [{ ...toInvoice, targetId: "x", amount: "01" }] },
    ["invalid_format allocations.0.amount", "PAYMENT_ALLOCATION allocations.0.targetId"],
  ],
  ["an unknown member", { tip: 1 }, ["unrecognized_keys "]],
])("a payment with %s", (_, change, expected) => {
  // The spread is shallow: `lines` or `allocations` in a change replaces the whole array.
  expect(refusals(paymentSchema, { ...payment, ...change })).toEqual(expected);
});

/**
 * A counted cash of "0" is a real count, not a missing one, so this close is valid.
 */
const close = {
  documentType: "SHIFT_CLOSE",
  id: id(1),
  shiftId: id(2),
  tillId: 1,
  closedAt: time,
  businessDate: day,
  closeKind: "COUNTED",
  closedById: 1,
  currency: "IRR",
  countedCash: "0",
};

// The kind decides what must be filled: COUNTED takes a count, AUTO refuses one, and OVERRIDE
// needs both a count and a reason. The last case gives the close the same id as its shift, which
// is refused.
test.each<[object, string[]]>([
  [{}, []],
  [{ closeKind: "AUTO" }, ["SHIFT_CLOSE_COUNT countedCash"]],
  [
    { closeKind: "OVERRIDE", countedCash: null },
    ["SHIFT_CLOSE_COUNT countedCash", "SHIFT_CLOSE_COUNT reason"],
  ],
  [{ shiftId: id(1) }, ["SHIFT_CLOSE_COUNT id"]],
])("closing a shift with %p", (change, expected) => {
  expect(refusals(shiftCloseSchema, { ...close, ...change })).toEqual(expected);
});

test("expected cash leaves out what a close found missing", () => {
  const rows = [
    { amount: 500n, origin: "LEDGER", kind: "RECEIPT" },
    { amount: -200n, origin: "LEDGER", kind: "PAYOUT" },
    { amount: -300n, origin: "OLD", kind: "TRANSFER" },
    { amount: 50n, origin: "LEDGER", kind: "CLOSE_DIFFERENCE" },
    { amount: 7n, origin: "LEDGER", kind: "TIP" },
  ];
  // The expected cash is 1000 + 500 - 200 - 300 + 7 = 1007; the close difference of 50 is left
  // out. It does count in the ledger's net: 500 - 200 + 50 + 7 = 357. The row with origin OLD is
  // summed apart, and the kind TIP falls under `other`.
  expect(shiftExpectedCash({ currency: "IRR", openingCount: 1000n, rows })).toMatchObject({
    expectedCash: 1007n,
    transfersOut: -300n,
    other: 7n,
    closeDifference: 50n,
    ledgerNet: 357n,
    legacyNet: -300n,
    rowCount: 5,
  });
  // Counting 950 where 1000 is expected gives -50. Without a count the difference is null, not a
  // shortage of the whole 1000.
  expect([shiftCloseDifference(1000n, 950n), shiftCloseDifference(1000n, null)]).toEqual([-50n, null]);
});

/**
 * A negative quantity takes goods out of stock, which is what the ISSUE type of `stock` requires.
 */
const moved = { id: id(1), lineNo: 1, variantId: 7, quantity: "-1" };
/**
 * The quantity of a count is the counted amount less the snapshot: 3 - 5 = -2.
 */
const counted = { ...moved, quantity: "-2", snapshotQuantity: "5", countedQuantity: "3" };
const stock = { documentType: "STOCK_DOCUMENT", id: id(0), type: "ISSUE", branchId: 1, docDate: day };
const count = { type: "COUNT", snapshotAt: time };

// The type sets the sign and the cost: an issue must be negative, a purchase receipt needs a unit
// cost, and an adjustment may have one only when it goes up. The same variant may be counted twice
// if the lots differ, as in the valid count; without a lot the second line is a duplicate.
test.each<[string, object, object[], string[]]>([
  ["goods going out", {}, [moved], []],
  [
    "goods going out as incoming",
    {},
    [{ ...moved, quantity: "1" }],
    ["STOCK_LINE_QUANTITY lines.0.quantity"],
  ],
  [
    "a transfer to its own branch",
    { type: "TRANSFER", targetBranchId: 1 },
    [moved],
    ["STOCK_DOCUMENT_FIELDS targetBranchId"],
  ],
  [
    "a receipt without cost",
    { type: "PURCHASE_RECEIPT" },
    [{ ...moved, quantity: "1" }],
    ["STOCK_LINE_QUANTITY lines.0.unitCost"],
  ],
  [
    "an adjustment up, at a cost",
    { type: "ADJUSTMENT", reason: "x" },
    [{ ...moved, quantity: "2", unitCost: "1.5" }],
    [],
  ],
  [
    "an adjustment down, at a cost",
    { type: "ADJUSTMENT", reason: "x" },
    [{ ...moved, unitCost: "1" }],
    ["STOCK_LINE_QUANTITY lines.0.unitCost"],
  ],
  [
    "a variant into itself",
    { type: "RECLASS" },
    [{ ...moved, targetVariantId: 7 }],
    ["STOCK_DOCUMENT_FIELDS lines.0.targetVariantId"],
  ],
  [
    "a rate without a currency",
    { exchangeRate: { from: "USD", to: "IRR", value: "2" } },
    [moved],
    ["STOCK_DOCUMENT_FIELDS exchangeRate"],
  ],
  ["a count", count, [counted, { ...counted, id: id(2), lineNo: 2, lotId: id(9) }], []],
  ["a count without its time", { type: "COUNT" }, [counted], ["STOCK_DOCUMENT_FIELDS snapshotAt"]],
  [
    "a count that does not add up",
    count,
    [{ ...counted, quantity: "2" }],
    ["STOCK_LINE_QUANTITY lines.0.quantity"],
  ],
  [
    "an item counted twice",
    count,
    [counted, { ...counted, id: id(2), lineNo: 2 }],
    ["STOCK_DUPLICATE_LINE lines.1.variantId"],
  ],
])("stock: %s", (_, change, lines, expected) => {
  // The lines are always given by the case, because `stock` has none of its own.
  expect(refusals(stockDocumentSchema, { ...stock, ...change, lines })).toEqual(expected);
});

test("money does not move from an account to itself", () => {
  const transfer = { documentType: "TRANSFER", id: id(1), transferDate: day, currency: "IRR", amount: "5" };
  expect(refusals(cashTransferSchema, { ...transfer, fromAccountId: "a", toAccountId: "b" })).toEqual([]);
  // The issue is placed on the receiving account, although either of the two could be changed to
  // correct it.
  expect(refusals(cashTransferSchema, { ...transfer, fromAccountId: "a", toAccountId: "a" })).toEqual([
    "TRANSFER_ACCOUNTS toAccountId",
  ]);
});

test("an attention record may have a kind that this app does not know", () => {
  // The kind is well formed but unknown, and `detail` holds nested data; neither is a reason to
  // refuse the record.
  const item = { id: id(1), kind: "NEW_KIND", documentType: "SHIFT", documentId: id(2), detail: { a: [1] } };
  expect(refusals(attentionItemRecordSchema, { ...item, status: "OPEN" })).toEqual([]);
  // A resolved record must also tell when it was resolved.
  expect(refusals(attentionItemRecordSchema, { ...item, status: "RESOLVED" })).toEqual([
    "ATTENTION_RESOLUTION resolvedAt",
  ]);
  // An unknown kind gets a general label. "toString" is tried because a plain lookup in an object
  // would find the inherited method instead of nothing.
  expect([attentionItemKindLabel("NEW_KIND"), attentionItemKindLabel("toString")]).toEqual(
    Array(2).fill("مورد نیازمند رسیدگی"),
  );
  // Unknown kinds still have to keep the form: these fail for a leading underscore, a leading
  // digit, a small letter and a length of 65.
  for (const kind of ["_A", "1A", "Aa", "A".repeat(65)]) {
    expect(attentionItemKindSchema.safeParse(kind).success).toBe(false);
  }
});
