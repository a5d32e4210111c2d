import { fiscalYearBounds } from "@/domain/accounting/fiscal-years";
import type { FiscalYear } from "@/domain/accounting/records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { addDays, type IsoDay, isoToJalali, jalaliMonthBounds, todayIso } from "@/domain/dates/jalali";

/** The current Jalali year and the previous one, which is closed. */
export function fiscalYears(): FiscalYear[] {
  const { jy } = isoToJalali(todayIso());
  return [jy, jy - 1].map((year) => {
    const isCurrent = year === jy;
    return {
      id: `fiscal-${year}`,
      name: toPersianNumber(year),
      status: isCurrent ? "OPEN" : "CLOSED",
      // The first and the last moment of the year in Tehran.
      startDate: `${addDays(jalaliMonthBounds({ jy: year, jm: 1 }).from, -1)}T20:30:00.000Z`,
      endDate: `${jalaliMonthBounds({ jy: year, jm: 12 }).to}T20:29:59.999Z`,
      isCurrent,
      hasEnded: !isCurrent,
    };
  });
}

const currentFiscalYear = () => fiscalYears()[0];

/** Formats a day like "1405/10/02", as in the service's reports. */
export function jalaliText(day: IsoDay): string {
  const { jy, jm, jd } = isoToJalali(day);
  return [jy, jm, jd].map((part) => String(part).padStart(2, "0")).join("/");
}

/** The first and last day that a report covers. Without `from` and `to`, it covers the current fiscal year. */
export function periodOf({ from, to }: Partial<Record<"from" | "to", string>>) {
  const year = fiscalYearBounds(currentFiscalYear());
  const period = from || to ? { from: from ?? year.from, to: to ?? todayIso() } : year;
  return {
    ...period,
    meta: {
      fromJalali: jalaliText(period.from),
      toJalali: jalaliText(period.to),
      fiscalYearName: currentFiscalYear().name,
    },
  };
}
