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

/** What the user took from a review item, for the form to write. */
export type FormMagicPick =
  | { kind: "party" | "supplier" | "customer"; party: FormMagicPerson }
  | { kind: "account"; accountId: string; name: string }
  | { kind: "paidFrom"; accountId: string }
  | { kind: "line"; variant: MagicVariant; quantity: number; unitCost: number | null }
  | { kind: "variant"; lineKey: string; variant: SalesVariant };

export interface FormMagicOption<Value = FormMagicPick> {
  /** Unique within its item. */
  id: string;
  label: string;
  hint?: string;
  value: Value;
}

/** Read, but not surely enough to be written. */
export interface FormMagicReviewItem {
  key: string;
  title: string;
  message: string;
  /** Empty when the user has to see to it on the form itself. */
  options: FormMagicOption[];
}

/** What a reply makes of a form. */
export interface FormMagicPlan<State = unknown> {
  next: State;
  /** The fields by their labels: written, and left as the user had them. */
  filled: string[];
  kept: string[];
  review: FormMagicReviewItem[];
  /** What the form has no place for. */
  notes: string[];
}

export const emptyPlan = <State>(next: State): FormMagicPlan<State> => ({
  next,
  filled: [],
  kept: [],
  review: [],
  notes: [],
});

/** The amount in whole units of the form's currency, or null when there is none or it does not convert. */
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

/** Days from the date to today, negative for a date to come. */
export function daysAgoFromIso(date: string, today: string): number | null {
  return isIsoDay(date) && isIsoDay(today) ? daysBetween(date, today) : null;
}

export function partyReviewMessage({ status, raw, candidates }: PersonMatch, noun: string): string {
  if (status === "CANDIDATES") {
    return `«${raw}»: ${faNumber(candidates?.length ?? 0)} ${noun} با این نام. یکی را انتخاب کنید.`;
  }
  return status === "NONE" ? `«${raw}» در فهرست ${noun}‌ها پیدا نشد. از فرم انتخاب یا ثبت کنید.` : "";
}

/** The persons whom the form can take. */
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
