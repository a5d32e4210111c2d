/*
 * Lists and looks up vouchers and records new ones for receipts and payments. A request to record
 * is first turned into clean voucher lines, then a closure checks the money, books the voucher and
 * passes it to payOrders. Receipts run that closure directly, while payments hand it to
 * recordOrHold with a summary of the operation. Both paths sit inside recordOnce. The ordering at
 * the end is exported for other dated records too.
 */
import type { VoucherDirection } from "@/domain/accounting/document-records";
import { matches } from "@/domain/text/search";
import { can, type Feature } from "../context";
import { type Body, bodyOf, notFound, ok, textOf } from "../reply";
import { payOrders } from "./order-payments";
import type { NewCheque } from "./record-cheque";
import { recordVoucher, type VoucherLineInput } from "./record-voucher";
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

/** For a leaf of a cheque book, the app sends the leaf's id instead of the cheque number, which the id contains. */
const readIssuedCheque = ({ chequeLeafId, ...cheque }: Body) =>
  ({ ...cheque, number: cheque.number ?? textOf(chequeLeafId).replace("leaf-", "") }) as NewCheque;

/**
 * Blank optional texts become undefined, so later code has one form of "not given" to test for.
 * The method is kept even when blank.
 */
const readLine = (line: Body): VoucherLineInput => ({
  method: textOf(line.method),
  amount: amountOf(line.amount),
  financialAccountId: textOf(line.financialAccountId) || undefined,
  reference: textOf(line.reference) || undefined,
  note: textOf(line.note) || undefined,
  cheque: line.cheque as NewCheque | undefined,
  issuedCheque: line.issuedCheque ? readIssuedCheque(line.issuedCheque as Body) : undefined,
  endorsedChequeId: textOf(line.endorsedChequeId) || undefined,
});

export const vouchers: Feature = (app) => {
  app.get("/v0/treasury/vouchers", can("treasury.view"), (c) => {
    const { direction, partyId, financialAccountId, status, view, q } = c.req.query();
    // Voucher lines are matched by account name, so the id from the query has to be resolved to an
    // account first.
    const account = booksOf(c.var).accounts.find((one) => one.id === financialAccountId);
    const found = booksOf(c.var).vouchers.filter(
      (one) =>
        (!direction || one.direction === direction) &&
        (!partyId || one.party?.id === partyId) &&
        (!account || one.lines.some((line) => line.financialAccount?.name === account.name)) &&
        (!status || one.status === status) &&
        (view !== "unallocated" || (one.status === "POSTED" && Number(one.unallocated) > 0)) &&
        isWithin(c, one.effectiveDate) &&
        matches(q, String(one.number), one.party?.displayName, one.description),
    );
    // Sorting in place is fine here, because filter has already made a new array and the stored
    // order stays as it was.
    return ok(c, pageOf(c, found.sort(newestFirst)));
  });

  app.get("/v0/treasury/vouchers/:id", can("treasury.view"), (c) => {
    const voucher = booksOf(c.var).vouchers.find((one) => one.id === c.req.param("id"));
    return voucher ? ok(c, { voucher }) : notFound(c, "سند");
  });

  app.post("/v0/treasury/vouchers/record", can("treasury.record"), async (c) => {
    const body = await bodyOf(c);
    const direction = body.direction as VoucherDirection;
    const partner = partnerOf(c, body.partyId);
    const lines = (Array.isArray(body.lines) ? body.lines : []).map(readLine);
    // The total is read by amountOf just like the single amounts: lines of 300 and 200 give it
    // 500, and a request without lines gives it 0.
    const amount = amountOf(lines.reduce((sum, line) => sum + line.amount, 0));
    const record = () => {
      const books = booksOf(c.var);
      // For anything but a payment the loop has nothing to walk. A line with an issued cheque is
      // skipped, so writing a cheque does not require its amount in the account now. The amount
      // here is the line's own and hides the total declared above.
      for (const { financialAccountId, issuedCheque, amount } of direction === "PAYMENT" ? lines : [])
        if (!issuedCheque) requireMoney(books, financialAccountId, amount, "پرداخت");
      const voucher = recordVoucher(books, {
        direction,
        partner,
        lines,
        counterRole: textOf(body.counterRole) || undefined,
        counterAccountId: textOf(body.counterAccountId) || undefined,
        autoAllocate: body.autoAllocate !== false,
        description: textOf(body.description) || undefined,
        day: dayOf(body),
      });
      // Must follow recordVoucher, as it works on the voucher made there.
      payOrders(c.var, voucher, "IN");
      return { voucher };
    };
    // Receipts skip recordOrHold. For a payment, the list of accounts leaves out lines without
    // one, because flatMap drops the empty arrays.
    return recordOnce(c, body, direction === "RECEIPT" ? "دریافت ثبت شد" : "پرداخت ثبت شد", () =>
      direction === "RECEIPT"
        ? record()
        : recordOrHold(
            c,
            {
              kindLabel: "پرداخت",
              operation: "treasury.record",
              summary: `پرداخت ${amount.toLocaleString("fa-IR")} تومان به ${partner?.displayName ?? "حساب دیگر"}`,
              amount,
              financialAccountIds: lines.flatMap((line) => line.financialAccountId ?? []),
            },
            record,
            ({ voucher }) => ({ voucherId: voucher.id }),
          ),
    );
  });
};

type Dated = { effectiveDate: string; createdAt: string };

/**
 * Orders by effective day, latest first, and settles ties by creation time. Comparing as text
 * works as long as both fields are ISO strings, whose text order is their time order.
 */
export const newestFirst = (a: Dated, b: Dated) =>
  b.effectiveDate.localeCompare(a.effectiveDate) || b.createdAt.localeCompare(a.createdAt);
