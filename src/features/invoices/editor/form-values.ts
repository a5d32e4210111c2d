import { buyerDisplayName, buyerMobile } from "@/domain/invoices/buyer";
import {
  EMPTY_BUYER,
  type InvoiceBuyerDraft,
  type InvoiceDraftLine,
  toDraftLines,
  toItemInput,
} from "@/domain/invoices/draft-lines";
import type { InvoiceInput, InvoicePaymentType, InvoiceRecord } from "@/domain/invoices/records";
import type { InvoiceDiscountInput } from "@/domain/invoices/totals";
import { faNumber } from "@/domain/text/fa-number";

/** The values of the invoice form, except for the kind and the due date. */
export interface InvoiceFormValues {
  buyer: InvoiceBuyerDraft;
  lines: InvoiceDraftLine[];
  /** Null in a new invoice until a payment type is chosen: until then, the shop's default applies. */
  chosenPaymentType: InvoicePaymentType | null;
  discount: InvoiceDiscountInput;
}

export const NO_DISCOUNT: InvoiceDiscountInput = { type: null, value: 0 };

export function formValuesOf(invoice?: InvoiceRecord): InvoiceFormValues {
  if (!invoice) return { buyer: EMPTY_BUYER, lines: [], chosenPaymentType: null, discount: NO_DISCOUNT };
  const { customer, paymentType, discountType, discountValue } = invoice;
  return {
    buyer: {
      customerId: customer?.id ?? null,
      name: buyerDisplayName(invoice) ?? "",
      mobile: buyerMobile(invoice) ?? "",
    },
    lines: toDraftLines(invoice),
    chosenPaymentType: paymentType,
    discount: discountType ? { type: discountType, value: discountValue ?? 0 } : NO_DISCOUNT,
  };
}

/** "۱۰٪" or an amount; undefined without a discount. */
export function discountLabel(
  { type, value }: InvoiceDiscountInput,
  formatPrice: (amount: number) => string,
): string | undefined {
  if (!type || value === 0) return undefined;
  return type === "PERCENT" ? `${faNumber(Math.min(value, 100))}٪` : formatPrice(value);
}

/** Sets the shop's default tax rate in lines that were added before its settings had loaded. */
export const withUsualTax = (lines: readonly InvoiceDraftLine[], usualRate: number | null) =>
  lines.map((line) => ({ ...line, taxRatePercent: line.taxRatePercent ?? usualRate }));

type InvoiceTerms = { paymentType: InvoicePaymentType; dueDate: string | null; usualTaxRate: number | null };

export function invoiceInputOf(
  { buyer, lines, discount }: InvoiceFormValues,
  { paymentType, dueDate, usualTaxRate }: InvoiceTerms,
): InvoiceInput {
  const { customerId, name, mobile } = buyer;
  return {
    items: withUsualTax(lines, usualTaxRate).map(toItemInput),
    customerId,
    buyer: name || mobile ? { name, mobile } : null,
    paymentType,
    dueDate: paymentType === "CREDIT" ? dueDate : null,
    discountType: discount.type,
    discountValue: discount.value,
  };
}

/** Returns what the form of this invoice would send if nothing was changed. */
export const unchangedInputOf = (invoice: InvoiceRecord): InvoiceInput => ({
  kind: invoice.kind,
  ...invoiceInputOf(formValuesOf(invoice), {
    paymentType: invoice.paymentType,
    dueDate: invoice.dueDate ?? null,
    usualTaxRate: null,
  }),
});

/** Whether a discount is new or changed. Users who may not give discounts can only keep or remove existing ones. */
export function givesNewDiscount(values: InvoiceFormValues, initial: InvoiceFormValues): boolean {
  const { type, value } = values.discount;
  const isSameDiscount = type === initial.discount.type && value === initial.discount.value;
  return (
    (value > 0 && !isSameDiscount) ||
    values.lines.some((line) => {
      const before = initial.lines.find(({ key }) => key === line.key);
      const isNew = (amount: number | null, former: number | null = null) =>
        Boolean(amount) && amount !== former;
      return (
        isNew(line.discountPercent, before?.discountPercent) ||
        isNew(line.discountAmount, before?.discountAmount)
      );
    })
  );
}
