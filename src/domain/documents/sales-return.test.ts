/*
 * Tests how a return is prorated from a sale, how it is verified against that sale, and how its
 * claimed basis is assessed. Sales are priced in wire form and decoded, `returnOf` builds a return
 * from them, and the result is decoded again where bigint values are needed. Expected amounts are
 * therefore texts in some tests and bigints in others.
 */
import { z } from "zod";
import {
  documentDay,
  documentId as id,
  mixedSale,
  priceSale,
  refusals,
  saleLine,
} from "../../../test/documents";
import { assessReturnBasis } from "./return-basis";
import { type SalesInvoice, type SalesInvoiceWire, salesInvoiceSchema } from "./sales-invoice";
import { prorateSalesReturn, type SalesReturnRequestLine } from "./sales-return";
import { verifyInvoiceTotals } from "./verify-sales-invoice";

/**
 * Throws if the schema refuses the invoice, so each use also asserts that the document is valid.
 */
const decode = (invoice: SalesInvoiceWire) => z.decode(salesInvoiceSchema, invoice);

const back = (quantity: string, more: Partial<SalesReturnRequestLine> = {}): SalesReturnRequestLine => ({
  id: id(900),
  originLineId: id(101),
  quantity,
  stockDisposition: "RESTOCK",
  ...more,
});
/**
 * Overwrites the ids with 900, 901 and so on, because `back` gives each line the same id and a
 * document may not repeat one.
 */
const returnOf = (origin: SalesInvoice, ...lines: SalesReturnRequestLine[]) =>
  prorateSalesReturn(origin, {
    id: id(2),
    channel: "POS",
    issueDate: documentDay,
    lines: lines.map((line, index) => ({ ...line, id: id(900 + index) })),
  });

test.each(["EXCLUSIVE", "INCLUSIVE"] as const)("the returns of a %s sale add up to it", (taxPricing) => {
  const origin = decode(priceSale({ ...mixedSale, taxPricing }));
  const half = (originLineId: string, quantity: string, returnedQuantityBefore: string) =>
    back(quantity, { originLineId, returnedQuantityBefore });
  const returns = [
    returnOf(origin, back("1"), back("1"), half(id(102), "0.1", "0")),
    returnOf(origin, half(id(101), "1", "2"), half(id(102), "0.025", "0.1"), half(id(103), "2.5", "0")),
  ].map(decode);

  for (const returned of returns)
    expect(verifyInvoiceTotals(returned, { origin })).toMatchObject({ ok: true });
  for (const total of [
    "grossTotal",
    "discountTotal",
    "netTotal",
    "taxTotal",
    "adjustmentTotal",
    "total",
  ] as const) {
    // The sums must be exact: no unit may be lost or gained by rounding the parts separately.
    expect(returns.reduce((sum, returned) => sum + returned.totals[total], 0n)).toBe(origin.totals[total]);
  }
});

/** A sale of three units for a total of 100. */
const hundred = decode(
  priceSale({ lines: [saleLine(1, { listUnitPrice: "34", taxRate: "0", discounts: [{ amount: "2" }] })] }),
);

// A third of 100 is not whole. The running totals for one, two and three units round to 33, 67 and
// 100, so the units get 33, 34 and 33. A stated basis of "0" is kept, and the second line then
// gets 33 again. Returning more than was sold is not refused here.
test.each<[string, SalesReturnRequestLine[], string[], (string | null)[]]>([
  ["one after the other", [back("1"), back("1"), back("1")], ["33", "34", "33"], ["0", "1", "2"]],
  [
    "an explicit nothing before",
    [back("1"), back("1", { returnedQuantityBefore: "0" })],
    ["33", "33"],
    ["0", "0"],
  ],
  ["more than is left, at the average", [back("2", { returnedQuantityBefore: "2" })], ["66"], ["2"]],
  ["all of it beyond what was sold", [back("1", { returnedQuantityBefore: "4" })], ["33"], ["4"]],
])("%s", (_, lines, nets, bases) => {
  const returned = returnOf(hundred, ...lines);
  expect(returned.lines.map((line) => line.netAmount)).toEqual(nets);
  expect(returned.lines.map((line) => line.returnedQuantityBefore)).toEqual(bases);
});

test("goods come back for less than they were sold at, never for more", () => {
  const origin = decode(
    priceSale({ lines: [saleLine(1, { quantity: "1", taxRate: "10", discounts: [{ percent: "10" }] })] }),
  );
  const at = (returnDiscountPercent: string) => returnOf(origin, back("1", { returnDiscountPercent }));
  // The sale took 10 percent off 1000. At 20 percent the discount is 200, the net 800 and the tax
  // 80.
  const lowered = at("20");
  expect(lowered.lines[0]).toMatchObject({
    lineDiscount: "200",
    discountEx: "200",
    netAmount: "800",
    taxAmount: "80",
  });
  expect(refusals(salesInvoiceSchema, lowered)).toEqual([]);
  expect(verifyInvoiceTotals(decode(lowered), { origin }).ok).toBe(true);
  // The sale's own percent and an empty text both mean that nothing differs, so null is stored.
  for (const same of ["10", ""])
    expect(at(same).lines[0]).toMatchObject({ netAmount: "900", returnDiscountPercent: null });
  expect(() => at("5")).toThrow("بیشتر از مبلغ فروش برنمی‌گردد؛ درصد برگشت از درصد فاکتور کمتر نمی‌شود.");
});

test("a return is held against the invoice that it names", () => {
  const returned = decode(returnOf(hundred, back("1")));
  // Without the original invoice the result is a mismatch, not an exception.
  expect(verifyInvoiceTotals(returned).mismatches).toEqual([
    { path: "origin", expected: "the origin invoice", actual: null },
  ]);
  const [line] = returned.lines;
  // The edit is made on decoded values, because the schema's own checks would refuse such a line.
  const dearer = { ...returned, lines: [{ ...line, unitPrice: 33n, netAmount: 34n }] };
  expect(verifyInvoiceTotals(dearer, { origin: hundred }).mismatches).toEqual([
    { path: "lines[0].unitPrice", expected: "34", actual: "33" },
    { path: "lines[0].netAmount", expected: "33", actual: "34" },
  ]);
  // The line still has its wrong amounts, but a different currency makes comparing them
  // meaningless, so it is the only mismatch.
  const inToman = { ...dearer, currency: "TMN" };
  expect(verifyInvoiceTotals(inToman, { origin: hundred }).mismatches.map(({ path }) => path)).toEqual([
    "currency",
  ]);
});

// Recorded quantities are in thousandths: 3000n is 3 units. Four were sold and two come back, so
// with 3 recorded, 3 + 2 - 4 = 1 is over, even if the claim was only 2. With 6 recorded the excess
// stops at the 2 units of this return.
test.each([
  ["3", 3000n, ["OVER_RETURN"], 1000n],
  ["2", 3000n, ["RETURN_BASIS_DRIFT", "OVER_RETURN"], 1000n],
  ["6", 6000n, ["OVER_RETURN"], 2000n],
  ["1", 1000n, [], 0n],
])("%s claimed and %s recorded as returned before", (claimed, recorded, attention, over) => {
  const origin = decode(priceSale({ lines: [saleLine(1, { quantity: "4" })] }));
  const returned = decode(returnOf(origin, back("2", { returnedQuantityBefore: claimed })));
  const assessed = assessReturnBasis(returned, origin, new Map([[id(101), recorded]]));
  expect(assessed).toMatchObject({ attention, lines: [{ overQuantity: over }] });
});
