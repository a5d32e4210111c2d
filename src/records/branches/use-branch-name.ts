import { useBranches } from "./api";

/** Whose stock is meant. Undefined in a shop with a single branch, where nobody needs to be told. */
export function useBranchName(branchId: number | null | undefined): string | undefined {
  const { data: branches = [] } = useBranches();
  return branches.length > 1 ? branches.find(({ id }) => id === branchId)?.name : undefined;
}
