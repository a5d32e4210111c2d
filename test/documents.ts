/*
 * Builds sales documents with fixed ids and a fixed date, and lists what a schema refuses in a
 * document. `priceSale` sends an invoice through the app's own pricing, by default with a single
 * `saleLine`. `mixedSale` holds fields in the shape that `priceSale` takes as overrides.
 */
import { z } from "zod";
import {
  priceSalesInvoice,
  type UnpricedInvoice,
  type UnpricedLine,
} from "@/domain/documents/sales-invoice-pricing";

export const documentId = (last: number) => `0190a0b0-0000-7000-8000-${String(last).padStart(12, "0")}`;
export const documentDay = "2024-05-01";

/** Returns the errors that the schema finds in the document, each as its code and path. */
export function refusals(schema: z.ZodType, document: unknown): string[] {
  // The cast lets tests pass documents that break the schema's input type.
  const { error } = z.safeDecode(schema, document as never);
  return (error?.issues ?? []).map((issue) => {
    // A custom issue is named by the code in its `params`, if there is one, as "custom" alone
    // would not tell two rules apart.
    const code = issue.code === "custom" ? issue.params?.code : undefined;
    return `${code ?? issue.code} ${issue.path.join(".")}`;
  });
}

/** Three units at a thousand each, with 9 % tax. */
export const saleLine = (lineNo: number, more: Partial<UnpricedLine> = {}): UnpricedLine => ({
  id: documentId(100 + lineNo),
  lineNo,
  variantId: lineNo,
  description: "چای کیسه‌ای",
  quantity: "3",
  listUnitPrice: "1000",
  taxRate: "9",
  ...more,
});

/**
 * `more` replaces whole fields: passing `lines` drops the default line, and `pricing` is not
 * merged.
 */
export const priceSale = (more: Partial<UnpricedInvoice> = {}) =>
  priceSalesInvoice({
    id: documentId(1),
    kind: "SALE",
    branchId: 1,
    channel: "POS",
    partyId: "party-1",
    issueDate: documentDay,
    currency: "IRR",
    taxPricing: "EXCLUSIVE",
    pricing: {},
    lines: [saleLine(1)],
    ...more,
  });

/** A sale with every kind of discount, an addition, a deduction, rounding and a price in dollars. */
export const mixedSale = {
  priceRates: [{ from: "USD", to: "IRR", value: "600000.5" }],
  pricing: {
    discounts: [
      { kind: "CAMPAIGN", ref: "spring", lines: [{ line: 1, amount: "70" }], invoice: "200" },
      { kind: "MANUAL", percent: "3.333" },
      { kind: "POINTS", amount: "25" },
    ],
    adjustments: [
      { ref: "post", name: "هزینهٔ ارسال", direction: "ADDITION", amount: "4500" },
      { ref: "off", name: "کسر", direction: "DEDUCTION", percent: "1.5" },
    ],
    payableRounding: { step: "1000" },
  },
  lines: [
    saleLine(1, { baseDiscountPercent: "12.5", discounts: [{ percent: "5" }] }),
    saleLine(2, {
      quantity: "0.125",
      listUnitPrice: "1200001",
      priceCurrency: "USD",
      priceListUnitPrice: "2",
    }),
    saleLine(3, { quantity: "2.5", unitPrice: "900", taxRate: "0" }),
  ],
} satisfies Partial<UnpricedInvoice>;
