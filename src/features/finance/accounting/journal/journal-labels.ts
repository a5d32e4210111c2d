/*
 * Translates the codes of journal entries into labels, tones, request parameters and links, and
 * adds up their lines. The functions are pure and are shared by the list, the filters and the
 * entry screen, so an entry is named alike in each. Codes are looked up as own keys of the tables,
 * and an unknown one leads to a fallback instead of an error. The source label is found by trying
 * ever more general codes, the link by matching the source's type and reference.
 */
import {
  JOURNAL_ENTRY_STATUS_LABELS,
  JOURNAL_ENTRY_TYPE_LABELS,
  JOURNAL_ORIGIN_LABELS,
} from "@/domain/accounting/codes";
import type { JournalEntry, JournalEntrySummary, JournalLine } from "@/domain/accounting/ledger-records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { difference, sumOf } from "@/domain/money/reckon";
import type { JournalFilters } from "./api";

type SourceQuery = Pick<JournalFilters, "sourceType" | "type" | "origin">;

/** The options of the journal's source filter, each with its parameters for the request. */
export const JOURNAL_SOURCES = {
  sales: { label: "فروش", query: { sourceType: "SaleOrder" } },
  purchase: { label: "خرید", query: { sourceType: "PurchaseInvoice" } },
  treasury: { label: "دریافت و پرداخت", query: { sourceType: "TreasuryVoucher" } },
  expense: { label: "هزینه و درآمد", query: { sourceType: "ExpenseDocument" } },
  transfer: { label: "انتقال وجه", query: { sourceType: "AccountTransfer" } },
  cheque: { label: "چک", query: { sourceType: "ChequeEvent" } },
  opening: { label: JOURNAL_ENTRY_TYPE_LABELS.OPENING, query: { type: "OPENING" } },
  manual: { label: JOURNAL_ORIGIN_LABELS.MANUAL, query: { origin: "MANUAL" } },
  yearEnd: { label: JOURNAL_ORIGIN_LABELS.YEAR_END, query: { origin: "YEAR_END" } },
} satisfies Record<string, { label: string; query: SourceQuery }>;

export type JournalSourceKey = keyof typeof JOURNAL_SOURCES;
/**
 * `Object.keys` is typed as plain strings, hence the cast. It follows the order in which the keys
 * are written above, so that is also the order of the options in the filter.
 */
export const JOURNAL_SOURCE_KEYS = Object.keys(JOURNAL_SOURCES) as readonly JournalSourceKey[];

export type JournalStatus = keyof typeof JOURNAL_ENTRY_STATUS_LABELS;
/**
 * The list is spelled out to fix the order of the options; `as const` keeps the literal types that
 * the label lookup needs.
 */
export const JOURNAL_STATUS_OPTIONS = (["DRAFT", "POSTED", "REVERSED"] as const).map((value) => ({
  value,
  label: JOURNAL_ENTRY_STATUS_LABELS[value],
}));

/** Labels by `sourceType`, the type of the document that produced the entry. */
const SOURCE_TYPE_LABELS: Readonly<Record<string, string>> = {
  SaleOrder: "فروش",
  Order: "فروش",
  Sale: "فروش",
  Invoice: "فروش",
  SaleReturn: "مرجوعی فروش",
  SaleOrderPaymentTransaction: "بازپرداخت فروش",
  InventoryMovement: "بهای کالای فروش",
  POSSession: "صندوق فروش",
  PosSessionCashMovement: "صندوق فروش",
  PurchaseInvoice: "خرید",
  TreasuryVoucher: "دریافت و پرداخت",
  ExpenseDocument: "هزینه",
  Expense: "هزینه",
  AccountTransfer: "انتقال وجه",
  Settlement: "تسویه",
  ChequeEvent: "چک",
  Document: "انبار",
  OpeningBalance: "افتتاحیه",
  OpenItemWriteOff: "سوخت طلب/بدهی",
  PartyAdjustment: "تعدیل حساب شخص",
  PrepaymentApplication: "پیش‌پرداخت",
};

/**
 * The own-key test matters because a code such as "constructor" would otherwise find an inherited
 * member of the object. Undefined lets callers chain the next fallback.
 */
const labelIn = (labels: Readonly<Record<string, string>>, code: string) =>
  Object.hasOwn(labels, code) ? labels[code] : undefined;

export function isJournalSourceKey(value: unknown): value is JournalSourceKey {
  return typeof value === "string" && Object.hasOwn(JOURNAL_SOURCES, value);
}

/**
 * The default empty source is not a key either, so it also gives an empty object and leaves the
 * request unfiltered by source.
 */
export function journalSourceQuery(value: unknown): SourceQuery {
  return isJournalSourceKey(value) ? JOURNAL_SOURCES[value].query : {};
}

export function isJournalStatus(value: unknown): value is JournalStatus {
  return typeof value === "string" && Object.hasOwn(JOURNAL_ENTRY_STATUS_LABELS, value);
}

export type JournalStatusTone = "waiting" | "warning" | "positive";

/**
 * Any status other than "DRAFT" and "REVERSED" counts as positive, including one that has no label
 * here.
 */
export function journalStatusTone(status: string): JournalStatusTone {
  if (status === "DRAFT") return "waiting";
  return status === "REVERSED" ? "warning" : "positive";
}

/**
 * The server's own text wins unless it is blank. A `displayStatus` of two spaces with status
 * "POSTED" gives the label for "POSTED"; a code without a label is shown as it is.
 */
export function journalStatusLabel(status: string, displayStatus?: string | null): string {
  return displayStatus?.trim() || labelIn(JOURNAL_ENTRY_STATUS_LABELS, status) || status;
}

/**
 * The final number wins over the draft number: 12 and 5 give the label with 12. The tests are
 * against null, so 0 counts as a number. With neither, only the general word for an entry remains.
 */
export function journalNumberLabel({ number, draftNumber }: Partial<JournalEntrySummary>): string {
  if (number != null) return `سند ${toPersianNumber(number)}`;
  return draftNumber != null ? `پیش‌نویس ${toPersianNumber(draftNumber)}` : "سند";
}

type Origin = Pick<JournalEntrySummary, "sourceType" | "tags" | "type" | "origin">;

/** Returns a short label for what produced the entry. */
export function journalSourceLabel({ sourceType, tags = [], type, origin }: Origin): string {
  // Goes from the most specific code to the most general. The type "GENERAL" is skipped because it
  // says nothing about the source, which lets the origin have its turn: no source type, "GENERAL"
  // and "MANUAL" give the label for a manual origin. `??` is right here, as the lookups return
  // undefined on a miss.
  return (
    sourceTypeLabel(sourceType, tags) ??
    (type === "GENERAL" ? undefined : labelIn(JOURNAL_ENTRY_TYPE_LABELS, type)) ??
    labelIn(JOURNAL_ORIGIN_LABELS, origin) ??
    "سند"
  );
}

/**
 * Tags narrow down types that cover two directions, so they are checked before the table. A
 * "TreasuryVoucher" tagged "payment" is labelled as a payment; without either tag it gets the
 * table's combined label. If both tags are present, "receipt" wins.
 */
function sourceTypeLabel(sourceType: string | null | undefined, tags: readonly string[]): string | undefined {
  if (!sourceType) return undefined;
  if (sourceType === "TreasuryVoucher" && tags.includes("receipt")) return "دریافت";
  if (sourceType === "TreasuryVoucher" && tags.includes("payment")) return "پرداخت";
  if (["ExpenseDocument", "Expense"].includes(sourceType) && tags.includes("income")) return "درآمد";
  return labelIn(SOURCE_TYPE_LABELS, sourceType);
}

export interface JournalSourceLink {
  kind: "voucher" | "expense" | "transfer" | "purchase" | "cheque";
  id: string;
}

/**
 * Returns a link to the document that produced the entry, or null if that has no finance screen (sales, stock documents
 * …) or its id is missing or unclear.
 */
export function journalSourceLink(
  entry: Pick<JournalEntry, "source" | "sourceType"> & { lines?: Pick<JournalLine, "trackingRef">[] },
): JournalSourceLink | null {
  const { source } = entry;
  // The type on the source record takes precedence over the one on the entry.
  const sourceType = source?.type ?? entry.sourceType;
  if (!sourceType) return null;
  // Without a reference both are undefined. The checks that use them then fail, while purchases
  // and cheques, which don't need a reference, can still match.
  const { kind, targetId } = source?.ref ?? {};
  if (kind === "treasury_voucher" && targetId) return { kind: "voucher", id: targetId };
  if (kind === "expense" && targetId) return { kind: "expense", id: targetId };
  // Transfers and purchases are opened by the id of the source itself, unlike the two kinds above,
  // which use the reference's `targetId`.
  if (sourceType === "AccountTransfer" && kind === "transfer" && source?.id) {
    return { kind: "transfer", id: source.id };
  }
  if (sourceType === "PurchaseInvoice" && source?.id) return { kind: "purchase", id: source.id };
  if (sourceType !== "ChequeEvent") return null;
  // The cheque's id is taken from the lines. Trimming and the set merge repeats, and blanks are
  // dropped: " c1", "c1" and null leave just "c1", which gives a link, whereas "c1" and "c2" give
  // none.
  const cheques = new Set(entry.lines?.map((line) => line.trackingRef?.trim()).filter(Boolean));
  const [id] = cheques;
  // An entry about several cheques has no link, because there is no single cheque to open.
  return id && cheques.size === 1 ? { kind: "cheque", id } : null;
}

export function journalLineTotals(lines: readonly Pick<JournalLine, "debit" | "credit">[]) {
  // A line has either a debit or a credit; the other amount may be missing.
  const debit = sumOf(lines.map((line) => line.debit ?? 0));
  const credit = sumOf(lines.map((line) => line.credit ?? 0));
  // Balanced means a gap of exactly 0, with no tolerance: debits of 500 and 300 against a credit
  // of 800 pass, against 799 they don't. An empty list has no amounts on either side.
  const gap = difference(debit, credit);
  return { debit, credit, difference: gap, balanced: gap === 0 };
}
