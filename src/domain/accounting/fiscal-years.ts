import { type IsoDay, tehranDayOf, todayIso } from "../dates/jalali";
import type { FiscalYear } from "./records";

/** Both days are inclusive. */
export interface FiscalYearBounds {
  from: IsoDay;
  to: IsoDay;
}

export function fiscalYearBounds(year: Pick<FiscalYear, "startDate" | "endDate">): FiscalYearBounds {
  return { from: tehranDayOf(year.startDate), to: tehranDayOf(year.endDate) };
}

/** Returns the year that the service marks as current, else the one that contains today, else null. */
export function pickCurrentFiscalYear(
  years: readonly FiscalYear[],
  today: IsoDay = todayIso(),
): FiscalYear | null {
  const holdsToday = (year: FiscalYear) => {
    const { from, to } = fiscalYearBounds(year);
    return from <= today && today <= to;
  };
  return years.find((year) => year.isCurrent === true) ?? years.find(holdsToday) ?? null;
}
