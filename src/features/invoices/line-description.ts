import type { InvoiceItem } from "@/domain/invoices/records";

type Line = Pick<InvoiceItem, "quantity" | "unitLabel" | "unitPrice" | "discountPercent" | "discountAmount">;

/** "۳ عدد × ۱۲۰ تومان · ۱۰٪−" */
export function lineDescription(line: Line, formatPrice: (amount: number) => string): string {
  const quantity = line.quantity.toLocaleString("fa-IR", { maximumFractionDigits: 3 });
  const amount = `${quantity}${line.unitLabel ? ` ${line.unitLabel}` : ""} × ${formatPrice(line.unitPrice)}`;
  const discount = line.discountPercent
    ? `${line.discountPercent.toLocaleString("fa-IR")}٪`
    : line.discountAmount && formatPrice(line.discountAmount);
  return discount ? `${amount} · ${discount}−` : amount;
}
