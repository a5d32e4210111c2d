import { toFiniteNumber } from "./finite-number";
import { formatOrderNumber } from "./order-number";

export const OPEN_BALANCE_KINDS = ["DEPOSIT_ORDER", "CREDIT_INVOICE", "INSTALLMENT"] as const;
export type OpenBalanceKind = (typeof OPEN_BALANCE_KINDS)[number];

/** A balance counts as settled when no more than this remains, in major currency units. */
export const OPEN_BALANCE_TOLERANCE = 0.5;

export const OPEN_BALANCE_LABELS = {
  title: "مانده‌های فروش",
  kinds: { DEPOSIT_ORDER: "بیعانه", CREDIT_INVOICE: "نسیه", INSTALLMENT: "اقساط" },
  documents: {
    DEPOSIT_ORDER: "سفارش بیعانه‌ای",
    CREDIT_INVOICE: "فاکتور نسیه",
    INSTALLMENT: "قرارداد اقساطی",
  },
  complete: "تکمیل و تحویل",
  collect: "دریافت مانده",
  collectInstallment: "دریافت قسط",
  addDeposit: "دریافت بیعانه",
  readyForPickup: "تسویه شده، آمادهٔ تحویل",
  overdue: "سررسید گذشته",
  dueDate: "موعد",
  remaining: "مانده",
  paid: "پرداخت‌شده",
  total: "مبلغ کل",
  restOnCredit: "باقی نسیه بماند",
  completeAtTill: "این سفارش را صندوق ثبت کرده؛ ماندهٔ آن را در همان صندوق دریافت کنید.",
  completeWithInvoiceForm: "این سفارش ردیف کالا ندارد؛ با «صدور فاکتور» تکمیلش کنید.",
  empty: "مانده‌ای برای دریافت نیست.",
} as const;

type Id = number | string;

export interface OpenBalanceRow {
  key: string;
  kind: OpenBalanceKind;
  id: Id;
  number?: string | number | null;
  party?: { customerId?: number | null; name?: string | null } | null;
  branchId?: number | null;
  /** Null means the business currency. */
  currency?: string | null;
  total: number;
  paid: number;
  remaining: number;
  date?: unknown;
  dueDate: string | null;
  isOverdue: boolean;
  depositOrder?: {
    completeAt: "ANYWHERE" | "TILL" | "INVOICE_FORM";
    salesOrderId: Id;
    lines: { variantId: number | null; description: string; quantity: number | string }[];
  } | null;
  creditInvoice?: { invoiceId: Id } | null;
  installment?: {
    planId: Id | null;
    nextSeq: number | null;
    nextAmount: number;
    nextLateFee: number;
    overdueCount: number;
  } | null;
}

export const openBalanceKeys = {
  all: ["open-balances"] as const,
  list: <F>(filters: F) => ["open-balances", "list", filters] as const,
};

/** Query key roots of data that must be refetched after a sale, a payment or another change to an order. */
export const queryRoots = {
  customerDeposits: ["customer-deposits"],
  salesDocuments: ["sales-documents"],
  installments: ["installments"],
} as const;

export function isOpenBalanceKind(value: unknown): value is OpenBalanceKind {
  return OPEN_BALANCE_KINDS.some((kind) => kind === value);
}

const isOwed = ({ remaining }: OpenBalanceRow) => remaining > OPEN_BALANCE_TOLERANCE;

export function isReadyForPickup(row: OpenBalanceRow): boolean {
  return row.kind === "DEPOSIT_ORDER" && !isOwed(row);
}

/** Returns the actions that the balance itself allows. The screen also checks the user's permissions. */
export function openBalanceActions(row: OpenBalanceRow) {
  const complete = row.kind === "DEPOSIT_ORDER" && row.depositOrder?.completeAt === "ANYWHERE";
  return {
    complete,
    cancel: complete,
    addDeposit: complete && row.party?.customerId != null && row.branchId != null && isOwed(row),
    collect: row.kind === "CREDIT_INVOICE" && isOwed(row),
    openPlan: row.kind === "INSTALLMENT",
  };
}

export function completeElsewhereNote(row: OpenBalanceRow): string | null {
  const completeAt = row.kind === "DEPOSIT_ORDER" ? row.depositOrder?.completeAt : undefined;
  if (completeAt === "TILL") return OPEN_BALANCE_LABELS.completeAtTill;
  return completeAt === "INVOICE_FORM" ? OPEN_BALANCE_LABELS.completeWithInvoiceForm : null;
}

export function openBalanceDocumentLabel({ kind, number }: OpenBalanceRow): string {
  const order = number == null ? "" : formatOrderNumber(String(number), "fa");
  // Leaves out an undefined label, because a newer version of the service may send a kind that has no label here.
  return [OPEN_BALANCE_LABELS.documents[kind], order].filter(Boolean).join(" ");
}

export function installmentPlanIdOf(row: OpenBalanceRow): Id {
  return row.installment?.planId ?? row.id;
}

/** The part of an entered amount that can be booked against a balance. */
export function collectableAmount(entered: number, remaining: number): number {
  return Math.max(0, Math.min(entered, Math.ceil(remaining)));
}

/** Returns the amount that was collected but not booked, because the balance had shrunk in the meantime. */
export function unrecordedAmount(sent: number, recorded: unknown): number {
  const gap = sent - toFiniteNumber(recorded, Number.NaN);
  return gap > OPEN_BALANCE_TOLERANCE ? gap : 0;
}

export function apiDay(value: unknown): string | null {
  if (value instanceof Date) return value.toJSON()?.slice(0, 10) ?? null;
  return typeof value === "string" ? (/^[0-9]{4}-[0-9]{2}-[0-9]{2}/.exec(value)?.[0] ?? null) : null;
}

export function withApiDays<R extends { date?: unknown; dueDate?: unknown }>(
  row: R,
): R & { dueDate: string | null } {
  return { ...row, date: apiDay(row.date) ?? row.date, dueDate: apiDay(row.dueDate) };
}
