import { useUnusedChequeLeaves } from "../treasury/cheques/cheque-leaves";
import type { LeavesState } from "./cheque-entry";

/** The unused leaves of a bank account, and the chosen one as long as it is among them. */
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
