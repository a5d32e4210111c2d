/*
 * Turns an expense or miscellaneous income into a document in `books.expenses` and a two-line
 * journal entry. The input is checked first, then the document is stored, and only then can the
 * `book` closure post the entry and link it back to the document. When no money account is given,
 * the closure also opens a payable. Posted documents run the closure at once; drafts leave it in
 * `books.drafts` under their id.
 */
import type { ExpenseDocument, ExpenseKind } from "@/domain/accounting/document-records";
import { addDays, type IsoDay } from "@/domain/dates/jalali";
import { Refusal } from "../reply";
import { addOpenItem, type Books, credit, debit, post } from "./books";
import { GL, ledgerAccount } from "./chart";
import type { Partner } from "./partners";

const CREDIT_DAYS = 30;

export interface ExpenseInput {
  kind?: ExpenseKind;
  accountId: string;
  amount: number;
  /** For income, the account that receives it. If omitted, the expense is owed to `partner`. */
  paidFromAccountId?: string;
  partner?: Partner;
  description?: string;
  day: IsoDay;
  createdAt?: string;
  status?: ExpenseDocument["status"];
}

/** Records an expense or miscellaneous income. A draft gets its journal entry only when it is posted. */
export function recordExpense(books: Books, input: ExpenseInput): ExpenseDocument {
  const { kind = "EXPENSE", amount, partner, day, status = "POSTED" } = input;
  const heading = ledgerAccount(input.accountId);
  // An id that matches no account counts as not paid, so the amount is then owed to the partner,
  // or refused without one.
  const paidFrom = books.accounts.find((one) => one.id === input.paidFromAccountId);
  if (!paidFrom && !partner)
    throw new Refusal("VALIDATION", "مشخص کنید از کجا پرداخت شد یا به چه کسی بدهکارید");
  const isIncome = kind === "INCOME";
  // The number comes from the count, so ids stay unique only while no expense is removed from the
  // list.
  const number = books.expenses.length + 1;
  const createdAt = input.createdAt ?? new Date().toISOString();
  const account = { code: heading.code, name: heading.name };
  const expense: ExpenseDocument = {
    id: `expense-${number}`,
    number,
    kind,
    kindLabel: isIncome ? "درآمد متفرقه" : "هزینه",
    status,
    effectiveDate: day,
    createdAt,
    description: input.description ?? null,
    accountsSummary: heading.name,
    total: amount,
    isCredit: !paidFrom,
    paidAmount: paidFrom ? amount : 0,
    remaining: paidFrom ? 0 : amount,
    paidFromAccount: paidFrom ? { id: paidFrom.id, name: paidFrom.name } : null,
    party: partner ? { id: partner.id, displayName: partner.displayName } : null,
    lines: [{ id: `expense-${number}-1`, account, amount }],
    journalEntry: null,
    event: null,
  };
  books.expenses.push(expense);

  // Income swaps the two sides. An expense of 500 paid from a cash account debits the heading 500
  // and credits the cash account 500; an income of 500 credits the heading and debits the cash
  // account.
  const [cost, money] = isIncome ? [credit, debit] : [debit, credit];
  const book = () => {
    const entry = post(books, {
      effectiveDate: day,
      createdAt,
      description: input.description ?? heading.name,
      sourceType: "ExpenseDocument",
      sourceId: expense.id,
      origin: "EXPENSE",
      tags: [isIncome ? "income" : "expense"],
      lines: [
        cost(heading.id, amount),
        paidFrom
          ? money(paidFrom.glAccountId, amount, { moneyAccountId: paidFrom.id })
          : money(GL.AP_TRADE, amount, { partyId: partner?.id }),
      ],
    });
    expense.journalEntry = { id: entry.id, number: entry.number };
    // Money that has already moved leaves nothing to settle later, so no open item is added.
    if (paidFrom || !partner) return;
    addOpenItem(books, {
      partyId: partner.id,
      side: "PAYABLE",
      documentId: expense.id,
      documentNo: `هزینه ${number}`,
      documentDate: day,
      dueDate: addDays(day, CREDIT_DAYS),
      amount,
    });
  };
  if (status === "DRAFT") books.drafts.set(expense.id, book);
  else book();
  return expense;
}
