/** Money as the service sends it: a number, or its decimal text. */
export type MoneyValue = number | string;

export type MoneyAccountType =
  | "BANK"
  | "CASHBOX"
  | "PETTY_CASH"
  | "TERMINAL_CLEARING"
  | "GATEWAY_CLEARING"
  | "CARRIER_CLEARING"
  | "BNPL_CLEARING";

export interface MoneyAccount {
  id: string;
  name: string;
  type: MoneyAccountType;
  typeLabel?: string | null;
  balance?: MoneyValue | null;
  bankName?: string | null;
  accountNumber?: string | null;
  /** The currency of the books. */
  currencyCode?: string | null;
  /** The account may go below zero. */
  allowNegative?: boolean;
  /** Clearing accounts: what has not reached the bank yet. */
  unsettledAmount?: MoneyValue | null;
  isActive?: boolean;
  /** The tills whose drawer this cash box is. */
  posIds?: string[];
}

export type ChequeDirection = "RECEIVED" | "ISSUED";
export type ChequeKind = "NORMAL" | "GUARANTEE";
export type ReceivedChequeStatus =
  "IN_HAND" | "DEPOSITED" | "CLEARED" | "BOUNCED" | "ENDORSED" | "RETURNED" | "CANCELLED";
/** RETURNED is a guarantee cheque that came back. */
export type IssuedChequeStatus = "ISSUED" | "PAID" | "BOUNCED" | "CANCELLED" | "RETURNED";
export type ChequeStatus = ReceivedChequeStatus | IssuedChequeStatus;
/** Which money accounts a move may post to. */
export type ChequeMoveAccount = "BANK" | "BANK_OR_CASHBOX" | "NONE";

/** A move that the service allows for a cheque now. */
export interface ChequeAction {
  toStatus: ChequeStatus;
  /** The formal name. */
  action: string;
  account: ChequeMoveAccount;
  accountRequired: boolean;
  reasonRequired: boolean;
  destructive: boolean;
  help: string;
  defaultAccountId?: string | null;
}

export interface ChequeEvent {
  id: string;
  title: string;
  eventDate?: string | null;
  account?: { name: string } | null;
  counterparty?: { displayName: string } | null;
  reason?: string | null;
  /** Why the step has no entry in the books. */
  postingError?: string | null;
  /** A later step undid this one. */
  reverted?: boolean;
  /** This step undoes an earlier one. */
  isRevert?: boolean;
}

export interface ChequeRecord {
  id: string;
  number: string;
  sayadId?: string | null;
  bankName?: string | null;
  bankBranch?: string | null;
  accountNumber?: string | null;
  ownerName?: string | null;
  party: { id?: string; displayName: string };
  /** To whom a received cheque was passed on. */
  payee?: { id?: string; displayName: string } | null;
  amount: MoneyValue;
  issueDate?: string | null;
  dueDate: string;
  /** Counted from today: 0 on the due day, negative after it. */
  daysToDue: number;
  direction: ChequeDirection;
  kind: ChequeKind;
  status: ChequeStatus;
  statusLabel: string;
  holdingAccount?: { name: string } | null;
  /** The receipt or payment that brought the cheque. */
  origin?: { voucherId: string; voucherNumber?: number | string | null; model?: string | null } | null;
  notes?: string | null;
  events?: ChequeEvent[];
  /** Only in the reply for one cheque, in the order in which they are offered. */
  actions?: ChequeAction[];
  dueDateExtension?: { allowed: boolean; label: string; help: string } | null;
  revert?: { allowed: boolean; step: string } | null;
}

export type ApprovalStatus = "PENDING" | "APPROVED" | "REJECTED";

/** An operation that waits for a manager, or that one has decided on. */
export interface ApprovalRequest {
  id: string;
  status: ApprovalStatus;
  statusLabel: string;
  kindLabel: string;
  operation: string;
  summary: string;
  amount: MoneyValue;
  financialAccountIds: string[];
  maker: { id: number; name: string } | null;
  createdAt: string;
  decidedBy: { name: string } | null;
  decidedAt: string | null;
  decisionReason: string | null;
  documentId: string | null;
  /** The ids of what an approval created. */
  result: {
    voucherId?: string;
    documentId?: string;
    transferId?: string;
    journalEntryId?: string;
  } | null;
}

export interface FiscalYear {
  id?: string;
  name: string;
  status: string;
  startDate: string;
  endDate: string;
  isCurrent?: boolean;
  hasEnded?: boolean;
}

export type AccountLevel = "GROUP" | "GENERAL" | "SUBSIDIARY";

export interface ChartNode {
  id: string;
  code: string;
  name: string;
  level: AccountLevel;
  nature: string;
  isPostable: boolean;
  isActive: boolean;
  detailPolicy?: string | null;
  detail2Policy?: string | null;
  /** Above zero on the debit side. */
  balance?: { balance: MoneyValue } | null;
  children?: ChartNode[];
}

/** A row of a profit-and-loss statement or of a balance sheet. */
export interface FinancialStatementRow {
  /** `section`, `subtotal`, `total` and `group` order the statement; every other kind is an account. */
  kind: string;
  section: string;
  key: string;
  title: string;
  amount: MoneyValue;
  depth: number;
  accountId?: string | null;
}
