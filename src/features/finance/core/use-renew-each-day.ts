import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef } from "react";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { financeKeys } from "./keys";

/** What the service counts from today, such as the days to a cheque's due day, is old news after midnight. */
export function useRenewEachDay() {
  const today = useTehranDay();
  const shown = useRef(today);
  const client = useQueryClient();
  useEffect(() => {
    if (shown.current === today) return;
    shown.current = today;
    // What asks for the new day by itself is on its way already.
    void client.invalidateQueries({ queryKey: financeKeys.all }, { cancelRefetch: false });
  }, [today, client]);
}
