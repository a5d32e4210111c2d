/*
 * Takes one priced sale through its life as an order: sale to order, order to invoice, and order
 * to hash. The order made at the top is valid, and the table of refusals changes a few of its
 * fields per row. The remaining tests cover conversions that must throw and the derived ids of
 * invoice lines.
 */
import { z } from "zod";
import { uuidV7Id } from "@/domain/documents/wire";
import {
  documentDay as day,
  documentId as id,
  mixedSale,
  priceSale,
  refusals,
} from "../../../../test/documents";
import { type SalesOrderWire, salesOrderSchema } from "./sales-order";
import {
  orderInvoiceLineId,
  priceSalesOrder,
  salesInvoiceFromOrder,
  salesOrderFromInvoice,
  salesOrderHash,
} from "./sales-order-conversion";

const invoice = priceSale(mixedSale);
const order = salesOrderFromInvoice(invoice);
/**
 * The party is given here because the invoice takes it from the options and not from the order.
 */
const toInvoice = { id: id(5), partyId: "party-2", issueDate: "2024-05-03" };

test("a sale made an order and a sale again costs the same", () => {
  expect(refusals(salesOrderSchema, order)).toEqual([]);
  // The conversion accepts both the wire format and the decoded order, whose amounts are bigints.
  for (const sent of [order, z.decode(salesOrderSchema, order)]) {
    const again = salesInvoiceFromOrder(sent, toInvoice);
    expect(again.totals).toEqual(invoice.totals);
    expect(again).toMatchObject({ salesOrderId: order.id, partyId: "party-2", kind: "SALE" });
    expect(again.lines.map((line) => line.totalAmount)).toEqual(
      invoice.lines.map((line) => line.totalAmount),
    );
  }
  // Pricing a priced order again changes nothing. `salesInvoiceFromOrder` depends on this, because
  // it compares the new amounts with the agreed ones.
  expect(priceSalesOrder(order)).toEqual(order);
});

test("an order hashes the same with its defaults left out", () => {
  // The order holds the default in each of these four fields, so `bare` means the same order. The
  // hash is equal because the defaults are filled in before hashing.
  const { kind, invoiceTiming, requestedTerms, buyer, ...bare } = order;
  expect(salesOrderHash(bare)).toBe(salesOrderHash(z.decode(salesOrderSchema, order)));
});

test.each<[string, Partial<SalesOrderWire>, string[]]>([
  ["a quote until its own day", { kind: "QUOTE", validUntil: day }, []],
  [
    "a quote that was over before",
    { kind: "QUOTE", validUntil: "2024-04-30" },
    ["SALES_ORDER_FIELDS validUntil"],
  ],
  ["an order with an end", { validUntil: day }, ["SALES_ORDER_FIELDS validUntil"]],
  ["an order of nobody", { partyId: null }, ["SALES_ORDER_FIELDS partyId"]],
  ["an order of a stranger", { partyId: null, buyer: { name: "مینا" } }, []],
  ["credit, paid at the door", { requestedTerms: "CREDIT", cashOnDelivery: true }, []],
  [
    "installments, paid at the door",
    { requestedTerms: "INSTALLMENT", cashOnDelivery: true },
    ["SALES_SETTLEMENT_TERMS cashOnDelivery"],
  ],
  [
    "terms of installments for cash",
    { installmentTermsId: "t1" },
    ["SALES_SETTLEMENT_TERMS installmentTermsId"],
  ],
  [
    "another price",
    { totals: { ...order.totals, total: "1" } },
    ["SALES_TOTALS_MISMATCH totals.total", "SALES_TOTALS_MISMATCH totals"],
  ],
])("%s", (_, change, expected) => {
  // The changed amounts are not priced again, so the row with the total "1" no longer agrees with
  // its lines and gets an issue on the field and one on `totals`.
  expect(refusals(salesOrderSchema, { ...order, ...change })).toEqual(expected);
});

test("only a priced order becomes a sale, and only a sale an order", () => {
  expect(() => salesInvoiceFromOrder({ ...order, kind: "QUOTE" }, toInvoice)).toThrow(
    "پیش‌فاکتور مستقیم فاکتور نمی‌شود",
  );
  // One id is too few for the lines of this order. The count has to match exactly.
  expect(() => salesInvoiceFromOrder(order, { ...toInvoice, lineIds: [id(7)] })).toThrow(
    "یک شناسهٔ ردیف فاکتور لازم است",
  );
  for (const change of [{ kind: "RETURN" as const }, { exchangeGroupId: id(8) }]) {
    expect(() => salesOrderFromInvoice({ ...invoice, ...change })).toThrow("نه مرجوعی یا تعویض");
  }
});

test("the line ids of an order's invoice carry its time and pass for ids of documents", () => {
  const ids = Array.from({ length: 50 }, (_, index) => orderInvoiceLineId(id(5), index + 1));
  expect(new Set(ids).size).toBe(50);
  // Collects the ids that fail, so a broken test shows them. The prefix is the first 12 hex digits
  // of the invoice's id followed by the version digit 7.
  expect(
    ids.filter((lineId) => !uuidV7Id.safeParse(lineId).success || !lineId.startsWith("0190a0b0-0000-7")),
  ).toEqual([]);
});
