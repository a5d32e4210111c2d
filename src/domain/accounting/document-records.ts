import type { DocumentStatus } from "./document-status";
import type { MoneyAccountType, MoneyValue } from "./records";

export type VoucherDirection = "RECEIPT" | "PAYMENT";
export type ExpenseKind = "EXPENSE" | "INCOME";

type PartyName = { id: string; displayName: string };
type EntryLink = { id: string; number: number | null };

/** Fields shared by receipts, payments, expenses and transfers. */
interface FinanceDocument {
  id: string;
  number: number | string;
  status: DocumentStatus;
  effectiveDate: string;
  description: string | null;
  journalEntry?: EntryLink | null;
  /** `error` says why the document has no journal entry. */
  event?: { error?: string | null } | null;
}

export interface VoucherLine {
  id: string;
  method: string;
  methodLabel: string;
  amount: MoneyValue;
  financialAccount?: { name: string } | null;
  cheque?: { number: string; bankName?: string | null; dueDate: string } | null;
  /** Paid by passing on a cheque that the shop had received. */
  endorsed?: boolean;
  reference?: string | null;
  note?: string | null;
}

export interface VoucherAllocation {
  id: string;
  documentNo?: string | null;
  /** PAYABLE: settles what the shop owed the party. Any other value: settles what the party owed the shop. */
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
  /** The account on the other side, if there is no party. If null, see `counterRole`, such as "OWNER_CAPITAL". */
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

/** An expense, or income from something other than a sale. */
export interface ExpenseDocument extends FinanceDocument {
  kind: ExpenseKind;
  kindLabel: string;
  createdAt: string;
  accountsSummary: string;
  total: MoneyValue;
  /** On credit: no money was paid or received when the document was recorded. */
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
  /** The amount taken from the source account, including the fee. */
  totalOut: MoneyValue;
  reference?: string | null;
  origin?: string | null;
  /** The till shift that the transfer is booked to. `financialAccountId` is the till's cash drawer. */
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
