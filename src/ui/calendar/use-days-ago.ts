import { useEffect, useEffectEvent, useRef } from "react";
import { daysBetween, type IsoDay } from "@/domain/dates/jalali";
import { useTehranDay } from "./use-tehran-day";

/** Today and yesterday are chosen by name and move on with the days; any other day was picked from the calendar. */
export const isPickedDay = (daysAgo: number) => daysAgo !== 0 && daysAgo !== 1;

/** Today, from which a form counts back to its day. After midnight a picked day is another day further back. */
export function useDaysAgo(daysAgo: number, onRecount: (daysAgo: number) => void): IsoDay {
  const today = useTehranDay();
  const countedFrom = useRef(today);
  const recount = useEffectEvent((passed: number) => {
    if (passed > 0 && isPickedDay(daysAgo)) onRecount(daysAgo + passed);
  });
  useEffect(() => {
    const passed = daysBetween(countedFrom.current, today);
    countedFrom.current = today;
    recount(passed);
  }, [today]);
  return today;
}
