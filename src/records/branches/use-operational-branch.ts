import { useBranches } from "./api";
import { resolveDraftOperationalBranchId, resolveOperationalBranchState } from "./operational-branch";

export type OperationalBranch = ReturnType<typeof useOperationalBranch>;

/** Returns the branch whose stock a form changes: the shop's only branch, or the chosen one as long as it exists. */
export function useOperationalBranch(chosenId: number | null | undefined) {
  const { data, isError, refetch } = useBranches();
  const branches = data ?? [];
  return {
    branches,
    state: resolveOperationalBranchState(data, isError),
    retryBranches: () => void refetch(),
    /** Null if the user has to choose, or while there are no branches to choose from. */
    branchId: resolveDraftOperationalBranchId({ branches, currentBranchId: chosenId }),
  };
}
