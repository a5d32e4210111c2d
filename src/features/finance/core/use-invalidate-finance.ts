import { useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import { financeKeys } from "./keys";

/** For after a write: every list, balance and count of the finance area is read again when it is shown. */
export function useInvalidateFinance() {
  const client = useQueryClient();
  return useCallback(() => client.invalidateQueries({ queryKey: financeKeys.all }), [client]);
}
