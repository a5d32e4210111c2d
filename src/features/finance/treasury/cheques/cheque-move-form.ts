import type { ChequeEvent } from "@/domain/accounting/records";
import { type DateLike, formatJalaliLabel, toDate, toIsoDay } from "@/domain/dates/finance-labels";
import { addDays, type Instant, type IsoDay, todayIso } from "@/domain/dates/jalali";

export const CHEQUE_REASON_MIN_LENGTH = 3;

const REASON_SUGGESTIONS: Readonly<Partial<Record<string, readonly string[]>>> = {
  BOUNCED: ["کسری موجودی", "مغایرت امضا", "دستور عدم پرداخت"],
  RETURNED: ["تسویه نقدی شد", "تعویض با چک دیگر"],
  CANCELLED: ["ثبت اشتباه", "تعویض با چک دیگر"],
};

/** Returns common reasons for moving a cheque to this status. */
export function chequeReasonSuggestions(toStatus: string): readonly string[] {
  return REASON_SUGGESTIONS[toStatus] ?? [];
}

export function isChequeReasonValid(text: string): boolean {
  return text.trim().length >= CHEQUE_REASON_MIN_LENGTH;
}

export interface ChequeDateChoice {
  value: IsoDay;
  label: string;
}

/**
 * Returns the dates offered for a move: today, yesterday, and the due date if it has passed. A move cannot be dated
 * before the cheque's last step, so days before `earliest` are left out.
 */
export function chequeDateChoices(
  now: Instant,
  { dueDate, earliest }: { dueDate?: DateLike; earliest?: DateLike } = {},
): ChequeDateChoice[] {
  const today = todayIso(now);
  const yesterday = addDays(today, -1);
  const dayOf = (date: DateLike) => {
    const instant = toDate(date);
    return instant && toIsoDay(instant);
  };
  const first = dayOf(earliest) ?? "";
  const due = dayOf(dueDate);

  const choices = [{ value: today, label: "امروز" }];
  if (yesterday >= first) choices.push({ value: yesterday, label: "دیروز" });
  if (due && due <= today && due >= first && !choices.some(({ value }) => value === due)) {
    choices.push({ value: due, label: `روز سررسید (${formatJalaliLabel(dueDate, { withYear: false })})` });
  }
  return choices;
}

/** Returns the date of the latest step that has not been reverted, or null. */
export function latestChequeEventDate(
  events: readonly Pick<ChequeEvent, "eventDate" | "reverted">[],
): Date | null {
  return events
    .filter(({ reverted }) => !reverted)
    .map(({ eventDate }) => toDate(eventDate))
    .reduce<Date | null>((latest, date) => (date && (!latest || date > latest) ? date : latest), null);
}
