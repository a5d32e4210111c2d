import {
  daysAgoFromIso,
  type FormMagicPick,
  type FormMagicPlan,
  partyReviewMessage,
  partyReviewOptions,
  toFormAmount,
} from "./plan";
import type { FormMagicPerson, PersonMatch } from "./reply";

/** Applies the changes, unless the user has already filled in the field (`isTaken`). */
export function fillOrKeep<State>(
  plan: FormMagicPlan<State>,
  label: string,
  isTaken: boolean,
  changes: Partial<State>,
) {
  if (isTaken) {
    plan.kept.push(label);
    return;
  }
  Object.assign(plan.next as object, changes);
  plan.filled.push(label);
}

type Currencies = { from: string; to: string };

export function planAmount(
  plan: FormMagicPlan<{ amount: number }>,
  amount: number | null | undefined,
  { from, to }: Currencies,
) {
  const converted = toFormAmount(amount, from, to);
  if (converted !== null) {
    fillOrKeep(plan, "مبلغ", plan.next.amount > 0, { amount: converted });
  } else if (amount && amount > 0) {
    const message = "واحد پول مبلغ خوانده‌شده با فرم یکی نیست؛ مبلغ را خودتان وارد کنید.";
    plan.review.push({ key: "amount", title: "مبلغ", message, options: [] });
  }
}

export function planDate(
  plan: FormMagicPlan<{ daysAgo: number }>,
  date: string | null | undefined,
  today: string,
) {
  const daysAgo = date ? (daysAgoFromIso(date, today) ?? 0) : 0;
  if (daysAgo > 0) fillOrKeep(plan, "تاریخ", plan.next.daysAgo !== 0, { daysAgo });
  if (daysAgo < 0) plan.notes.push("تاریخ خوانده‌شده در آینده است؛ این فرم فقط امروز و گذشته را می‌گیرد.");
}

export function planText<Member extends string>(
  plan: FormMagicPlan<Record<Member, string>>,
  member: Member,
  label: string,
  text: string | null | undefined,
) {
  const read = text?.trim();
  if (!read) return;
  const changes: Partial<Record<Member, string>> = {};
  changes[member] = read;
  fillOrKeep(plan, label, plan.next[member].trim() !== "", changes);
}

/**
 * Adds a note that names the products that were already in the form. The user may have repeated them only to correct
 * something else, but now they count twice.
 */
export function noteRepeated(plan: FormMagicPlan<unknown>, names: readonly string[]) {
  if (names.length === 0) return;
  const products = [...new Set(names)].map((name) => `«${name}»`).join("، ");
  plan.notes.push(`${products} از پیش در فرم بود و دوباره اضافه شد؛ تعداد را ببینید.`);
}

type PersonReview = {
  match: PersonMatch;
  key: "party" | "supplier" | "customer";
  title: string;
  noun: string;
  accepts: (person: FormMagicPerson) => boolean;
};

/** Adds a review item that asks which of several people is meant, or says that nobody was found. */
export function reviewPerson(
  plan: FormMagicPlan<unknown>,
  { match, key, title, noun, accepts }: PersonReview,
) {
  plan.review.push({
    key,
    title,
    message: partyReviewMessage(match, noun),
    options: partyReviewOptions(match, accepts).map((option) => ({
      ...option,
      value: { kind: key, party: option.value } satisfies FormMagicPick,
    })),
  });
}

export const hasParty = ({ partyId }: FormMagicPerson) => partyId !== null;

/** Adds a review item for a person who was found among the customers but has no account with the shop yet. */
export function reviewPersonWithoutParty(
  plan: FormMagicPlan<unknown>,
  key: string,
  title: string,
  { name }: FormMagicPerson,
) {
  plan.review.push({
    key,
    title,
    message: `«${name}» هنوز طرف‌حساب ندارد؛ از فرم انتخاب کنید.`,
    options: [],
  });
}
