import { z } from "zod";
import { salesInvoiceSchema } from "@/domain/documents/sales-invoice";
import { documentHash } from "@/domain/hosted-service/documents/document-hash";
import { priceSale, saleLine } from "../test/documents";
import { type Figure, timeOf } from "./figure";

/** A sale with a discount on every third line, another on the whole sale, and a rounded total. */
const invoiceOf = (size: number) => {
  const lines = Array.from({ length: size }, (_, index) =>
    saleLine(index + 1, {
      listUnitPrice: String(10_000 + index * 370),
      discounts: index % 3 === 0 ? [{ percent: "5" }] : [],
    }),
  );
  const pricing = {
    discounts: [{ kind: "MANUAL" as const, percent: "3" }],
    payableRounding: { step: "1000" },
  };
  return z.decode(salesInvoiceSchema, priceSale({ pricing, lines }));
};

/** Hashing an invoice also checks it and prices it again. 1000 lines should take less than 100 ms. */
export async function salesInvoice(): Promise<Figure[]> {
  return [100, 300, 1000].map((size) => {
    const invoice = invoiceOf(size);
    const value = timeOf(() => documentHash(invoice));
    return { name: `invoice of ${size} lines, hashed`, value, unit: "ms" };
  });
}
