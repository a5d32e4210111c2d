import { useUnusedChequeLeaves } from "../treasury/cheques/cheque-leaves";
import type { LeavesState } from "./cheque-entry";

/** Loads the unused leaves of a bank account. `leafId` is the chosen leaf's id, or null if none of them is chosen. */
export function useChequeLeaves(bankAccountId: string | null, choice: string | null) {
  const query = useUnusedChequeLeaves(bankAccountId);
  const options = query.data ?? [];
  const state: LeavesState = query.data ? "ready" : query.isError ? "error" : "loading";
  return {
    options,
    state,
    error: query.error,
    retry: () => void query.refetch(),
    leafId: options.find(({ id }) => id === choice)?.id ?? null,
  };
}
