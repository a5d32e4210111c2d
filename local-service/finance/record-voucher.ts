/*
 * Turns receipts and payments into vouchers, journal entries and allocations to open items. Each
 * input line becomes a line to show and a journal line on the money side, and one counter line for
 * the total balances them. Once the entry is posted, a partner's voucher is set against that
 * partner's open items. Whatever stays unallocated on a payment is an advance, which
 * `settleWithAdvances` can use for a new open item. Vouchers, cheques and open items are changed
 * in place in the shared books.
 */
import { TREASURY_METHOD_LABELS } from "@/domain/accounting/codes";
import type { TreasuryVoucher, VoucherDirection, VoucherLine } from "@/domain/accounting/document-records";
import type { IsoDay } from "@/domain/dates/jalali";
import { Refusal } from "../reply";
import { type Books, credit, debit, type EntryLine, type OpenItem, post, settle } from "./books";
import { GL, ledgerAccount } from "./chart";
import { isSupplier, type Partner } from "./partners";
import { addCheque, type NewCheque } from "./record-cheque";

export interface VoucherLineInput {
  method: string;
  amount: number;
  financialAccountId?: string;
  reference?: string;
  note?: string;
  /** A new cheque that the shop receives. */
  cheque?: NewCheque;
  /** A new cheque that the shop issues. */
  issuedCheque?: NewCheque;
  /** The id of a received cheque that the shop passes on as payment. */
  endorsedChequeId?: string;
}

export interface VoucherInput {
  direction: VoucherDirection;
  partner?: Partner;
  counterRole?: string;
  counterAccountId?: string;
  lines: VoucherLineInput[];
  /**
   * Leaving this out counts as true; only an explicit false skips the allocation.
   */
  autoAllocate?: boolean;
  description?: string;
  day: IsoDay;
  createdAt?: string;
  status?: TreasuryVoucher["status"];
}

const COUNTER_ROLES: Record<string, string> = {
  OWNER_CAPITAL: GL.OWNER_CAPITAL,
  OWNER_DRAWINGS: GL.OWNER_DRAWINGS,
  OTHER_INCOME_DEFAULT: GL.OTHER_INCOME,
  OTHER_EXPENSE_DEFAULT: GL.OTHER_EXPENSE,
};

/** Records a receipt or payment. A draft gets its journal entry only when it is posted. */
export function recordVoucher(books: Books, input: VoucherInput): TreasuryVoucher {
  const { direction, partner, lines, day, status = "POSTED" } = input;
  // Comes first so that a missing counterparty is refused before any cheque or voucher is
  // recorded.
  const counter = counterOf(input);
  const isReceipt = direction === "RECEIPT";
  const number = books.vouchers.length + 1;
  const total = lines.reduce((sum, { amount }) => sum + amount, 0);
  const createdAt = input.createdAt ?? new Date().toISOString();
  const voucher: TreasuryVoucher = {
    id: `voucher-${number}`,
    number,
    model: "PAYMENT",
    direction,
    directionLabel: isReceipt ? "دریافت" : "پرداخت",
    status,
    effectiveDate: day,
    createdAt,
    total,
    allocated: 0,
    unallocated: partner ? total : 0,
    party: partner ? { id: partner.id, displayName: partner.displayName } : null,
    counterRole: input.counterRole ?? null,
    counterAccount: input.counterAccountId ? ledgerAccount(input.counterAccountId) : null,
    description: input.description ?? null,
    methodsSummary: [...new Set(lines.map(({ method }) => TREASURY_METHOD_LABELS[method]))].join("، "),
    lines: [],
    allocations: [],
    journalEntry: null,
    event: null,
  };
  // `moneyLine` reads the id, direction, date and party from the voucher, so the voucher is built
  // with empty lines first. Cheques are registered or endorsed here, for drafts too; only the
  // journal entry and the allocation wait for `book`.
  const sides = lines.map((line, index) => moneyLine(books, voucher, line, index, partner));
  voucher.lines = sides.map(({ shown }) => shown);
  books.vouchers.push(voucher);

  // A receipt of 300 in cash and a cheque of 200 gives debits of 300 and 200 and one credit of 500
  // to the counter account. A payment reverses the sides.
  const book = () => {
    const entry = post(books, {
      effectiveDate: day,
      createdAt,
      description: input.description ?? `${voucher.directionLabel} ${partner?.displayName ?? ""}`.trim(),
      sourceType: "TreasuryVoucher",
      sourceId: voucher.id,
      origin: "PAYMENT",
      tags: [isReceipt ? "receipt" : "payment"],
      lines: [
        ...sides.map(({ booked }) => booked),
        (isReceipt ? credit : debit)(counter, total, { partyId: partner?.id }),
      ],
    });
    voucher.journalEntry = { id: entry.id, number: entry.number };
    if (partner && input.autoAllocate !== false) allocate(books, voucher, partner);
  };
  if (status === "DRAFT") books.drafts.set(voucher.id, book);
  else book();
  return voucher;
}

/**
 * A partner takes precedence over both other fields, and an explicit account over a role. An
 * unknown role finds no account and is refused.
 */
function counterOf({ partner, counterRole, counterAccountId }: VoucherInput): string {
  if (partner) return isSupplier(partner) ? GL.AP_TRADE : GL.AR_TRADE;
  const account = counterAccountId ?? COUNTER_ROLES[counterRole ?? ""];
  if (!account) throw new Refusal("VALIDATION", "طرف حساب را انتخاب کنید");
  return account;
}

/** Converts an input line to a voucher line and a journal line. Adds or endorses the line's cheque, if it has one. */
function moneyLine(
  books: Books,
  voucher: TreasuryVoucher,
  line: VoucherLineInput,
  index: number,
  partner?: Partner,
): { shown: VoucherLine; booked: EntryLine } {
  const { method, amount, reference, note } = line;
  const side = voucher.direction === "RECEIPT" ? debit : credit;
  const account = books.accounts.find((one) => one.id === line.financialAccountId);
  const shown: VoucherLine = {
    id: `${voucher.id}-${index + 1}`,
    method,
    methodLabel: TREASURY_METHOD_LABELS[method] ?? method,
    amount,
    financialAccount: account ? { name: account.name } : null,
    reference: reference ?? null,
    note: note ?? null,
  };
  // The order decides what a line means: a new cheque first, then an endorsed one, then plain
  // money. Only plain money needs an account from `books.accounts`.
  const fresh = line.cheque ?? line.issuedCheque;
  if (fresh) {
    if (!partner) throw new Refusal("VALIDATION", "چک بدون طرف حساب ثبت نمی‌شود");
    const cheque = addCheque(
      books,
      line.cheque ? "RECEIVED" : "ISSUED",
      fresh,
      {
        voucherId: voucher.id,
        voucherNumber: Number(voucher.number),
        day: voucher.effectiveDate,
        partner,
        amount,
      },
      account && { name: account.name },
    );
    const heading = line.cheque ? GL.NOTES_RECEIVABLE : GL.NOTES_PAYABLE;
    return { shown: { ...shown, cheque }, booked: side(heading, amount, { chequeId: cheque.id }) };
  }
  const endorsed = books.cheques.find((one) => one.id === line.endorsedChequeId);
  if (endorsed) {
    // Changes the cheque held in the books, so the cash forecast no longer counts it.
    Object.assign(endorsed, {
      status: "ENDORSED",
      statusLabel: "خرج‌شده (واگذار به دیگری)",
      payee: voucher.party,
    });
    return {
      shown: { ...shown, cheque: endorsed, endorsed: true },
      booked: side(GL.NOTES_RECEIVABLE, amount, { chequeId: endorsed.id }),
    };
  }
  if (!account) throw new Refusal("VALIDATION", "صندوق یا بانک را انتخاب کنید");
  return { shown, booked: side(account.glAccountId, amount, { moneyAccountId: account.id }) };
}

/** Settles a new open item with what the shop has already paid this party in advance. */
export function settleWithAdvances(books: Books, item: OpenItem) {
  // Goes through the vouchers in the order of the list. For an item of 1,000 and advances of 700
  // and 500, the first gives 700 and the second 300, which leaves 200 on the second for a later
  // item.
  for (const voucher of books.vouchers) {
    const isAdvance = voucher.status === "POSTED" && voucher.direction === "PAYMENT";
    if (!isAdvance || voucher.party?.id !== item.partyId) continue;
    const amount = Math.min(Number(voucher.unallocated), item.remaining);
    // Skips used-up vouchers and, once the item is settled, all the rest, so no empty allocation
    // is added.
    if (amount <= 0) continue;
    item.remaining -= amount;
    addAllocations(voucher, [{ item, amount }], item.documentDate);
  }
}

/**
 * Moves the settled sum from unallocated to allocated and appends one allocation per item. The
 * items' own `remaining` is not touched here, so that has to happen before or after the call.
 */
function addAllocations(
  voucher: TreasuryVoucher,
  settled: { item: OpenItem; amount: number }[],
  allocatedAt: IsoDay,
) {
  const added = settled.reduce((sum, { amount }) => sum + amount, 0);
  Object.assign(voucher, {
    allocated: Number(voucher.allocated) + added,
    unallocated: Number(voucher.unallocated) - added,
    allocations: [
      ...(voucher.allocations ?? []),
      ...settled.map(({ item: { id, documentNo, side }, amount }) => ({
        id: `${voucher.id}-${id}`,
        documentNo,
        side,
        allocatedAt,
        amount,
      })),
    ],
  });
}

/**
 * Offers the full total to the partner's open items: receivables for a receipt, payables for a
 * payment. If `settle` returns 900 of a total of 1,000, the other 100 stays unallocated.
 */
function allocate(books: Books, voucher: TreasuryVoucher, partner: Partner) {
  const side = voucher.direction === "RECEIPT" ? "RECEIVABLE" : "PAYABLE";
  addAllocations(voucher, settle(books, partner.id, side, Number(voucher.total)), voucher.effectiveDate);
}
