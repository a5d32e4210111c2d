import { useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import { financeKeys } from "./keys";

/** Returns a function to call after a write. It refetches finance data on screen, and the rest when it is shown. */
export function useInvalidateFinance() {
  const client = useQueryClient();
  return useCallback(() => client.invalidateQueries({ queryKey: financeKeys.all }), [client]);
}
