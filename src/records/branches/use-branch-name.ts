import { useBranches } from "./api";

/** The name of the branch whose stock is meant. Undefined in a shop with a single branch, where it is obvious. */
export function useBranchName(branchId: number | null | undefined): string | undefined {
  const { data: branches = [] } = useBranches();
  return branches.length > 1 ? branches.find(({ id }) => id === branchId)?.name : undefined;
}
