import { daysBetween, isIsoDay } from "@/domain/dates/jalali";
import { toBoundaryDecimal } from "@/domain/money/boundary";
import { faNumber } from "@/domain/text/fa-number";
import type {
  FormMagicCandidate,
  FormMagicPerson,
  IdMatch,
  MagicVariant,
  PersonMatch,
  SalesVariant,
} from "./reply";

/** The option that the user picked in a review item, to be written into the form. */
export type FormMagicPick =
  | { kind: "party" | "supplier" | "customer"; party: FormMagicPerson }
  | { kind: "account"; accountId: string; name: string }
  | { kind: "paidFrom"; accountId: string }
  | { kind: "line"; variant: MagicVariant; quantity: number; unitCost: number | null }
  | { kind: "variant"; lineKey: string; variant: SalesVariant };

export interface FormMagicOption<Value = FormMagicPick> {
  /** Unique within its review item. */
  id: string;
  label: string;
  hint?: string;
  value: Value;
}

/** A value that was read but has no certain match, or does not fit the form, so the user has to decide. */
export interface FormMagicReviewItem {
  key: string;
  title: string;
  message: string;
  /** Empty if there is nothing to pick from. The user then has to fill in the field in the form. */
  options: FormMagicOption[];
}

/** The form's new values after a response (`next`), and what to tell the user about them. */
export interface FormMagicPlan<State = unknown> {
  next: State;
  /** Short labels for what was filled in: the names of fields, and the number of added lines. */
  filled: string[];
  /** The labels of the fields that stay unchanged because the user had already filled them. */
  kept: string[];
  review: FormMagicReviewItem[];
  /** Remarks for the user, for example on values that the form has no field for. */
  notes: string[];
}

export const emptyPlan = <State>(next: State): FormMagicPlan<State> => ({
  next,
  filled: [],
  kept: [],
  review: [],
  notes: [],
});

/** The amount in whole units of the form's currency, or null if it is missing, not positive or not convertible. */
export function toFormAmount(
  amount: number | null | undefined,
  currencyCode: string,
  formCurrencyCode: string,
): number | null {
  if (typeof amount !== "number" || !Number.isFinite(amount) || amount <= 0) return null;
  const [from, to] = [currencyCode, formCurrencyCode].map((code) => code.trim().toUpperCase());
  if (from === to) return Math.round(amount);
  if (![from, to].every((code) => code === "IRR" || code === "TMN")) return null;
  try {
    const converted = Number(toBoundaryDecimal(amount, from, to, { decimals: 0, rounding: "halfUp" }));
    return Number.isFinite(converted) && converted > 0 ? converted : null;
  } catch {
    return null;
  }
}

/** Days from the date to today: negative for a future date, null if either date is invalid. */
export function daysAgoFromIso(date: string, today: string): number | null {
  return isIsoDay(date) && isIsoDay(today) ? daysBetween(date, today) : null;
}

export function partyReviewMessage({ status, raw, candidates }: PersonMatch, noun: string): string {
  if (status === "CANDIDATES") {
    return `«${raw}»: ${faNumber(candidates?.length ?? 0)} ${noun} با این نام. یکی را انتخاب کنید.`;
  }
  return status === "NONE" ? `«${raw}» در فهرست ${noun}‌ها پیدا نشد. از فرم انتخاب یا ثبت کنید.` : "";
}

/** The candidates that the form accepts, as options for a review item. */
export function partyReviewOptions(
  match: PersonMatch,
  accepts: (person: FormMagicPerson) => boolean,
): FormMagicOption<FormMagicPerson>[] {
  return candidatesOf(match)
    .filter(({ value }) => accepts(value))
    .map(({ value, label, hint }, index) =>
      withHint(
        { id: value.partyId ?? String(value.customerId ?? index), label, value },
        hint ?? value.mobile,
      ),
    );
}

export function idReviewOptions(match: IdMatch, allowedIds: ReadonlySet<string>): FormMagicOption<string>[] {
  return candidatesOf(match)
    .filter(({ value }) => allowedIds.has(value))
    .map(({ value, label, hint }) => withHint({ id: value, label, value }, hint));
}

const candidatesOf = <Value>(match: {
  status: string;
  candidates?: FormMagicCandidate<Value>[] | null;
}): FormMagicCandidate<Value>[] => (match.status === "CANDIDATES" ? (match.candidates ?? []) : []);

export const withHint = <Option extends object>(option: Option, hint: string | null | undefined) =>
  hint ? { ...option, hint } : option;

export function planSummary({ filled, review }: Pick<FormMagicPlan, "filled" | "review">): string {
  const parts = [
    filled.length > 0 && `${faNumber(filled.length)} فیلد پر شد`,
    review.length > 0 && `${faNumber(review.length)} مورد نیاز به بررسی`,
  ];
  return parts.filter(Boolean).join("، ") || "چیز تازه‌ای برای پر کردن پیدا نشد";
}
