import type { DocumentStatus } from "./document-status";
import type { MoneyAccountType, MoneyValue } from "./records";

export type VoucherDirection = "RECEIPT" | "PAYMENT";
export type ExpenseKind = "EXPENSE" | "INCOME";

type PartyName = { id: string; displayName: string };
type EntryLink = { id: string; number: number | null };

/** What every document of the treasury carries, whatever it records. */
interface FinanceDocument {
  id: string;
  number: number | string;
  status: DocumentStatus;
  effectiveDate: string;
  description: string | null;
  journalEntry?: EntryLink | null;
  /** Why the document has no entry in the books. */
  event?: { error?: string | null } | null;
}

export interface VoucherLine {
  id: string;
  method: string;
  methodLabel: string;
  amount: MoneyValue;
  financialAccount?: { name: string } | null;
  cheque?: { number: string; bankName?: string | null; dueDate: string } | null;
  /** Paid with a cheque that a customer had given. */
  endorsed?: boolean;
  reference?: string | null;
  note?: string | null;
}

export interface VoucherAllocation {
  id: string;
  documentNo?: string | null;
  /** PAYABLE is a debt to the party, every other side a claim on it. */
  side: string;
  allocatedAt: string;
  amount: MoneyValue;
}

/** A receipt or a payment. */
export interface TreasuryVoucher extends FinanceDocument {
  model: string;
  direction: VoucherDirection;
  directionLabel: string;
  createdAt: string;
  total: MoneyValue;
  allocated: MoneyValue;
  unallocated: MoneyValue;
  settlementDiscount?: MoneyValue | null;
  party: PartyName | null;
  /** In place of a party: an account, or the part that it plays. */
  counterAccount?: { code: string; name: string; detail?: { name: string } | null } | null;
  counterRole?: string | null;
  methodsSummary?: string | null;
  lines: VoucherLine[];
  allocations?: VoucherAllocation[];
  reversedAt?: string | null;
  reversalReason?: string | null;
}

export interface ExpenseLine {
  id: string;
  account: { code: string; name: string };
  detail?: { name: string } | null;
  description?: string | null;
  amount: MoneyValue;
}

/** An expense, or an income that is no sale. */
export interface ExpenseDocument extends FinanceDocument {
  kind: ExpenseKind;
  kindLabel: string;
  createdAt: string;
  accountsSummary: string;
  total: MoneyValue;
  /** Bought on credit, not paid at once. */
  isCredit: boolean;
  paidAmount: MoneyValue;
  remaining: MoneyValue;
  paidFromAccount: { id: string; name: string } | null;
  party: PartyName | null;
  discountAmount?: MoneyValue | null;
  taxRate?: MoneyValue | null;
  taxAmount?: MoneyValue | null;
  taxIncluded?: boolean;
  lines?: ExpenseLine[];
  reversedAt?: string | null;
  reversalReason?: string | null;
}

type TransferSide = { id?: string; name: string; type: MoneyAccountType; typeLabel: string };

/** Money moved between two accounts of the shop. */
export interface TreasuryTransfer extends FinanceDocument {
  fromAccount: TransferSide;
  toAccount: TransferSide;
  amount: MoneyValue;
  feeAmount: MoneyValue;
  /** What left the source account, the fee included. */
  totalOut: MoneyValue;
  reference?: string | null;
  origin?: string | null;
  /** The till's shift that the cash belongs to. */
  shift?: { financialAccountId: string } | null;
}

export interface PurchaseLine {
  id: string;
  productName?: string | null;
  account?: { name: string } | null;
  description?: string | null;
  quantity: MoneyValue;
  unitCost: MoneyValue;
  lineTotal: MoneyValue;
}

export interface PurchaseInvoice {
  id: string;
  label: string;
  status: string;
  statusLabel: string;
  supplier: { id?: string; displayName: string };
  effectiveDate: string;
  dueDate?: string | null;
  supplierInvoiceNo?: string | null;
  description?: string | null;
  lines: PurchaseLine[];
  subtotal: MoneyValue;
  discountTotal: MoneyValue;
  taxTotal: MoneyValue;
  shippingTotal: MoneyValue;
  adjustments?: { id: string; name: string; amount: MoneyValue }[];
  grandTotal: MoneyValue;
  paidAmount: MoneyValue;
  remaining: MoneyValue;
  journalEntry?: EntryLink | null;
  event?: { error?: string | null } | null;
}
