import type { ApprovalRequest } from "@/domain/accounting/records";
import { isIsoDay, todayIso } from "@/domain/dates/jalali";
import { type Ctx, holds } from "../context";
import { type Body, ok, Refusal, textOf } from "../reply";
import { records } from "../shop";
import { hold } from "./approval-desk";
import { type Books, type HeldOperation, moneyBalance } from "./books";
import { partnersOf } from "./partners";
import { booksOf } from "./records";

const PAGE = 30;
/** From this amount on, users without the permission `finance.approve` need a manager's approval. */
const APPROVAL_THRESHOLD = 50_000_000;

/** Returns the page of `found` that the request's `limit` and `offset` select. */
export function pageOf<T>(c: Ctx, found: readonly T[]) {
  const start = Number(c.req.query("offset")) || 0;
  const end = start + (Number(c.req.query("limit")) || PAGE);
  return { items: found.slice(start, end), total: found.length };
}

/** Whether a day lies in the range of the request's `from` and `to`. */
export function isWithin(c: Ctx, day: string) {
  const { from, to } = c.req.query();
  return (!from || day >= from) && (!to || day <= to);
}

export function partnerOf(c: Ctx, id: unknown) {
  if (!id) return undefined;
  const partner = partnersOf(c.var).find((one) => one.id === id);
  if (!partner) throw new Refusal("NOT_FOUND", "طرف حساب پیدا نشد", 404);
  return partner;
}

export const dayOf = (body: Body) => (isIsoDay(body.effectiveDate) ? body.effectiveDate : todayIso());

export function amountOf(value: unknown): number {
  const amount = Number(value);
  if (!Number.isInteger(amount) || amount <= 0) throw new Refusal("VALIDATION", "مبلغ درست نیست");
  return amount;
}

/** Throws if the account's balance does not cover the amount, unless the account may go negative. */
export function requireMoney(books: Books, accountId: string | undefined, amount: number, purpose: string) {
  const account = books.accounts.find((one) => one.id === accountId);
  if (account && !account.allowNegative && moneyBalance(books, account.id) < amount)
    throw new Refusal("INSUFFICIENT_BALANCE", `موجودی «${account.name}» برای این ${purpose} کافی نیست`, 409);
}

const recordedOf = records("finance-recorded", () => new Map<string, object>());

/** Runs `carryOut` once per idempotency key. A retry gets the first payload again, marked as a duplicate. */
export function recordOnce(c: Ctx, body: Body, message: string, carryOut: () => object) {
  const key = textOf(body.idempotencyKey);
  const recorded = recordedOf(c.var);
  const before = recorded.get(key);
  if (before) return ok(c, { ...before, duplicate: true, replayed: true }, message);
  const payload = carryOut();
  if (key) recorded.set(key, payload);
  return ok(c, payload, message, 201);
}

type Operation = Pick<ApprovalRequest, "kindLabel" | "operation" | "summary" | "financialAccountIds"> & {
  amount: number;
  documentId?: string;
};

/** Runs `record`, or requests a manager's approval first if the amount is large and the user may not approve it. */
export function recordOrHold<T extends object>(
  c: Ctx,
  operation: Operation,
  record: () => T,
  resultOf: (payload: T) => ReturnType<HeldOperation["carryOut"]>,
): object {
  if (operation.amount < APPROVAL_THRESHOLD || holds(c, "finance.approve")) return record();
  const request = hold(booksOf(c.var), c.var.person, operation, () => resultOf(record()));
  return { pendingApproval: true, approvalRequest: request };
}
