/*
 * Changes documents that are already in the books while keeping three things in step: the
 * document's status, its journal entries and the open items of the party. Posting a draft runs the
 * function stored for it in `books.drafts`. Reversing starts from the document's journal entry,
 * adds a mirror entry and then corrects the open items by means of the voucher's allocations.
 * Payments and expenses are wrapped in functions and given to `recordOrHold`, since they may have
 * to wait for a manager.
 */
import type {
  ExpenseDocument,
  TreasuryTransfer,
  TreasuryVoucher,
} from "@/domain/accounting/document-records";
import { isReasonValid } from "@/domain/accounting/document-status";
import { type IsoDay, todayIso } from "@/domain/dates/jalali";
import { type Ctx, can, type Feature } from "../context";
import { type Body, bodyOf, notFound, ok, Refusal, textOf } from "../reply";
import { type Books, reverse } from "./books";
import { payOrders } from "./order-payments";
import { takeBackCheques } from "./record-cheque";
import { recordVoucher } from "./record-voucher";
import { booksOf } from "./records";
import { amountOf, dayOf, partnerOf, recordOnce, recordOrHold, requireMoney } from "./replies";

type FinanceDocument = TreasuryVoucher | ExpenseDocument | TreasuryTransfer;

const withId = <T extends { id: string }>(c: Ctx, documents: readonly T[]) =>
  documents.find((one) => one.id === c.req.param("id"));

/**
 * The stored function runs before it is deleted, so if it throws, the document is still a draft
 * and can be posted again. After a success it is gone, and a second attempt is refused with 409.
 */
function postDraft(books: Books, document: FinanceDocument) {
  const book = books.drafts.get(document.id);
  if (!book) throw new Refusal("NOT_A_DRAFT", "این سند پیش‌نویس نیست", 409);
  book();
  books.drafts.delete(document.id);
  document.status = "POSTED";
}

/**
 * Reverses a posted document and its cheques. Debts that the document had settled are owed again, and the unpaid part
 * of a debt that it had created is cancelled.
 */
function reverseDocument(books: Books, document: FinanceDocument, reason: string) {
  const entry = books.entries.find((one) => one.id === document.journalEntry?.id);
  // The reason, the entry and the status are all checked before anything is changed, so a refusal
  // here leaves the books as they were.
  if (!isReasonValid(reason)) throw new Refusal("VALIDATION", "علت را بنویسید");
  if (!entry || document.status !== "POSTED") {
    throw new Refusal("NOT_POSTED", "فقط سند قطعی برگشت می‌خورد", 409);
  }
  takeBackCheques(books, entry, reason);
  reverse(books, entry, reason, todayIso());
  for (const item of books.openItems) {
    // The item that this document created shrinks to the part already paid. With an amount of
    // 1,000 and 400 remaining, it becomes 600 with nothing remaining.
    if (item.documentId === document.id)
      Object.assign(item, { amount: item.amount - item.remaining, remaining: 0 });
    // An allocation is recognised by its id, made of the document's id and the item's id.
    // `payExpense` builds the same form, so changing it in one place would leave settled debts
    // closed after a reversal.
    const settled =
      "allocations" in document && document.allocations?.find(({ id }) => id === `${document.id}-${item.id}`);
    if (settled) item.remaining += Number(settled.amount);
  }
  // This must come after the loop, which still needs the allocations to know how much to give back
  // to each item.
  if ("allocations" in document) Object.assign(document, { allocations: [], allocated: 0, unallocated: 0 });
  const reversed = { reversedAt: new Date().toISOString(), reversalReason: reason };
  // For a document without `createdAt` the last argument is false, which `Object.assign` ignores,
  // so only the status changes.
  Object.assign(document, { status: "REVERSED" }, "createdAt" in document && reversed);
}

/**
 * Pays one particular expense. Automatic allocation is turned off because `settle` starts with the
 * earliest due date and could pay another debt to the same party. The open item is therefore
 * reduced here, and the allocation is written on the voucher by hand.
 */
function payExpense(c: Ctx, { id }: ExpenseDocument, line: Body, amount: number, day: IsoDay) {
  const books = booksOf(c.var);
  requireMoney(books, textOf(line.financialAccountId), amount, "پرداخت");
  const item = books.openItems.find((one) => one.documentId === id);
  // A fully paid expense has nothing remaining, so any positive amount is refused. The check comes
  // before the voucher is recorded, so nothing has to be undone.
  if (!item || item.remaining < amount) {
    throw new Refusal("VALIDATION", "مبلغ از ماندهٔ این هزینه بیشتر است", 409);
  }
  const voucher = recordVoucher(books, {
    direction: "PAYMENT",
    partner: partnerOf(c, item.partyId),
    lines: [{ method: textOf(line.method), amount, financialAccountId: textOf(line.financialAccountId) }],
    autoAllocate: false,
    description: `پرداخت ${item.documentNo}`,
    day,
  });
  item.remaining -= amount;
  const { documentNo, side } = item;
  // Reversing the voucher later depends on this allocation. After a payment of 1,000,000, it is
  // what tells `reverseDocument` to add 1,000,000 back to the item.
  return Object.assign(voucher, {
    allocated: amount,
    unallocated: 0,
    allocations: [{ id: `${voucher.id}-${item.id}`, documentNo, side, allocatedAt: day, amount }],
  });
}

/** Actions on documents that are already recorded: post a draft, reverse, pay an expense, send a receipt by SMS. */
export const documentActions: Feature = (app) => {
  app.post("/v0/treasury/vouchers/:id/post", can("treasury.record"), (c) => {
    const voucher = withId(c, booksOf(c.var).vouchers);
    if (!voucher) return notFound(c, "سند");
    // The check for a draft is inside this function, so it is made when the posting is carried
    // out. If a held payment has been posted in the meantime, it is refused then and not entered
    // twice.
    const post = () => {
      postDraft(booksOf(c.var), voucher);
      payOrders(c.var, voucher, "IN");
      return { voucher };
    };
    // Receipts need no approval by a manager.
    if (voucher.direction === "RECEIPT") return ok(c, post(), "سند قطعی شد");
    const operation = {
      kindLabel: "پرداخت",
      operation: "treasury.post",
      summary: `پرداخت ${voucher.number} به ${voucher.party?.displayName ?? "حساب دیگر"}`,
      amount: Number(voucher.total),
      financialAccountIds: [],
      documentId: voucher.id,
    };
    return ok(
      c,
      recordOrHold(c, operation, post, () => ({ voucherId: voucher.id })),
    );
  });

  app.post("/v0/treasury/vouchers/:id/reverse", can("treasury.reverse"), async (c) => {
    const voucher = withId(c, booksOf(c.var).vouchers);
    if (!voucher) return notFound(c, "سند");
    const reason = textOf((await bodyOf(c)).reason);
    // `reverseDocument` gives the voucher a new, empty list of allocations. This copy still has
    // the old list, which `payOrders` needs to see what the voucher had settled. A shallow copy is
    // enough because the old list is replaced and not emptied.
    const settled = { ...voucher };
    reverseDocument(booksOf(c.var), voucher, reason);
    payOrders(c.var, settled, "OUT");
    return ok(c, { voucher }, "سند حسابداری معکوس ثبت شد");
  });

  app.post("/v0/treasury/vouchers/:id/send-sms", can("treasury.view"), (c) =>
    withId(c, booksOf(c.var).vouchers)?.party
      ? ok(c, { status: "SENT" }, "پیامک رسید فرستاده شد")
      : notFound(c, "طرف حساب این سند"),
  );

  app.post("/v0/expenses/:id/post", can("expenses.record"), (c) => {
    const document = withId(c, booksOf(c.var).expenses);
    if (!document) return notFound(c, "سند هزینه");
    // As with vouchers, the work is put in a function so that it can run now or after approval.
    const post = () => {
      postDraft(booksOf(c.var), document);
      return { document };
    };
    const operation = {
      kindLabel: "هزینه و درآمد متفرقه",
      operation: "expense.post",
      summary: document.description ?? document.accountsSummary,
      amount: Number(document.total),
      financialAccountIds: [],
      documentId: document.id,
    };
    return ok(
      c,
      recordOrHold(c, operation, post, () => ({ documentId: document.id })),
    );
  });

  app.post("/v0/expenses/:id/reverse", can("expenses.record"), async (c) => {
    const document = withId(c, booksOf(c.var).expenses);
    if (!document) return notFound(c, "سند هزینه");
    reverseDocument(booksOf(c.var), document, textOf((await bodyOf(c)).reason));
    return ok(c, { document }, "سند حسابداری معکوس ثبت شد");
  });

  app.post("/v0/expenses/:id/pay", can("treasury.record"), async (c) => {
    const document = withId(c, booksOf(c.var).expenses);
    if (!document) return notFound(c, "سند هزینه");
    const body = await bodyOf(c);
    // Only the first line is used; the expense is paid by one method from one account.
    const [line] = Array.isArray(body.lines) ? body.lines : [];
    const amount = amountOf(line?.amount);
    const operation = {
      kindLabel: "پرداخت",
      operation: "treasury.record",
      summary: `پرداخت ${document.description ?? document.accountsSummary}`,
      amount,
      financialAccountIds: [textOf(line.financialAccountId)],
    };
    // The amount is read beforehand because the request for approval shows it. The day is worked
    // out only when the payment is carried out.
    const pay = () => ({ voucher: payExpense(c, document, line, amount, dayOf(body)) });
    return recordOnce(c, body, "", () =>
      recordOrHold(c, operation, pay, ({ voucher }) => ({ voucherId: voucher.id })),
    );
  });

  app.post("/v0/treasury/transfers/:id/reverse", can("treasury.reverse"), async (c) => {
    const transfer = withId(c, booksOf(c.var).transfers);
    if (!transfer) return notFound(c, "انتقال");
    // Goes through the same steps as the other documents. Only the voucher routes also call
    // `payOrders`.
    reverseDocument(booksOf(c.var), transfer, textOf((await bodyOf(c)).reason));
    return ok(c, { transfer }, "سند حسابداری معکوس ثبت شد");
  });
};
