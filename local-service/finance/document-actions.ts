import type {
  ExpenseDocument,
  TreasuryTransfer,
  TreasuryVoucher,
} from "@/domain/accounting/document-records";
import { isReasonValid } from "@/domain/accounting/document-status";
import { todayIso } from "@/domain/dates/jalali";
import { type Ctx, can, type Feature } from "../context";
import { bodyOf, notFound, ok, Refusal, textOf } from "../reply";
import { type Books, reverse } from "./books";
import { recordVoucher } from "./record-voucher";
import { booksOf } from "./records";
import { amountOf, dayOf, partnerOf, recordOnce } from "./replies";

type FinanceDocument = TreasuryVoucher | ExpenseDocument | TreasuryTransfer;

const withId = <T extends { id: string }>(c: Ctx, documents: readonly T[]) =>
  documents.find((one) => one.id === c.req.param("id"));

function postDraft(books: Books, document: FinanceDocument) {
  const book = books.drafts.get(document.id);
  if (!book) throw new Refusal("NOT_A_DRAFT", "این سند پیش‌نویس نیست", 409);
  book();
  books.drafts.delete(document.id);
  document.status = "POSTED";
}

/** Takes a document back, and with it what it had settled or left owed. */
function reverseDocument(books: Books, document: FinanceDocument, reason: string) {
  const entry = books.entries.find((one) => one.id === document.journalEntry?.id);
  if (!isReasonValid(reason)) throw new Refusal("VALIDATION", "علت را بنویسید");
  if (!entry || document.status !== "POSTED") {
    throw new Refusal("NOT_POSTED", "فقط سند قطعی برگشت می‌خورد", 409);
  }
  reverse(books, entry, reason, todayIso());
  for (const item of books.openItems) {
    if (item.documentId === document.id) item.remaining = 0;
    const settled =
      "allocations" in document && document.allocations?.find(({ id }) => id === `${document.id}-${item.id}`);
    if (settled) item.remaining += Number(settled.amount);
  }
  const reversed = { reversedAt: new Date().toISOString(), reversalReason: reason };
  Object.assign(document, { status: "REVERSED" }, "createdAt" in document && reversed);
}

/** What the app does with documents that stand in the books already. */
export const documentActions: Feature = (app) => {
  app.post("/v0/treasury/vouchers/:id/post", can("treasury.record"), (c) => {
    const voucher = withId(c, booksOf(c.var).vouchers);
    if (!voucher) return notFound(c, "سند");
    postDraft(booksOf(c.var), voucher);
    return ok(c, { voucher }, "سند قطعی شد");
  });

  app.post("/v0/treasury/vouchers/:id/reverse", can("treasury.reverse"), async (c) => {
    const voucher = withId(c, booksOf(c.var).vouchers);
    if (!voucher) return notFound(c, "سند");
    reverseDocument(booksOf(c.var), voucher, textOf((await bodyOf(c)).reason));
    return ok(c, { voucher }, "سند برگشت خورد");
  });

  app.post("/v0/treasury/vouchers/:id/send-sms", can("treasury.view"), (c) =>
    withId(c, booksOf(c.var).vouchers)?.party
      ? ok(c, { status: "SENT" }, "پیامک رسید فرستاده شد")
      : notFound(c, "طرف حساب این سند"),
  );

  app.post("/v0/expenses/:id/post", can("expenses.record"), (c) => {
    const document = withId(c, booksOf(c.var).expenses);
    if (!document) return notFound(c, "سند هزینه");
    postDraft(booksOf(c.var), document);
    return ok(c, { document }, "سند قطعی شد");
  });

  app.post("/v0/expenses/:id/reverse", can("expenses.record"), async (c) => {
    const document = withId(c, booksOf(c.var).expenses);
    if (!document) return notFound(c, "سند هزینه");
    reverseDocument(booksOf(c.var), document, textOf((await bodyOf(c)).reason));
    return ok(c, { document }, "سند برگشت خورد");
  });

  app.post("/v0/expenses/:id/pay", can("expenses.record"), async (c) => {
    const books = booksOf(c.var);
    const document = withId(c, books.expenses);
    if (!document) return notFound(c, "سند هزینه");
    const body = await bodyOf(c);
    const [line] = Array.isArray(body.lines) ? body.lines : [];
    const amount = amountOf(line?.amount);
    return recordOnce(c, body, "پرداخت ثبت شد", () => {
      const item = books.openItems.find((one) => one.documentId === document.id);
      if (!item || item.remaining < amount) {
        throw new Refusal("VALIDATION", "مبلغ از ماندهٔ این هزینه بیشتر است", 409);
      }
      const voucher = recordVoucher(books, {
        direction: "PAYMENT",
        partner: partnerOf(c, item.partyId),
        lines: [{ method: textOf(line.method), amount, financialAccountId: textOf(line.financialAccountId) }],
        autoAllocate: false,
        description: `پرداخت ${item.documentNo}`,
        day: dayOf(body),
      });
      item.remaining -= amount;
      return { voucher };
    });
  });

  app.post("/v0/treasury/transfers/:id/reverse", can("treasury.reverse"), async (c) => {
    const transfer = withId(c, booksOf(c.var).transfers);
    if (!transfer) return notFound(c, "انتقال");
    reverseDocument(booksOf(c.var), transfer, textOf((await bodyOf(c)).reason));
    return ok(c, { transfer }, "انتقال برگشت خورد");
  });
};
