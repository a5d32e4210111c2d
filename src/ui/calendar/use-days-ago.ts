import { useEffect, useEffectEvent, useRef } from "react";
import { daysBetween, type IsoDay } from "@/domain/dates/jalali";
import { useTehranDay } from "./use-tehran-day";

/** Whether a fixed date was picked. "Today" and "yesterday" are relative: after midnight they mean the next date. */
export const isPickedDay = (daysAgo: number) => daysAgo !== 0 && daysAgo !== 1;

/** Returns today's date. After midnight, `onRecount` gets the new count of a picked day, which is now further back. */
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
