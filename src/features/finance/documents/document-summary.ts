import { parseMoney } from "@/domain/accounting/money-values";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { sumOf } from "@/domain/money/reckon";
import type { DocumentRow } from "./document-row";
import type { DocumentType } from "./document-types";
import { joined } from "./joined";

export interface DocumentSummary {
  loaded: number;
  /** The number of rows in the whole list, including those not loaded yet. Same as `loaded` if the total is unknown. */
  count: number;
  /**
   * The sum of the loaded rows' amounts, without reversed documents. The list of expenses also contains income, which
   * is subtracted. Null if an amount cannot be read.
   */
  amount: number | null;
  reversed: number;
}

export const DOCUMENT_SUMMARY_NOUNS: Readonly<Record<DocumentType, string>> = {
  RECEIPT: "دریافت",
  PAYMENT: "پرداخت",
  EXPENSE: "سند هزینه",
  TRANSFER: "انتقال",
};

export function documentSummary(rows: readonly DocumentRow[], total?: number): DocumentSummary {
  const standing = rows.filter(({ status }) => status !== "REVERSED");
  const isIncome = ({ type, flow }: DocumentRow) => type === "EXPENSE" && flow === "in";
  return {
    loaded: rows.length,
    count: Math.max(total ?? 0, rows.length),
    amount: sumOf(standing.map((row) => (isIncome(row) ? -parseMoney(row.amount) : row.amount))),
    reversed: rows.length - standing.length,
  };
}

export function documentSummaryLabel(type: DocumentType, { loaded, count }: DocumentSummary): string {
  const rows = loaded < count ? `${loaded} از ${count}` : `${count}`;
  return `جمع ${toPersianNumber(rows)} ${DOCUMENT_SUMMARY_NOUNS[type]}`;
}

export function documentSummaryCaption({ loaded, count, reversed }: DocumentSummary): string {
  return joined(
    loaded < count && "جمع ردیف‌های بارشده؛ برای بقیه پایین بروید",
    reversed > 0 && `${toPersianNumber(reversed)} سند برگشت‌خورده در جمع نیست`,
  );
}
