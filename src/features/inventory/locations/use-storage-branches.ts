/*
 * Filters the branch query to modes other than `OFF`, and reports an error only when no data is
 * held.
 */
import { useBranches } from "@/records/branches/api";

/** The branches that use storage locations. */
export function useStorageBranches() {
  const { data, isLoading, isError, error, refetch } = useBranches();
  const branches = (data ?? []).filter(({ storageLocationMode: mode }) => mode && mode !== "OFF");
  return { branches, isLoading, error: isError && !data ? error : null, refetch };
}
