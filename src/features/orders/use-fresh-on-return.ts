import type { QueryKey } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback, useRef } from "react";
import { refreshQuietly } from "@/core/query-client";

/** For a list that stays mounted below what is opened from it: whoever comes back sees what has arrived meanwhile. */
export function useFreshOnReturn(queryKey: QueryKey) {
  const isFirstVisit = useRef(true);
  useFocusEffect(
    useCallback(() => {
      if (!isFirstVisit.current) refreshQuietly({ queryKey });
      isFirstVisit.current = false;
    }, [queryKey]),
  );
}
