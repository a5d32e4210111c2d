import { toIsoDay } from "@/domain/dates/finance-labels";
import { daysBetween, type IsoDay } from "@/domain/dates/jalali";

export const AMOUNT_REQUIRED = "مبلغ را وارد کنید.";
export const AMOUNT_NOT_INTEGER = "مبلغ باید عدد صحیح باشد.";

const DAY_MS = 86_400_000;
const MAX_DESCRIPTION_LENGTH = 1000;

export type FormErrors<Field extends string> = Partial<Record<Field, string>>;
/** The input to send, or the error messages by field. */
export type FormBuildResult<Input, Field extends string> =
  { ok: true; input: Input } | { ok: false; errors: FormErrors<Field> };

export function buildResult<Input, Field extends string>(
  errors: FormErrors<Field>,
  input: () => Input,
): FormBuildResult<Input, Field> {
  return Object.values(errors).some(Boolean) ? { ok: false, errors } : { ok: true, input: input() };
}

/** Whether `changes` alter any value. If not, saving again still counts as a retry. */
export const isRealChange = <Values extends object>(values: Values, changes: Partial<Values>): boolean =>
  JSON.stringify({ ...values, ...changes }) !== JSON.stringify(values);

export function amountError(amount: number): string | undefined {
  if (!Number.isFinite(amount) || amount <= 0) return AMOUNT_REQUIRED;
  return Number.isInteger(amount) ? undefined : AMOUNT_NOT_INTEGER;
}

export function dayBefore(date: Date, days: number): Date {
  return new Date(date.getTime() - days * DAY_MS);
}

/** Returns how many days before `now` the date is, by the calendar in Tehran. */
export function daysAgoOf(date: Date, now: Date): number {
  return daysBetween(toIsoDay(date), toIsoDay(now));
}

/** Returns the day `daysAgo` days before `now`, or undefined for today, which is the service's default. */
export function effectiveDateFor(daysAgo: number, now: Date = new Date()): IsoDay | undefined {
  return daysAgo > 0 ? toIsoDay(dayBefore(now, daysAgo)) : undefined;
}

/** Returns a document's `description` and `effectiveDate`, omitting an empty note and today's date. */
export function noteAndDay(note: string | undefined, daysAgo: number, now: Date) {
  const description = note?.trim().slice(0, MAX_DESCRIPTION_LENGTH);
  const effectiveDate = effectiveDateFor(daysAgo, now);
  return { ...(description && { description }), ...(effectiveDate && { effectiveDate }) };
}
