/*
 * Types the replies for account ledgers, party statements, journal entries and trial balances,
 * plus the filters of the last; nothing here is checked at run time. Amounts are `MoneyValue`, a
 * number or decimal text, so they need parsing before arithmetic: `+` on two texts joins them.
 * `JournalEntry` extends `JournalEntrySummary`, and a trial balance row extends the type of its
 * totals, so code written for the shorter shape also accepts the fuller one.
 */
import type { AccountLevel, ChartNode, MoneyAccount, MoneyValue } from "./records";

/** A line of a money account's ledger. */
export interface AccountLedgerLine {
  id: string;
  effectiveDate: string | null;
  debit: MoneyValue;
  credit: MoneyValue;
  /** The account's balance after this line. */
  runningBalance: MoneyValue;
  description?: string | null;
  entryNumber?: number | null;
  referenceNo?: string | null;
  entryStatus: string;
}

/** `items` are sorted oldest first; `total` and `offset` count the lines of the requested period. */
export interface AccountLedgerPage {
  account: MoneyAccount;
  openingBalance: MoneyValue;
  closingBalance: MoneyValue;
  total: number;
  offset: number;
  items: AccountLedgerLine[];
}

/**
 * Not interchangeable with `AccountLedgerLine`: the id is `lineId` here and the balance is
 * `balance`, not `runningBalance`. `effectiveDate` can be null, so sorting or formatting by it
 * needs a fallback.
 */
export interface PartyStatementLine {
  lineId: string;
  effectiveDate: string | null;
  debit: MoneyValue;
  credit: MoneyValue;
  balance: MoneyValue;
  description?: string | null;
  entryNumber?: number | null;
  roleTitle?: string | null;
  entryStatus: string;
}

export interface PartyStatementPage {
  openingBalance: MoneyValue;
  closingBalance: MoneyValue;
  closingSide?: string | null;
  total: number;
  lines: PartyStatementLine[];
}

/**
 * Both `number` and `draftNumber` can be null, and the type does not promise that one of them is
 * set, so `id` is the field to use as a key.
 */
export interface JournalEntrySummary {
  id: string;
  number: number | null;
  draftNumber: number | null;
  effectiveDate: string;
  description: string | null;
  status: string;
  /** The service's own wording of the status. */
  displayStatus?: string | null;
  sourceType?: string | null;
  tags?: string[];
  type: string;
  origin: string;
  totalDebit: MoneyValue;
}

export interface JournalLine {
  id: string;
  accountId: string;
  accountCode: string;
  accountName: string;
  debit: MoneyValue;
  credit: MoneyValue;
  description?: string | null;
  detailName?: string | null;
  detail2Name?: string | null;
  /** On a line about a cheque, the cheque's id. */
  trackingRef?: string | null;
}

export interface JournalSource {
  type?: string | null;
  id?: string | null;
  originLabel?: string | null;
  ref?: {
    kind: string;
    targetId?: string | null;
    label?: string | null;
    number?: number | string | null;
  } | null;
}

export interface JournalEntry extends JournalEntrySummary {
  legalNumber: number | null;
  periodName?: string | null;
  referenceNo?: string | null;
  reversalReason?: string | null;
  reversesId?: string | null;
  reversedById?: string | null;
  /** The document that produced the entry. */
  source?: JournalSource | null;
  lines: JournalLine[];
}

/**
 * Picks its fields from `ChartNode`, so a change of type there carries over, but `balance` and
 * `children` are absent. The parents come as names without ids, which is enough for a path but not
 * for links.
 */
export interface ChartAccountReply {
  account: Pick<ChartNode, "id" | "code" | "name" | "level" | "nature" | "isActive">;
  parents: { name: string }[];
}

export interface GlLedgerRow {
  key: string;
  /** `opening` brings the balance forward; only `line` is a movement. */
  kind: "opening" | "line";
  entryId?: string | null;
  entryNumber?: number | null;
  jalaliDate?: string | null;
  description?: string | null;
  detailName?: string | null;
  debit: MoneyValue;
  credit: MoneyValue;
  balance: MoneyValue;
}

/**
 * An `opening` row is in `rows` but is no movement, so `rows.length` cannot be compared directly
 * with `pagination.total`.
 */
export interface GlLedgerPage {
  account?: { name: string; code: string } | null;
  rows: GlLedgerRow[];
  totals: { openingBalance: MoneyValue; debit: MoneyValue; credit: MoneyValue; closingBalance: MoneyValue };
  meta?: { fromJalali?: string; toJalali?: string };
  /** `total` counts the movements of the whole period. */
  pagination: { total: number };
}

/**
 * Debit and credit stay in separate columns here, unlike the signed `balance` of a `ChartNode`.
 */
export interface TrialBalanceAmounts {
  periodDebit: MoneyValue;
  periodCredit: MoneyValue;
  closingDebit: MoneyValue;
  closingCredit: MoneyValue;
}

export interface TrialBalanceRow extends TrialBalanceAmounts {
  key: string;
  accountId: string;
  code: string;
  name: string;
  detailName?: string | null;
}

export interface TrialBalanceReport {
  rows: TrialBalanceRow[];
  totals: TrialBalanceAmounts;
  balanced: boolean;
  meta?: { fromJalali?: string; toJalali?: string; fiscalYearName?: string };
}

export interface TrialBalanceFilters {
  from?: string;
  to?: string;
  level?: AccountLevel;
}
