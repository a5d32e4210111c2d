import type { FormMagicTarget } from "./targets";

/** A name or term read from the voice note or photos, and the shop's records that match it. */
export interface FormMagicMatch<Value> {
  /** One record matches, several may be meant, or none matches. */
  status: "EXACT" | "CANDIDATES" | "NONE";
  value?: Value | null;
  label?: string | null;
  /** The words as they were read. */
  raw: string;
  candidates?: FormMagicCandidate<Value>[] | null;
}

export interface FormMagicCandidate<Value> {
  value: Value;
  label: string;
  hint?: string | null;
}

export interface FormMagicPerson {
  partyId: string | null;
  customerId: number | null;
  name: string;
  mobile: string | null;
}

type Match<Value> = FormMagicMatch<Value> | null;
export type PersonMatch = FormMagicMatch<FormMagicPerson>;
/** A match whose value is the id of an account. */
export type IdMatch = FormMagicMatch<string>;

export interface ExpenseFields {
  kind?: string | null;
  amount?: number | null;
  taxAmount?: number | null;
  description?: string | null;
  account?: Match<string>;
  paidFrom?: Match<string>;
  party?: Match<FormMagicPerson>;
  effectiveDate?: string | null;
}

export interface MagicVariant {
  variantId: number;
  name: string;
  unitLabel?: string | null;
}

export interface PurchaseMagicLine {
  kind?: string | null;
  name: string;
  quantity: number;
  unitLabel?: string | null;
  unitPrice: number | null;
  discount: number | null;
  variantId: number | null;
  candidates?: MagicVariant[] | null;
}

export interface PurchaseFields {
  supplier?: Match<FormMagicPerson>;
  lines: PurchaseMagicLine[];
  discount?: number | null;
  shipping?: number | null;
  supplierInvoiceNo?: string | null;
  description?: string | null;
  effectiveDate?: string | null;
  dueDate?: string | null;
}

export type MagicMethod = "CASH" | "BANK_TRANSFER" | "CARD_TERMINAL" | "CHEQUE" | "OTHER";

export interface VoucherMagicLine {
  method?: MagicMethod | null;
  amount?: number | null;
  account?: Match<string>;
  cheque?: {
    number?: string | null;
    dueDate?: string | null;
    bankName?: string | null;
    sayadId?: string | null;
  } | null;
  reference?: string | null;
}

export interface VoucherFields {
  direction?: "RECEIPT" | "PAYMENT" | null;
  party?: Match<FormMagicPerson>;
  /** The form has only one line, which is filled from the first of these. */
  lines: VoucherMagicLine[];
  effectiveDate?: string | null;
  description?: string | null;
}

export interface SalesVariant extends MagicVariant {
  price?: number | null;
}

export interface SalesMagicLine {
  kind?: string | null;
  variantId: number | null;
  name: string;
  unitLabel?: string | null;
  quantity: number;
  unitPrice: number | null;
  catalogUnitPrice?: number | null;
  discount?: number | null;
  note?: string | null;
  candidates?: SalesVariant[] | null;
}

export interface SalesFields {
  customer?: Match<FormMagicPerson>;
  lines: SalesMagicLine[];
  terms?: "CASH" | "CREDIT" | null;
  discount?: number | null;
  payments?: unknown[] | null;
  note?: string | null;
}

export interface FormMagicFields {
  "treasury-voucher": VoucherFields;
  "sales-checkout": SalesFields;
  "sales-order": SalesFields;
  "purchase-invoice": PurchaseFields;
  expense: ExpenseFields;
}

/** A warning for the user. */
export type FormMagicCheck = { code: string; message: string };

export interface FormMagicResult<Target extends FormMagicTarget = FormMagicTarget> {
  fields: FormMagicFields[Target];
  /**
   * The currency of all amounts except the `price` of `SalesVariant`, which is in the form's currency; and the text of
   * the voice note if there was one.
   */
  source: { currencyCode: string; transcript?: string | null };
  checks: FormMagicCheck[];
}

export function exactValue<Value>(match: FormMagicMatch<Value> | null | undefined): Value | null {
  return match?.status === "EXACT" ? (match.value ?? null) : null;
}

export function needsReview(match: FormMagicMatch<unknown> | null | undefined): boolean {
  return Boolean(match) && match?.status !== "EXACT";
}
