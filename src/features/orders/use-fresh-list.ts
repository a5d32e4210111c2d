import type { QueryKey } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback, useRef } from "react";
import { refreshQuietly } from "@/core/query-client";
import type { IsoDay } from "@/domain/dates/jalali";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";

/**
 * For a list that stays mounted while other screens cover it. Refetches the list when the user returns to it, and when
 * a new day begins, in case it stayed open overnight.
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
