/*
 * Builds small envelopes from a till and checks what the envelope schemas accept, refuse and give
 * back. The helpers `sale`, `returned` and `payment` each make one valid document at the same
 * till, and a case spreads its own fields over them, so that a refusal can be traced to that one
 * change. `envelope` wraps the documents under a fixed id, day and moment, which the documents
 * have to match. `refusals` turns the result into strings of an issue code and a path, which are
 * compared as a complete list.
 */
import type { UnpricedInvoice } from "@/domain/documents/sales-invoice-pricing";
import { documentDay as day, documentId as id, priceSale, refusals } from "../../../../test/documents";
import {
  type DeviceEnvelopeWire,
  deviceEnvelopeResultSchema,
  deviceEnvelopeSchema,
  encodeDeviceEnvelope,
  parseDeviceEnvelope,
} from "./device-envelope";

const time = "2024-05-01T08:00:00.000Z";
/**
 * The documents share this till context, so that only a case that changes it is refused for mixed
 * tills. The shift is also the one on the payment's cash line.
 */
const till = { tillId: 3, shiftId: id(30), cashierId: 4 };

type Document = DeviceEnvelopeWire["documents"][number];

const sale = (more: Partial<UnpricedInvoice> = {}): Document =>
  priceSale({ id: id(1), deviceNumber: "7", occurredAt: time, ...till, ...more });
/**
 * The disposition is added to the lines after pricing, so `more` can change the invoice's fields
 * but not this one.
 */
const returned = (more: Partial<UnpricedInvoice> = {}): Document => {
  const invoice = priceSale({ id: id(2), kind: "RETURN", deviceNumber: "7", ...till, ...more });
  return { ...invoice, lines: invoice.lines.map((line) => ({ ...line, stockDisposition: "RESTOCK" })) };
};

type Payment = Extract<Document, { documentType: "PAYMENT" }>;
const payment = (more: Partial<Payment> = {}): Document => ({
  documentType: "PAYMENT",
  id: id(3),
  direction: "IN",
  purpose: "SETTLEMENT",
  partyId: "party-1",
  branchId: 1,
  paymentDate: day,
  currency: "IRR",
  total: "9000",
  lines: [{ id: id(31), lineNo: 1, method: "CASH", moneyAccountId: "till", amount: "9000", shiftId: id(30) }],
  ...till,
  ...more,
});
/** Allocates a payment to `sale()`, whose total is 3270. */
const paying = (amount: string, more: Partial<NonNullable<Payment["allocations"]>[number]> = {}) => ({
  allocations: [{ targetType: "SALES_INVOICE" as const, targetId: id(1), amount, ...more }],
});

/**
 * The envelope's own id is `id(0)`, so a document with that id counts as a duplicate.
 */
const envelope = (...documents: Document[]): DeviceEnvelopeWire => ({
  schemaVersion: 3,
  id: id(0),
  deviceId: "till-1",
  sequence: "12",
  occurredAt: time,
  businessDate: day,
  engineVersion: 2,
  grant: null,
  documents,
});

test("an envelope comes back as it was sent, and a broken one says why", () => {
  // 3270 is exactly the total of the sale. An allocation may use up the invoice, because only a
  // larger sum is refused.
  const sent = envelope(sale(), returned(), payment(paying("3270")));
  const { data } = parseDeviceEnvelope(sent);
  // If parsing fails, `data` is undefined and the match fails too. `toMatchObject` ignores extra
  // fields, because encoding also writes defaults that the sent documents left out, such as the
  // allocation's null rate.
  expect(data && encodeDeviceEnvelope(data)).toMatchObject(sent);
  expect(parseDeviceEnvelope("?").error?.issues).toHaveLength(1);
  // `grant` may be null but may not be missing, so a device without a grant has to say so.
  expect(refusals(deviceEnvelopeSchema, { ...sent, grant: undefined })).toEqual(["invalid_type grant"]);
});

const exchange = { exchangeGroupId: id(40) };
const inToman = { currency: "TMN" };
const dollarRate = { from: "USD", to: "IRR", value: "600000" };

// Each row holds a name, the documents and the expected refusals in the order in which they are
// reported. The toman rows rely on ten rials to a toman: 327 becomes 3270 and fits the sale, while
// 328 becomes 3280 and does not. In the row of two payments, 3000 + 271 = 3271, so the second
// payment is refused and not the first. The dollar row passes with 9000 because amounts without a
// fixed rate are not added up.
test.each<[string, Document[], string[]]>([
  ["its own id", [sale({ id: id(0) })], ["ENVELOPE_DUPLICATE_ID documents.0.id"]],
  ["yesterday's sale", [sale({ issueDate: "2024-04-30" })], ["ENVELOPE_BUSINESS_DATE documents.0"]],
  [
    "another moment",
    [sale({ occurredAt: "2024-05-01T08:00:00.001Z" })],
    ["ENVELOPE_OCCURRED_AT documents.0.occurredAt"],
  ],
  [
    "installments",
    [sale({ settlementTerms: "INSTALLMENT" })],
    ["ENVELOPE_INSTALLMENT_UNSUPPORTED documents.0.settlementTerms"],
  ],
  ["no cashier", [sale({ cashierId: null })], ["ENVELOPE_TILL_CONTEXT documents.0"]],
  ["no printed number", [sale({ deviceNumber: null })], ["ENVELOPE_DEVICE_NUMBER documents.0.deviceNumber"]],
  [
    "a printed number twice",
    [sale(), sale({ id: id(5) })],
    ["ENVELOPE_DEVICE_NUMBER documents.1.deviceNumber"],
  ],
  [
    "two tills and two branches",
    [sale(), returned({ tillId: 9, branchId: 2 })],
    ["ENVELOPE_TILL_CONTEXT documents", "ENVELOPE_BRANCH documents"],
  ],
  ["an exchange", [sale(exchange), returned(exchange), payment(exchange)], []],
  ["half an exchange", [payment(), sale(exchange)], ["ENVELOPE_EXCHANGE_GROUP documents.1.exchangeGroupId"]],
  [
    "an exchange between two people",
    [sale(exchange), returned({ ...exchange, partyId: "party-2" })],
    ["ENVELOPE_EXCHANGE_GROUP documents.0.exchangeGroupId"],
  ],
  [
    "too much for a sale",
    [sale(), payment(paying("3271"))],
    ["ENVELOPE_ALLOCATION documents.1.allocations.0"],
  ],
  [
    "too much in two payments",
    [sale(), payment(paying("3000")), payment({ id: id(6), ...paying("271") })],
    ["ENVELOPE_ALLOCATION documents.2.allocations.0"],
  ],
  ["toman for rials", [sale(), payment({ ...inToman, ...paying("327") })], []],
  [
    "too many toman for rials",
    [sale(), payment({ ...inToman, ...paying("328") })],
    ["ENVELOPE_ALLOCATION documents.1.allocations.0"],
  ],
  [
    "dollars with a rate, and not summed",
    [sale(), payment({ currency: "USD", ...paying("9000", { exchangeRate: dollarRate }) })],
    [],
  ],
  [
    "dollars without a rate",
    [sale(), payment({ currency: "USD", ...paying("1") })],
    ["ENVELOPE_ALLOCATION documents.1.allocations.0.exchangeRate"],
  ],
  [
    "money for a return",
    [returned({ id: id(1) }), payment(paying("1"))],
    ["ENVELOPE_ALLOCATION documents.1.allocations.0"],
  ],
])("%s", (_, documents, expected) => {
  // The complete list is compared, so a row also fails if its documents break a second rule.
  expect(refusals(deviceEnvelopeSchema, envelope(...documents))).toEqual(expected);
});

test("more toman than any amount can hold is too much, not a failure", () => {
  const total = "9".repeat(20);
  const lines = [
    {
      id: id(31),
      lineNo: 1,
      method: "CASH" as const,
      moneyAccountId: "till",
      amount: total,
      shiftId: id(30),
    },
  ];
  // The total, the cash line and the allocation carry the same 20 nines, so the payment agrees
  // with itself. Multiplied by ten for rials, the amount has 21 digits. The bigint holds it, and
  // the comparison with 3270 gives an ordinary refusal and no exception.
  const huge = payment({ ...inToman, total, lines, ...paying(total) });
  expect(refusals(deviceEnvelopeSchema, envelope(sale(), huge))).toEqual([
    "ENVELOPE_ALLOCATION documents.1.allocations.0",
  ]);
});

test("an envelope is refused with a reason and nothing else", () => {
  // `more` is an unknown field. It has to survive parsing, because a device must be able to read
  // results with fields that it does not know.
  const result = { envelopeId: id(0), status: "ADMITTED", refusal: null, documents: [], more: true };
  const refusal = { code: "MALFORMED", message: "" };
  expect(deviceEnvelopeResultSchema.parse(result)).toEqual(result);
  expect(refusals(deviceEnvelopeResultSchema, { ...result, status: "REFUSED", refusal })).toEqual([]);
  // The two halves of the rule: a reason without the status `REFUSED`, and that status without a
  // reason. Both are reported on `refusal`.
  for (const wrong of [{ refusal }, { status: "REFUSED" }]) {
    expect(refusals(deviceEnvelopeResultSchema, { ...result, ...wrong })).toEqual([
      "ENVELOPE_RESULT refusal",
    ]);
  }
});
