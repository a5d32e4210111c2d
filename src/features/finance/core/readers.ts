/*
 * Builds the readers that check finance replies and give them their types. Small readers for one
 * cheque, voucher, expense or transfer are combined into readers for whole replies, so a record
 * has the same shape in a list and on its own. The constants are evaluated from top to bottom when
 * the module loads, so a reader must stand above those that use it. Only the fields named in a
 * reader have a check of their own, while the type parameter describes the rest.
 */
import {
  amount,
  label,
  list,
  listOrEmpty,
  nullable,
  orNone,
  type Read,
  record,
  recordOrEmpty,
  rows,
} from "@/core/http/shape";
import type {
  ExpenseDocument,
  PurchaseInvoice,
  TreasuryTransfer,
  TreasuryVoucher,
} from "@/domain/accounting/document-records";
import type { AccountLedgerPage, GlLedgerPage, PartyStatementPage } from "@/domain/accounting/ledger-records";
import type { ChartNode, ChequeRecord, MoneyAccount, MoneyValue } from "@/domain/accounting/records";
import type { FinancePage } from "./paging";

/**
 * Checks that an amount can be used in calculations, but returns it unchanged. The service may send it as text, and
 * converting a large amount to a number could lose digits.
 */
export const money: Read<MoneyValue> = (value) => {
  // Called only for its check. The number it returns is dropped on purpose.
  amount(value);
  return value as MoneyValue;
};

export type ChequePage = FinancePage<ChequeRecord> & { totalAmount: MoneyValue };

const readOneCheque = record<ChequeRecord>({
  party: recordOrEmpty<ChequeRecord["party"]>({ displayName: label }),
  events: listOrEmpty(record()),
});
export const readChequePage = record<ChequePage>({ items: list(readOneCheque), total: amount });
/**
 * `duplicate` is typed as unknown because it has no reader, so whoever uses it must compare it
 * with true.
 */
export const readCheque = record<{ cheque: ChequeRecord; duplicate?: unknown }>({ cheque: readOneCheque });

export const readAccountLedger = record<AccountLedgerPage>({
  account: recordOrEmpty<MoneyAccount>(),
  items: rows(),
  total: amount,
});
export const readStatement = record<PartyStatementPage>({ lines: rows(), total: amount });
/**
 * Unlike the other pages, this one has its rows under `rows` and the count under
 * `pagination.total`, so `readPage` does not fit it.
 */
export const readLedgerPage = record<GlLedgerPage>({
  rows: rows(),
  totals: record<GlLedgerPage["totals"]>(),
  meta: orNone(record()),
  pagination: record<GlLedgerPage["pagination"]>({ total: amount }),
});

/**
 * A voucher may have no party. `nullable` admits that case, and `NonNullable` gives the inner
 * reader the type without it.
 */
export const readOneVoucher = record<TreasuryVoucher>({
  directionLabel: label,
  party: nullable(record<NonNullable<TreasuryVoucher["party"]>>({ displayName: label })),
  lines: listOrEmpty(record()),
  allocations: listOrEmpty(record()),
});
export const readVoucher = record<{ voucher: TreasuryVoucher }>({ voucher: readOneVoucher });
export const readOneExpense = record<ExpenseDocument>({
  kindLabel: label,
  paidFromAccount: nullable(record<NonNullable<ExpenseDocument["paidFromAccount"]>>({ name: label })),
  lines: listOrEmpty(record()),
});
export const readExpense = record<{ document: ExpenseDocument }>({ document: readOneExpense });
export const readPurchase = record<{ invoice: PurchaseInvoice }>({
  invoice: record<PurchaseInvoice>({
    lines: rows(),
    supplier: recordOrEmpty<PurchaseInvoice["supplier"]>({ displayName: label }),
  }),
});
/**
 * Serves both ends of a transfer, so a change here affects the source and the destination alike.
 */
const readSide = recordOrEmpty<TreasuryTransfer["fromAccount"]>({ name: label, typeLabel: label });
export const readOneTransfer = record<TreasuryTransfer>({ fromAccount: readSide, toAccount: readSide });
export const readTransfer = record<{ transfer: TreasuryTransfer }>({ transfer: readOneTransfer });

/** Reads an account of the chart of accounts, with all accounts below it. */
export const readNode: Read<ChartNode> = (value) =>
  record<ChartNode>({ name: label, children: listOrEmpty(readNode) })(value);
