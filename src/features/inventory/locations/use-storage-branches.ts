import { useBranches } from "@/records/branches/api";

/** The branches that keep their goods at coded places. */
export function useStorageBranches() {
  const { data, isLoading, isError, error, refetch } = useBranches();
  const branches = (data ?? []).filter(({ storageLocationMode: mode }) => mode && mode !== "OFF");
  return { branches, isLoading, error: isError && !data ? error : null, refetch };
}
