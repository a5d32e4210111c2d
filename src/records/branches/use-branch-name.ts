import { useBranches } from "./api";

/** Returns the branch name to display. Undefined if unknown, or not needed because the shop has only one branch. */
export function useBranchName(branchId: number | null | undefined): string | undefined {
  const { data: branches = [] } = useBranches();
  return branches.length > 1 ? branches.find(({ id }) => id === branchId)?.name : undefined;
}
