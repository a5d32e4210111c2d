/*
 * Moves money between two of the shop's accounts with a single journal entry, then stores the
 * transfer with a link to that entry. The source account bears any fee on top of the amount. Both
 * accounts are checked before anything is posted or stored.
 */
import type { TreasuryTransfer } from "@/domain/accounting/document-records";
import type { IsoDay } from "@/domain/dates/jalali";
import { Refusal } from "../reply";
import { type Books, credit, debit, type MoneyAccountRecord, post } from "./books";
import { GL } from "./chart";

export interface TransferInput {
  fromAccountId: string;
  toAccountId: string;
  amount: number;
  feeAmount?: number;
  description?: string;
  day: IsoDay;
}

const sideOf = ({ id, name, type, typeLabel }: MoneyAccountRecord) => ({
  id,
  name,
  type,
  typeLabel: typeLabel ?? "",
});

export function recordTransfer(books: Books, input: TransferInput): TreasuryTransfer {
  const { amount, feeAmount = 0, description, day } = input;
  const from = books.accounts.find((one) => one.id === input.fromAccountId);
  const to = books.accounts.find((one) => one.id === input.toAccountId);
  // Both lookups return records from the same list, so comparing the objects is enough to catch an
  // account chosen twice.
  if (!from || !to || from === to) throw new Refusal("VALIDATION", "حساب مبدأ و مقصد را درست انتخاب کنید");
  const number = books.transfers.length + 1;
  // The source is credited with amount and fee together to balance the two debits: for 1,000 with
  // a fee of 10, the debits are 1,000 and 10 and the credit is 1,010.
  const entry = post(books, {
    effectiveDate: day,
    description: description ?? `انتقال از ${from.name} به ${to.name}`,
    sourceType: "AccountTransfer",
    sourceId: `transfer-${number}`,
    origin: "TRANSFER",
    lines: [
      debit(to.glAccountId, amount, { moneyAccountId: to.id }),
      debit(GL.BANK_FEES, feeAmount),
      credit(from.glAccountId, amount + feeAmount, { moneyAccountId: from.id }),
    ],
  });
  const transfer: TreasuryTransfer = {
    id: `transfer-${number}`,
    number,
    status: "POSTED",
    effectiveDate: day,
    fromAccount: sideOf(from),
    toAccount: sideOf(to),
    amount,
    feeAmount,
    totalOut: amount + feeAmount,
    reference: null,
    description: description ?? null,
    origin: "MANUAL",
    shift: null,
    journalEntry: { id: entry.id, number: entry.number },
    event: null,
  };
  books.transfers.push(transfer);
  return transfer;
}
