import { useBranches } from "./api";
import { resolveDraftOperationalBranchId, resolveOperationalBranchState } from "./operational-branch";

export type OperationalBranch = ReturnType<typeof useOperationalBranch>;

/** The branch in which a form moves stock: the only one of the shop, or the chosen one as long as it exists. */
export function useOperationalBranch(chosenId: number | null | undefined) {
  const { data, isError, refetch } = useBranches();
  const branches = data ?? [];
  return {
    branches,
    state: resolveOperationalBranchState(data, isError),
    retryBranches: () => void refetch(),
    /** Null when the user has to choose. */
    branchId: resolveDraftOperationalBranchId({ branches, currentBranchId: chosenId }),
  };
}
