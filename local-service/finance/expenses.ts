/*
 * Serves the shop's miscellaneous expenses and income: lists, single documents, the headings to
 * book them under, and recording. Reads take documents from the place's books and overlay the
 * amounts of their open items before any filter or reply sees them. Recording reads the request
 * body into plain values first, then goes through `recordOnce` and `recordOrHold`, whose booking
 * callback checks the money and calls `recordExpense`.
 */
import type { ExpenseDocument, ExpenseKind } from "@/domain/accounting/document-records";
import { matches } from "@/domain/text/search";
import { type Ctx, can, type Feature } from "../context";
import { bodyOf, notFound, ok, textOf } from "../reply";
import { CHART, ledgerAccount } from "./chart";
import { recordExpense } from "./record-expense";
import { booksOf } from "./records";
import {
  amountOf,
  dayOf,
  isWithin,
  pageOf,
  partnerOf,
  recordOnce,
  recordOrHold,
  requireMoney,
} from "./replies";
import { newestFirst } from "./vouchers";

/** Adds the current paid and remaining amounts from the expense's open item, because payments change only that. */
function showExpense(c: Ctx, expense: ExpenseDocument): ExpenseDocument {
  const owed = booksOf(c.var).openItems.find(({ documentId }) => documentId === expense.id);
  // A document without an open item is returned as stored. With an item of 500 that has 200
  // remaining, the copy shows 300 paid and the stored document stays unchanged.
  return owed ? { ...expense, remaining: owed.remaining, paidAmount: owed.amount - owed.remaining } : expense;
}

/**
 * Any `kind` other than "INCOME", including a missing one, gives the expense headings. Only
 * accounts of the lowest level qualify, because the chart tree marks only those as postable.
 */
const headingsOf = (kind: string | undefined) =>
  CHART.filter(
    ({ code, level }) => level === "SUBSIDIARY" && code.startsWith(kind === "INCOME" ? "42" : "6"),
  ).map(({ id, code, name, parentId }) => ({
    id,
    code,
    name,
    generalName: parentId && ledgerAccount(parentId).name,
  }));

export const expenses: Feature = (app) => {
  app.get("/v0/expenses", can("expenses.view"), (c) => {
    const { kind, partyId, status, view, q } = c.req.query();
    // `showExpense` runs before the filters so that the "unpaid" view tests today's remaining
    // amount and not the one stored with the document.
    const found = booksOf(c.var)
      .expenses.map((one) => showExpense(c, one))
      .filter(
        (one) =>
          (!kind || one.kind === kind) &&
          (!partyId || one.party?.id === partyId) &&
          (!status || one.status === status) &&
          (view !== "unpaid" || Number(one.remaining) > 0) &&
          isWithin(c, one.effectiveDate) &&
          matches(q, String(one.number), one.description, one.accountsSummary, one.party?.displayName),
      );
    return ok(c, pageOf(c, found.sort(newestFirst)));
  });

  app.get("/v0/expenses/accounts", can("expenses.view"), (c) => {
    const { kind, q } = c.req.query();
    return ok(c, { items: headingsOf(kind).filter(({ name, code }) => matches(q, name, code)) });
  });

  app.get("/v0/expenses/suggest-account", can("expenses.record"), (c) => {
    const { kind, description = "" } = c.req.query();
    // Words of one or two letters are dropped because they would match too many names. An empty
    // description leaves no words, so `top` becomes null.
    const words = description.split(/\s+/).filter((word) => word.length > 2);
    const top = headingsOf(kind).find(({ name }) => words.some((word) => matches(word, name)));
    return ok(c, { top: top ? { accountId: top.id, ...top } : null });
  });

  // Must stay below the "accounts" and "suggest-account" routes, otherwise those words would be
  // taken as an id.
  app.get("/v0/expenses/:id", can("expenses.view"), (c) => {
    const expense = booksOf(c.var).expenses.find((one) => one.id === c.req.param("id"));
    return expense ? ok(c, { document: showExpense(c, expense) }) : notFound(c, "سند هزینه");
  });

  app.post("/v0/expenses/record", can("expenses.record"), async (c) => {
    const body = await bodyOf(c);
    const amount = amountOf(body.amount);
    const description = textOf(body.description) || undefined;
    const paidFromAccountId = textOf(body.paidFromAccountId) || undefined;
    const partner = partnerOf(c, body.partyId);
    return recordOnce(c, body, "ثبت شد", () =>
      recordOrHold(
        c,
        {
          kindLabel: "هزینه و درآمد متفرقه",
          operation: "expense.post",
          summary: [description, `${amount.toLocaleString("fa-IR")} تومان`].filter(Boolean).join("، "),
          amount,
          financialAccountIds: paidFromAccountId ? [paidFromAccountId] : [],
        },
        () => {
          // Income brings money in, so only the other kinds need enough money in the paying
          // account. The check sits in the callback, directly before the booking.
          if (body.kind !== "INCOME") requireMoney(booksOf(c.var), paidFromAccountId, amount, "هزینه");
          const document = recordExpense(booksOf(c.var), {
            kind: body.kind as ExpenseKind,
            accountId: textOf(body.accountId),
            amount,
            paidFromAccountId,
            partner,
            description,
            day: dayOf(body),
          });
          return { document };
        },
        ({ document }) => ({ documentId: document.id }),
      ),
    );
  });
};
