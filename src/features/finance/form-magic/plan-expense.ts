import type { IsoDay } from "@/domain/dates/jalali";
import { faNumber } from "@/domain/text/fa-number";
import { emptyPlan, type FormMagicPick, type FormMagicPlan, idReviewOptions, withHint } from "./plan";
import { fillOrKeep, hasParty, planAmount, planDate, planText, reviewPerson } from "./plan-steps";
import { type ExpenseFields, exactValue, type FormMagicResult, type IdMatch } from "./reply";

/** The fields of the expense form that can be filled from a voice note or photos. */
export interface ExpenseMagicState {
  amount: number;
  description: string;
  expenseAccount: { id: string; name: string; generalName: string | null } | null;
  mode: "paid" | "credit";
  chosenPaidFromId: string | null;
  party: { id: string; displayName: string } | null;
  daysAgo: number;
}

interface ExpenseMagicOptions {
  currencyCode: string;
  paidFromIds: ReadonlySet<string>;
  today: IsoDay;
}

type Plan = FormMagicPlan<ExpenseMagicState>;

export function planExpenseMagic(
  state: ExpenseMagicState,
  { fields, source }: FormMagicResult<"expense">,
  { currencyCode, paidFromIds, today }: ExpenseMagicOptions,
): Plan {
  const plan = emptyPlan({ ...state });
  if (fields.kind === "INCOME") {
    plan.notes.push("این سند درآمد است؛ فرم موبایل فقط هزینه ثبت می‌کند. درآمد را از پنل ثبت کنید.");
  }
  planAmount(plan, fields.amount, { from: source.currencyCode, to: currencyCode });
  if (fields.taxAmount && fields.taxAmount > 0) {
    plan.notes.push("مالیات جداگانه خوانده شد؛ فرم موبایل ستون مالیات ندارد و مبلغ همان جمع است.");
  }
  planText(plan, "description", "شرح", fields.description);
  if (fields.account) planExpenseAccount(plan, fields.account);
  if (fields.paidFrom) planPaidFrom(plan, fields.paidFrom, paidFromIds);
  planParty(plan, fields);
  planDate(plan, fields.effectiveDate, today);
  return plan;
}

function planExpenseAccount(plan: Plan, match: IdMatch) {
  const title = "سرفصل هزینه";
  const id = exactValue(match);
  if (plan.next.expenseAccount || id) {
    const expenseAccount = { id: id ?? "", name: match.label ?? match.raw, generalName: null };
    fillOrKeep(plan, title, plan.next.expenseAccount !== null, { expenseAccount });
    return;
  }
  const candidates = (match.status === "CANDIDATES" && match.candidates) || [];
  const options = candidates.map(({ value, label, hint }) =>
    withHint(
      {
        id: value,
        label,
        value: { kind: "account", accountId: value, name: label } satisfies FormMagicPick,
      },
      hint,
    ),
  );
  const message =
    options.length > 0
      ? `«${match.raw}»: ${faNumber(options.length)} سرفصل ممکن است. یکی را انتخاب کنید.`
      : `سرفصلی برای «${match.raw}» پیدا نشد؛ از فرم انتخاب کنید.`;
  plan.review.push({ key: "account", title, message, options });
}

function planPaidFrom(plan: Plan, match: IdMatch, paidFromIds: ReadonlySet<string>) {
  const title = "پرداخت از";
  const id = exactValue(match);
  const isTaken = plan.next.chosenPaidFromId !== null;
  if (isTaken || (id && paidFromIds.has(id))) {
    fillOrKeep(plan, title, isTaken, { chosenPaidFromId: id, mode: "paid" });
    return;
  }
  const options = idReviewOptions(match, paidFromIds).map((option) => ({
    ...option,
    value: { kind: "paidFrom", accountId: option.value } satisfies FormMagicPick,
  }));
  const name = match.status === "EXACT" ? match.label : match.raw;
  const message =
    options.length > 0
      ? `${faNumber(options.length)} حساب ممکن است. یکی را انتخاب کنید.`
      : `حساب «${name}» در این فرم نیست؛ از فرم انتخاب کنید.`;
  plan.review.push({ key: "paidFrom", title, message, options });
}

function planParty(plan: Plan, { party: match, paidFrom }: ExpenseFields) {
  if (!match) return;
  const title = "طرف‌حساب";
  if (plan.next.party) {
    plan.kept.push(title);
    return;
  }
  const person = exactValue(match);
  if (!person) {
    reviewPerson(plan, { match, key: "party", title, noun: "شخص", accepts: hasParty });
    return;
  }
  if (!person.partyId) return;
  fillOrKeep(plan, title, false, { party: { id: person.partyId, displayName: person.name } });
  // The voice note or photos name a person but no account that the money came from, and the user has chosen no account
  // either, so the expense is probably still owed.
  if (!paidFrom && plan.next.mode === "paid" && !plan.next.chosenPaidFromId) {
    fillOrKeep(plan, "نسیه", false, { mode: "credit" });
    plan.notes.push("«نسیه» انتخاب شد، چون حسابی خوانده نشد؛ اگر پول را داده‌اید «پرداخت شد» را بزنید.");
  }
}

export function applyExpensePick(state: ExpenseMagicState, pick: FormMagicPick): ExpenseMagicState {
  switch (pick.kind) {
    case "account":
      return { ...state, expenseAccount: { id: pick.accountId, name: pick.name, generalName: null } };
    case "paidFrom":
      return { ...state, chosenPaidFromId: pick.accountId, mode: "paid" };
    case "party": {
      const { partyId: id, name: displayName } = pick.party;
      return id ? { ...state, party: { id, displayName } } : state;
    }
    default:
      return state;
  }
}
