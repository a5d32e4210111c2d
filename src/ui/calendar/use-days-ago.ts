import { useEffect, useEffectEvent, useRef } from "react";
import { daysBetween, type IsoDay } from "@/domain/dates/jalali";
import { useTehranDay } from "./use-tehran-day";

/** Whether a fixed date was picked. "Today" and "yesterday" are relative: at midnight they move on to the next date. */
export const isPickedDay = (daysAgo: number) => daysAgo !== 0 && daysAgo !== 1;

/** Returns today's date. After midnight, a picked date is longer ago, so `onRecount` gets its new `daysAgo`. */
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
