import { useEffect, useState } from "react";
import { AppState } from "react-native";
import { addDays, type IsoDay, todayIso } from "@/domain/dates/jalali";

/** Today in Tehran. It changes at midnight, and when the app comes back after a night in the background. */
export function useTehranDay(): IsoDay {
  const [today, setToday] = useState(() => todayIso());
  useEffect(() => {
    const renew = () => setToday(todayIso());
    const midnight = Date.parse(`${addDays(today, 1)}T00:00:00+03:30`);
    // One second after midnight: a timer may fire slightly early, and would then still read the old date.
    const timer = setTimeout(renew, midnight - Date.now() + 1000);
    const app = AppState.addEventListener("change", renew);
    return () => {
      clearTimeout(timer);
      app.remove();
    };
  }, [today]);
  return today;
}
