import type {
  ExpenseDocument,
  PurchaseInvoice,
  TreasuryTransfer,
  TreasuryVoucher,
} from "@/domain/accounting/document-records";
import type { ApprovalRequest, ChequeRecord, MoneyAccount } from "@/domain/accounting/records";
import type { IsoDay } from "@/domain/dates/jalali";

/** The sub-ledgers of an entry line: the money account, party and cheque that it concerns, if any. */
interface LineTags {
  moneyAccountId?: string;
  partyId?: string;
  chequeId?: string;
}

export interface EntryLine extends LineTags {
  accountId: string;
  debit: number;
  credit: number;
  description?: string;
}

export interface Entry {
  id: string;
  number: number;
  type: "GENERAL" | "OPENING";
  origin: string;
  sourceType: string | null;
  sourceId: string | null;
  tags: string[];
  status: "POSTED" | "REVERSED";
  effectiveDate: IsoDay;
  createdAt: string;
  description: string;
  lines: EntryLine[];
  reversesId: string | null;
  reversedById: string | null;
  reversalReason: string | null;
}

/** An amount that a party owes the shop (`RECEIVABLE`) or the shop owes a party (`PAYABLE`), with its due date. */
export interface OpenItem {
  id: string;
  partyId: string;
  side: "RECEIVABLE" | "PAYABLE";
  documentId: string;
  documentNo: string;
  documentDate: IsoDay;
  dueDate: IsoDay;
  amount: number;
  remaining: number;
}

export interface MoneyAccountRecord extends Omit<MoneyAccount, "balance" | "unsettledAmount"> {
  /** The id of the account in the chart of accounts to which this money account's entries are posted. */
  glAccountId: string;
}

/** An operation that needs a manager's approval. `carryOut` runs when it is approved. */
export interface HeldOperation {
  request: ApprovalRequest;
  carryOut: () => ApprovalRequest["result"];
}

/** Everything in the shop's books. Balances are never stored, but calculated from the entries. */
export interface Books {
  accounts: MoneyAccountRecord[];
  entries: Entry[];
  openItems: OpenItem[];
  vouchers: TreasuryVoucher[];
  expenses: ExpenseDocument[];
  transfers: TreasuryTransfer[];
  purchases: PurchaseInvoice[];
  cheques: ChequeRecord[];
  held: HeldOperation[];
  /** For each draft, by its document id, the function that posts its journal entry. */
  drafts: Map<string, () => void>;
}

export const emptyBooks = (): Books => ({
  accounts: [],
  entries: [],
  openItems: [],
  vouchers: [],
  expenses: [],
  transfers: [],
  purchases: [],
  cheques: [],
  held: [],
  drafts: new Map(),
});

type NewEntry = Pick<Entry, "effectiveDate" | "description" | "lines"> & Partial<Entry>;

/** Posts an entry. Throws if its debits and credits differ, which would be a bug in this service. */
export function post(books: Books, entry: NewEntry): Entry {
  const lines = entry.lines.filter(({ debit, credit }) => debit !== 0 || credit !== 0);
  const difference = lines.reduce((sum, { debit, credit }) => sum + debit - credit, 0);
  if (Math.abs(difference) > 0.001)
    throw new Error(`"${entry.description}" is out of balance by ${difference}`);
  const number = books.entries.length + 1;
  const posted: Entry = {
    id: `entry-${number}`,
    number,
    type: "GENERAL",
    origin: "MANUAL",
    sourceType: null,
    sourceId: null,
    tags: [],
    status: "POSTED",
    createdAt: new Date().toISOString(),
    reversesId: null,
    reversedById: null,
    reversalReason: null,
    ...entry,
    lines,
  };
  books.entries.push(posted);
  return posted;
}

export const debit = (accountId: string, amount: number, tags: LineTags = {}): EntryLine => ({
  accountId,
  debit: amount,
  credit: 0,
  ...tags,
});

export const credit = (accountId: string, amount: number, tags: LineTags = {}): EntryLine => ({
  accountId,
  debit: 0,
  credit: amount,
  ...tags,
});

/** Reverses an entry by posting its mirror image, with debits and credits swapped. Both stay in the books. */
export function reverse(books: Books, entry: Entry, reason: string, effectiveDate: IsoDay): Entry {
  const mirror = post(books, {
    ...entry,
    id: `entry-${books.entries.length + 1}`,
    number: books.entries.length + 1,
    createdAt: new Date().toISOString(),
    effectiveDate,
    description: `برگشت ${entry.description}`,
    lines: entry.lines.map((line) => ({ ...line, debit: line.credit, credit: line.debit })),
    reversesId: entry.id,
  });
  Object.assign(entry, { status: "REVERSED", reversedById: mirror.id, reversalReason: reason });
  return mirror;
}

export type Movement = EntryLine & { entry: Entry };

/** The lines that match, oldest first. */
export function movements(books: Books, matches: (line: EntryLine, entry: Entry) => boolean): Movement[] {
  return books.entries
    .flatMap((entry) =>
      entry.lines.filter((line) => matches(line, entry)).map((line) => ({ ...line, entry })),
    )
    .sort(
      (a, b) => a.entry.effectiveDate.localeCompare(b.entry.effectiveDate) || a.entry.number - b.entry.number,
    );
}

/** All debits minus all credits. */
export const balanceOf = (lines: readonly EntryLine[]) =>
  lines.reduce((sum, line) => sum + line.debit - line.credit, 0);

export const moneyBalance = (books: Books, moneyAccountId: string) =>
  balanceOf(movements(books, (line) => line.moneyAccountId === moneyAccountId));

/** Positive if the party owes the shop, negative if the shop owes the party. */
export const partyBalance = (books: Books, partyId: string) =>
  balanceOf(movements(books, (line) => line.partyId === partyId));

export function addOpenItem(books: Books, item: Omit<OpenItem, "id" | "remaining">): OpenItem {
  const added = { ...item, id: `item-${books.openItems.length + 1}`, remaining: item.amount };
  books.openItems.push(added);
  return added;
}

/**
 * Settles a party's open items up to `amount`, earliest due date first. Returns the settled items, each with the amount
 * settled. Any excess settles nothing; a voucher keeps it as an advance payment.
 */
export function settle(books: Books, partyId: string, side: OpenItem["side"], amount: number) {
  let left = amount;
  const open = books.openItems
    .filter((item) => item.partyId === partyId && item.side === side && item.remaining > 0)
    .sort((a, b) => a.dueDate.localeCompare(b.dueDate));
  return open.flatMap((item) => {
    const settled = Math.min(item.remaining, left);
    if (settled === 0) return [];
    left -= settled;
    item.remaining -= settled;
    return [{ item, amount: settled }];
  });
}

/** The amount still owed for a document, such as a purchase. */
export const remainingOf = (books: Books, documentId: string) =>
  books.openItems.find((item) => item.documentId === documentId)?.remaining ?? 0;
