import type { MoneyAccount } from "@/domain/accounting/records";
import { formatJalaliLabel, toDate, toIsoDay, toPersianNumber } from "@/domain/dates/finance-labels";
import { formatTehranClock } from "@/domain/dates/format-jalali";
import type { IsoDay } from "@/domain/dates/jalali";
import type { TillShift, UnavailableTillShift } from "../treasury/record/till-shifts";

/** The choice "between two shifts": the cash belongs to no shift. */
export const BETWEEN_SHIFTS = "NONE";

export const SHIFT_TAG_WARNING =
  "انتخاب شیفت نقد مورد انتظار همان شیفت را عوض می‌کند. شیفتی را فقط وقتی انتخاب کنید که این وجه واقعاً در همان شیفت و پیش از بستن آن در صندوق از کشو برداشته یا در آن گذاشته شده است؛ وگرنه «بین دو شیفت» را بزنید.";

export function isTillDrawer(account: MoneyAccount | null | undefined): boolean {
  return account?.type === "CASHBOX" && (account.posIds?.length ?? 0) > 0;
}

/** Returns an empty string if neither field has a readable date. */
export function shiftOpenedDay({
  openedDay,
  openedAt,
}: Pick<TillShift, "openedAt" | "openedDay">): IsoDay | "" {
  const [day] = /^\d{4}-\d{2}-\d{2}/.exec(openedDay ?? "") ?? [];
  if (day) return day;
  const opened = toDate(openedDay) ?? toDate(openedAt);
  return opened ? toIsoDay(opened) : "";
}

/** A transfer cannot belong to a shift that was opened after the transfer's day. */
export function isShiftEligible(shift: TillShift, transferDay: IsoDay): boolean {
  return shiftOpenedDay(shift) <= transferDay;
}

export function tillShiftLabel({
  posId,
  posName,
  cashierName,
  openedAt,
}: TillShift | UnavailableTillShift): string {
  const opened = toDate(openedAt);
  return [
    posName || `صندوق ${toPersianNumber(posId)}`,
    cashierName || "صندوقدار",
    opened && `باز از ${formatJalaliLabel(opened, { withYear: false })}، ${formatTehranClock(opened)}`,
  ]
    .filter(Boolean)
    .join(" · ");
}

/**
 * Returns the id of the shift that the cash belongs to, null for "between two shifts", or undefined without a valid
 * choice. Only the user may choose, even if a single shift is open, because the choice changes how much cash is
 * expected when that shift is counted.
 */
export function resolveTransferShift(
  shifts: readonly TillShift[] | null | undefined,
  choice: string | null | undefined,
  transferDay: IsoDay,
): string | null | undefined {
  if (choice === BETWEEN_SHIFTS) return null;
  return shifts?.find((shift) => shift.shiftId === choice && isShiftEligible(shift, transferDay))?.shiftId;
}
