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
  /** The currency of the shop's accounting, which may differ from the business currency. */
  currencyCode?: string | null;
  /** The account may go below zero. */
  allowNegative?: boolean;
  /** Only for clearing accounts: the amount that has not reached the bank yet. */
  unsettledAmount?: MoneyValue | null;
  isActive?: boolean;
  /** The tills that use this cash box as their drawer. */
  posIds?: string[];
}

export type ChequeDirection = "RECEIVED" | "ISSUED";
export type ChequeKind = "NORMAL" | "GUARANTEE";
export type ReceivedChequeStatus =
  "IN_HAND" | "DEPOSITED" | "CLEARED" | "BOUNCED" | "ENDORSED" | "RETURNED" | "CANCELLED";
/** RETURNED: only for a guarantee cheque that the shop got back. */
export type IssuedChequeStatus = "ISSUED" | "PAID" | "BOUNCED" | "CANCELLED" | "RETURNED";
export type ChequeStatus = ReceivedChequeStatus | IssuedChequeStatus;
/** Which money accounts a move may post to. */
export type ChequeMoveAccount = "BANK" | "BANK_OR_CASHBOX" | "NONE";

/** A move that the service allows for a cheque now. */
export interface ChequeAction {
  toStatus: ChequeStatus;
  /** The formal name of the move. */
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
  /** Why the step has no journal entry. */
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
  /** The receipt or payment with which the cheque was recorded. */
  origin?: { voucherId: string; voucherNumber?: number | string | null; model?: string | null } | null;
  notes?: string | null;
  events?: ChequeEvent[];
  /** Only in the response for a single cheque, not in lists. The service decides the order of the actions. */
  actions?: ChequeAction[];
  dueDateExtension?: { allowed: boolean; label: string; help: string } | null;
  revert?: { allowed: boolean; step: string } | null;
}

export type ApprovalStatus = "PENDING" | "APPROVED" | "REJECTED";

/** An operation that a manager has to approve, or has already approved or rejected. */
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
  /** The ids of the records that the approval created. */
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
  /** Positive for a debit balance, negative for a credit balance. */
  balance?: { balance: MoneyValue } | null;
  children?: ChartNode[];
}

/** A row of a profit-and-loss statement or of a balance sheet. */
export interface FinancialStatementRow {
  /** `section`, `subtotal`, `total`, `group`: a heading or sum. Others: an account, or the year's profit or loss. */
  kind: string;
  section: string;
  key: string;
  title: string;
  amount: MoneyValue;
  depth: number;
  accountId?: string | null;
}
