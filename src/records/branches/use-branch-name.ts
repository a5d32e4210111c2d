import { useBranches } from "./api";

/** Returns the branch name to display with stock figures. Undefined if the shop has one branch: it is obvious then. */
export function useBranchName(branchId: number | null | undefined): string | undefined {
  const { data: branches = [] } = useBranches();
  return branches.length > 1 ? branches.find(({ id }) => id === branchId)?.name : undefined;
}
