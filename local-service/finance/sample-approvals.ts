/*
 * Fills the approval desk with a short history: one rejected request, one approved and two still
 * waiting. `ask` holds a request together with a callback that gives its result, and `answer`
 * decides on the request that stands first in `books.held`. An answer must therefore directly
 * follow its request.
 */
import type { ApprovalRequest } from "@/domain/accounting/records";
import { addDays, todayIso } from "@/domain/dates/jalali";
import { SAMPLE_USERS } from "../sample/people";
import { decide, hold } from "./approval-desk";
import type { Books } from "./books";
import { GL } from "./chart";
import type { Clerk } from "./sample-books";

type Asked = Pick<ApprovalRequest, "kindLabel" | "operation" | "summary" | "amount">;

/** Adds four approval requests made by the manager: the owner has decided on two, the other two are pending. */
export function askForApproval(books: Books, { pay, spend }: Clerk, supplierId: string) {
  const ask = (daysAgo: number, asked: Asked, carryOut: () => ApprovalRequest["result"]) =>
    hold(
      books,
      SAMPLE_USERS.manager,
      { ...asked, financialAccountIds: ["bank"] },
      carryOut,
      `${addDays(todayIso(), -daysAgo)}T07:40:00.000Z`,
    );
  // Replaces `decidedAt` after the decision, because `decide` is given no time and the decision
  // should lie in the past.
  const answer = (daysAgo: number, status: "APPROVED" | "REJECTED", reason?: string) => {
    const [held] = books.held;
    decide(held, SAMPLE_USERS.owner, status, reason);
    held.request.decidedAt = `${addDays(todayIso(), -daysAgo)}T12:05:00.000Z`;
  };
  // Finds the rent by its exact description, so `payRunningCosts` must have run before and must
  // use the same text.
  const rent = books.expenses.findLast(({ description }) => description === "اجارهٔ مغازه");
  ask(
    6,
    {
      kindLabel: "پرداخت",
      operation: "treasury.record",
      summary: "پرداخت ۵۲٬۰۰۰٬۰۰۰ تومان به پخش ظروف آشپزخانه کاسپین",
      amount: 52_000_000,
    },
    () => null,
  );
  answer(5, "REJECTED", "مبلغ نادرست است");
  // The callback points to the rent already in the books. Recording it here again would count it
  // twice.
  ask(
    3,
    {
      kindLabel: "هزینه و درآمد متفرقه",
      operation: "expense.post",
      summary: "اجارهٔ مغازه، ۱۴٬۰۰۰٬۰۰۰ تومان",
      amount: 14_000_000,
    },
    () => ({ documentId: rent?.id }),
  );
  answer(2, "APPROVED");
  ask(
    1,
    {
      kindLabel: "هزینه و درآمد متفرقه",
      operation: "expense.post",
      summary: "تعمیر یخچال ویترینی، ۱۶٬۸۰۰٬۰۰۰ تومان",
      amount: 16_800_000,
    },
    () => ({
      documentId: spend(GL.REPAIRS, 16_800_000, 0, "تعمیر یخچال ویترینی", { paidFromAccountId: "bank" }).id,
    }),
  );
  // The amount is what the supplier is still owed: goods for 42,400,000 less 27,100,000 paid, plus
  // 3,100,000 for delivery.
  ask(
    0,
    {
      kindLabel: "پرداخت",
      operation: "treasury.record",
      summary: "پرداخت ۱۸٬۴۰۰٬۰۰۰ تومان به پخش ظروف آشپزخانه کاسپین",
      amount: 18_400_000,
    },
    () => ({
      voucherId: pay(supplierId, 0, [
        { method: "BANK_TRANSFER", financialAccountId: "bank", amount: 18_400_000 },
      ]).id,
    }),
  );
}
