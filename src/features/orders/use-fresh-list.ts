import type { QueryKey } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback, useRef } from "react";
import { refreshQuietly } from "@/core/query-client";
import type { IsoDay } from "@/domain/dates/jalali";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";

/**
 * For a list that stays mounted below what is opened from it: whoever comes back sees what has arrived meanwhile, and
 * whoever has left it open all night sees the orders of the new day.
 */
export function useFreshList(queryKey: QueryKey) {
  const today = useTehranDay();
  const shownDay = useRef<IsoDay>(null);
  useFocusEffect(
    useCallback(() => {
      if (shownDay.current) refreshQuietly({ queryKey });
      shownDay.current = today;
    }, [queryKey, today]),
  );
}
