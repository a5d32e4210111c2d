/*
 * Chooses the title and subtitle of a ledger line so that the entry number appears in just one of
 * them.
 */
import { entryStatusNote } from "@/domain/accounting/document-status";
import type { AccountLedgerLine } from "@/domain/accounting/ledger-records";
import { toPersianNumber } from "@/domain/dates/finance-labels";

export function ledgerLineTexts({
  description,
  entryNumber,
  referenceNo,
  entryStatus,
}: Pick<AccountLedgerLine, "description" | "entryNumber" | "referenceNo" | "entryStatus">) {
  const text = description?.trim();
  const entry = entryNumber == null ? "" : `سند ${toPersianNumber(entryNumber)}`;
  // The entry number is a detail only beside a description; without one, it is already the title.
  // Empty parts are dropped below.
  const details = [
    text ? entry : "",
    referenceNo ? `مرجع ${referenceNo}` : "",
    entryStatusNote(entryStatus, "قطعی‌نشده"),
  ];
  return {
    title: toPersianNumber(text || entry || "سند حسابداری"),
    subtitle: details.filter(Boolean).join(" · "),
  };
}
