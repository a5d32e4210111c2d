/*
 * Handles the treasury writes that move money between accounts or shift a cheque's due date, and
 * the two lookups that go with them: the shift of a cash drawer and the leaves of a cheque book.
 * Both writes check the request first and then pass their work as a callback to recordOnce. A
 * transfer goes through recordOrHold as well, inside that callback. The lookups build their
 * answers on the spot from the accounts and cheques in the books.
 */
import { CHEQUE_DUE_DATE_EXTENSION, chequeDueDateExtendable } from "@/domain/accounting/cheque-rules";
import { isIsoDay, todayIso } from "@/domain/dates/jalali";
import { can, type Feature } from "../context";
import { bodyOf, invalid, notFound, ok, refuse, textOf } from "../reply";
import { showCheque } from "./cheques";
import { recordTransfer } from "./record-transfer";
import { booksOf } from "./records";
import { amountOf, dayOf, recordOnce, recordOrHold, requireMoney } from "./replies";

const FIRST_LEAF = 384_401;
const LEAVES = 10;

/** Transfers, cheque books and the due dates of cheques. */
export const treasury: Feature = (app) => {
  app.post("/v0/treasury/transfers", can("treasury.record"), async (c) => {
    const books = booksOf(c.var);
    const body = await bodyOf(c);
    const amount = amountOf(body.amount);
    // A missing fee means 0, but a fee that was sent is read by the same rule as the amount.
    const feeAmount = body.feeAmount === undefined ? 0 : amountOf(body.feeAmount);
    const [from, to] = [body.fromAccountId, body.toAccountId].map((id) =>
      books.accounts.find((one) => one.id === id),
    );
    // Both lookups return objects from the same array, so comparing references is enough to catch
    // one account given twice.
    if (!from || !to || from === to) return invalid(c, "حساب مبدأ و مقصد را درست انتخاب کنید");
    const record = () => {
      // The source account pays the fee on top of the amount: a transfer of 1,000 with a fee of 50
      // needs 1,050. This runs before recordTransfer, so nothing is booked when requireMoney
      // throws.
      requireMoney(books, from.id, amount + feeAmount, "انتقال");
      const transfer = recordTransfer(books, {
        fromAccountId: from.id,
        toAccountId: to.id,
        amount,
        feeAmount,
        description: textOf(body.description) || undefined,
        day: dayOf(body),
      });
      // An account with posIds is treated as the drawer. When both accounts have them, the source
      // is taken.
      if (body.shiftId) transfer.shift = { financialAccountId: from.posIds ? from.id : to.id };
      return { transfer };
    };
    const operation = {
      kindLabel: "انتقال بین حساب‌ها",
      operation: "transfer.record",
      summary: `انتقال ${amount.toLocaleString("fa-IR")} تومان از ${from.name} به ${to.name}`,
      amount: amount + feeAmount,
      financialAccountIds: [from.id, to.id],
    };
    // The callback passed as the third argument receives what record returned, and so can name the
    // new transfer's id.
    return recordOnce(c, body, "انتقال ثبت شد", () =>
      recordOrHold(c, operation, record, ({ transfer }) => ({ transferId: transfer.id })),
    );
  });

  app.get("/v0/treasury/transfers/till-shifts", can("treasury.record"), (c) => {
    const account = booksOf(c.var).accounts.find((one) => one.id === c.req.query("accountId"));
    // An account that is unknown or has no posIds gets a plain negative answer, not an error.
    if (!account?.posIds) return ok(c, { drawer: false });
    const openedDay = todayIso();
    const shift = {
      shiftId: `shift-${openedDay}`,
      posId: account.posIds[0],
      posName: "صندوق اصلی",
      cashierName: "نگار احمدی",
      openedAt: `${openedDay}T05:40:00.000Z`,
      openedDay,
    };
    return ok(c, { drawer: true, shifts: [shift], unavailable: [] });
  });

  app.get("/v0/treasury/cheque-books", can("treasury.record", "cheques.view"), (c) => {
    const { bankAccountId, leafStatus } = c.req.query();
    const { accounts, cheques } = booksOf(c.var);
    // Numbers are compared as text with the leaf numbers below, so both sides must stay strings.
    const written = cheques.filter(({ direction }) => direction === "ISSUED").map(({ number }) => number);
    // Leaves run from 384401 to 384410. The status filter comes after the statuses are worked out,
    // since they are not stored but follow from the issued cheques.
    const leaves = Array.from({ length: LEAVES }, (_, index) => {
      const number = String(FIRST_LEAF + index);
      return { id: `leaf-${number}`, number, status: written.includes(number) ? "USED" : "UNUSED" };
    }).filter(({ status }) => !leafStatus || status === leafStatus);
    const hasBook = bankAccountId === "bank" && accounts.length > 0;
    return ok(c, { items: hasBook ? [{ id: "cheque-book-1", leaves }] : [] });
  });

  app.post("/v0/treasury/cheques/:id/extend-due-date", can("cheques.manage"), async (c) => {
    const cheque = booksOf(c.var).cheques.find((one) => one.id === c.req.param("id"));
    if (!cheque) return notFound(c, "چک");
    const body = await bodyOf(c);
    const { dueDate } = body;
    if (!isIsoDay(dueDate)) return invalid(c, "سررسید تازه را انتخاب کنید");
    // Refusing here keeps the due date and the event list untouched, because both change only
    // inside the callback below.
    if (!chequeDueDateExtendable(cheque.kind, cheque.status, cheque.direction))
      return refuse(c, 409, "CHEQUE_NOT_EXTENDABLE", "سررسید این چک دیگر تغییر نمی‌کند");
    return recordOnce(c, body, "سررسید چک تغییر کرد", () => {
      cheque.dueDate = dueDate;
      // Event ids continue from the length of the list: with two events present, the new one gets
      // "3". Removing events would break this numbering.
      const events = cheque.events ?? [];
      const event = {
        id: String(events.length + 1),
        title: CHEQUE_DUE_DATE_EXTENSION.action,
        eventDate: todayIso(),
        reason: textOf(body.reason) || null,
      };
      cheque.events = [...events, event];
      return { cheque: showCheque(cheque) };
    });
  });
};
