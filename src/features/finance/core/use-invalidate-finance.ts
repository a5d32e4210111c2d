import { useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import { financeKeys } from "./keys";

/** Returns a function to call after a write: it marks all finance data as stale, and refetches what is on screen. */
export function useInvalidateFinance() {
  const client = useQueryClient();
  return useCallback(() => client.invalidateQueries({ queryKey: financeKeys.all }), [client]);
}
