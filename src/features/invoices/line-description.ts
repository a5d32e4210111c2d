/*
 * Sums up an invoice item in one line: quantity, unit, price and, if there is one, the discount.
 */
import type { InvoiceItem } from "@/domain/invoices/records";
import { faNumber } from "@/domain/text/fa-number";

type Line = Pick<InvoiceItem, "quantity" | "unitLabel" | "unitPrice" | "discountPercent" | "discountAmount">;

/** "۳ عدد × ۱۲۰ تومان · ۱۰٪−" */
export function lineDescription(line: Line, formatPrice: (amount: number) => string): string {
  const quantity = faNumber(line.quantity);
  const amount = `${quantity}${line.unitLabel ? ` ${line.unitLabel}` : ""} × ${formatPrice(line.unitPrice)}`;
  // The percentage wins if both are set: 10 and 5000 show only ۱۰٪. Zero or null in both leaves
  // the discount out.
  const discount = line.discountPercent
    ? `${faNumber(line.discountPercent)}٪`
    : line.discountAmount && formatPrice(line.discountAmount);
  return discount ? `${amount} · ${discount}−` : amount;
}
