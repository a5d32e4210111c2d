/*
 * Converts vouchers, expenses and transfers into one row shape, so that a single list can show,
 * search and add them up. Each converter picks a title from the best text available and moves the
 * rest to the subtitle and meta line, so that no text appears twice. `matchesDocumentSearch` then
 * searches the finished row, not the record.
 */
import type {
  ExpenseDocument,
  TreasuryTransfer,
  TreasuryVoucher,
} from "@/domain/accounting/document-records";
import { type DocumentStatus, voucherNumberLabel } from "@/domain/accounting/document-status";
import { parseMoney } from "@/domain/accounting/money-values";
import type { MoneyValue } from "@/domain/accounting/records";
import { formatJalaliShort, toPersianNumber } from "@/domain/dates/finance-labels";
import { matches } from "@/domain/text/search";
import type { DocumentType } from "./document-types";
import { expensePaymentCaption } from "./expense-payment";
import { joined } from "./joined";
import { awaitsInvoice, voucherCounterLabel, voucherMethodsLabel } from "./voucher-texts";

/** A document as a row in a list. */
export interface DocumentRow {
  /** Unique among the documents of all types. */
  key: string;
  type: DocumentType;
  id: string;
  title: string;
  subtitle: string;
  meta: string;
  amount: MoneyValue;
  /**
   * Expenses and income share the type `EXPENSE`, so this field is what tells them apart when the
   * rows are added up.
   */
  flow: "in" | "out" | "neutral";
  status: DocumentStatus;
  caption?: string;
  /** If set, a search looks only here, not in the texts that the row shows. */
  searchText?: string;
}

/**
 * Null, undefined and "" pass through unchanged, so callers can use the result in `||` and `&&`
 * chains.
 */
const inPersian = (description?: string | null) => description && toPersianNumber(description);

export function voucherRow(voucher: TreasuryVoucher): DocumentRow {
  const { id, direction, party, status, total } = voucher;
  const description = inPersian(voucher.description);
  // The party's name comes first, then the label of the counter role. If both are empty, the title
  // falls back to the description and then to the direction.
  const counterpart = party?.displayName || voucherCounterLabel(voucher);
  // Receipts and payments share the key prefix `voucher:`, as both are vouchers. The caption is
  // added only to posted vouchers; for others the spread of `false` adds no property at all.
  return {
    key: `voucher:${id}`,
    type: direction,
    id,
    title: counterpart || description || voucher.directionLabel,
    subtitle: joined(voucherNumberLabel(voucher), voucherMethodsLabel(voucher)),
    // Without a counterpart, the description is already the title.
    meta: joined(formatJalaliShort(voucher.effectiveDate), counterpart && description),
    amount: total,
    flow: direction === "RECEIPT" ? "in" : "out",
    status,
    ...(status === "POSTED" && awaitsInvoice(voucher) && { caption: "تخصیص‌نیافته" }),
  };
}

export function expenseRow(expense: ExpenseDocument): DocumentRow {
  const { id, kind, kindLabel, accountsSummary, isCredit, paidFromAccount } = expense;
  const description = inPersian(expense.description);
  const isIncome = kind === "INCOME";
  const number = `شمارهٔ ${toPersianNumber(expense.number)}`;
  // With a description as the title, the summary of accounts moves to the subtitle. Without one,
  // the summary is the title and the subtitle leaves it out. Only income names its kind beside the
  // number, to stand out among the expenses.
  return {
    key: `expense:${id}`,
    type: "EXPENSE",
    id,
    title: description || accountsSummary || kindLabel,
    subtitle: joined(
      isIncome ? `${kindLabel} ${number}` : number,
      description && accountsSummary,
      isCredit ? "نسیه" : paidFromAccount?.name,
    ),
    meta: joined(formatJalaliShort(expense.effectiveDate), expense.party?.displayName),
    amount: expense.total,
    flow: isIncome ? "in" : "out",
    status: expense.status,
    caption: expensePaymentCaption(expense),
  };
}

export function transferRow(transfer: TreasuryTransfer): DocumentRow {
  const { id, number, fromAccount, toAccount, feeAmount, reference, description } = transfer;
  // `searchText` holds the names, number, reference and description but not the words that the row
  // adds itself. A search for "کارمزد" therefore does not find every transfer with a fee.
  return {
    key: `transfer:${id}`,
    type: "TRANSFER",
    id,
    title: `${fromAccount.name} ← ${toAccount.name}`,
    subtitle: joined(`شمارهٔ ${toPersianNumber(number)}`, parseMoney(feeAmount) > 0 && "با کارمزد"),
    meta: joined(formatJalaliShort(transfer.effectiveDate), inPersian(description)),
    amount: transfer.amount,
    flow: "neutral",
    status: transfer.status,
    searchText: [number, fromAccount.name, toAccount.name, reference, description]
      .filter((text) => text !== null && text !== undefined && text !== "")
      .join(" "),
  };
}

/**
 * Rows without `searchText` are searched by the texts they show, which leaves out the caption.
 */
export const matchesDocumentSearch = ({ searchText, title, subtitle, meta }: DocumentRow, query: string) =>
  searchText ? matches(query, searchText) : matches(query, title, subtitle, meta);
