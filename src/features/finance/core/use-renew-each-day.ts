import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef } from "react";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { financeKeys } from "./keys";

/** Refetches finance data after midnight in Tehran, since the days until a cheque is due, for example, change then. */
export function useRenewEachDay() {
  const today = useTehranDay();
  const shown = useRef(today);
  const client = useQueryClient();
  useEffect(() => {
    if (shown.current === today) return;
    shown.current = today;
    // Queries with the day in their key are already loading the new data, so do not restart them.
    void client.invalidateQueries({ queryKey: financeKeys.all }, { cancelRefetch: false });
  }, [today, client]);
}
