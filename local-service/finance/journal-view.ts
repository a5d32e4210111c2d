/*
 * Turns stored journal entries into the shapes that the client shows, without changing the books.
 * `showEntry` extends the result of `showSummary` with the lines, whose account names come from
 * the chart and whose detail names come from the money accounts and partners. `explain` puts the
 * same lines into a sentence.
 */
import { JOURNAL_ORIGIN_LABELS } from "@/domain/accounting/codes";
import type { JournalEntry, JournalEntrySummary } from "@/domain/accounting/ledger-records";
import { isoToJalali, jalaliMonthLabel } from "@/domain/dates/jalali";
import type { Books, Entry, EntryLine } from "./books";
import { ledgerAccount } from "./chart";
import type { Partner } from "./partners";

export function showSummary(entry: Entry): JournalEntrySummary {
  const { id, number, effectiveDate, description, status, sourceType, tags, type, origin } = entry;
  // Debits alone give the size of the entry, because credits add up to the same in a balanced one:
  // debits of 300 and 200 against a credit of 500 give 500.
  const totalDebit = entry.lines.reduce((sum, { debit }) => sum + debit, 0);
  return {
    id,
    number,
    draftNumber: null,
    effectiveDate,
    description,
    status,
    sourceType,
    tags,
    type,
    origin,
    totalDebit,
  };
}

export function showEntry(books: Books, partners: readonly Partner[], entry: Entry): JournalEntry {
  return {
    ...showSummary(entry),
    legalNumber: null,
    periodName: jalaliMonthLabel(isoToJalali(entry.effectiveDate)),
    referenceNo: null,
    reversalReason: entry.reversalReason,
    reversesId: entry.reversesId,
    reversedById: entry.reversedById,
    source: sourceOf(entry),
    lines: entry.lines.map((line, index) => {
      // The line's id comes from its position, so the first line of an entry ends in "-1".
      // Reordering stored lines would change these ids.
      const { id: accountId, code: accountCode, name: accountName } = ledgerAccount(line.accountId);
      const { debit, credit, description, chequeId } = line;
      return {
        id: `${entry.id}-${index + 1}`,
        accountId,
        accountCode,
        accountName,
        debit,
        credit,
        description: description ?? null,
        detailName: detailOf(books, partners, line),
        detail2Name: null,
        trackingRef: chequeId ?? null,
      };
    }),
  };
}

/** The name of the money account or party that the line belongs to, or null. */
export function detailOf(books: Books, partners: readonly Partner[], line: EntryLine): string | null {
  // If a line carries both a money account and a party, the money account's name wins.
  const account = books.accounts.find((one) => one.id === line.moneyAccountId);
  const partner = partners.find((one) => one.id === line.partyId);
  return account?.name ?? partner?.displayName ?? null;
}

/**
 * Source types that are not listed here are shown with the kind "other".
 */
const REF_KINDS: Partial<Record<string, string>> = {
  TreasuryVoucher: "treasury_voucher",
  ExpenseDocument: "expense",
  AccountTransfer: "transfer",
};

function sourceOf({ sourceType: type, sourceId: id, origin, description }: Entry): JournalEntry["source"] {
  // Without a source type there is nothing to link to, so the whole source is null.
  if (!type) return null;
  const labels: Record<string, string | undefined> = JOURNAL_ORIGIN_LABELS;
  const ref = { kind: REF_KINDS[type] ?? "other", targetId: id, label: description, number: null };
  return { type, id, originLabel: labels[origin] ?? null, ref };
}

/** Explains the entry in one sentence to someone who knows no accounting. */
export function explain({ description, lines }: Entry): string {
  // The set keeps an account that appears on several lines of one side from being named twice.
  const names = (side: "debit" | "credit") => [
    ...new Set(
      lines.filter((line) => line[side] > 0).map((line) => `«${ledgerAccount(line.accountId).name}»`),
    ),
  ];
  const total = lines.reduce((sum, { debit }) => sum + debit, 0).toLocaleString("fa-IR");
  return `${description}: مبلغ ${total} به حساب ${names("debit").join(" و ")} رفته و از حساب ${names("credit").join(" و ")} آمده است.`;
}
