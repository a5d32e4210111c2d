import { useBranches } from "@/records/branches/api";
import {
  isOperationalBranchIdValid,
  resolveDraftOperationalBranchId,
  resolveOperationalBranchState,
} from "@/records/branches/operational-branch";
import { getVariantInventoryRows, type VariantDraft } from "../product-form/variant-drafts";

/** The branch that a variant names, or the only one it has stock in. */
export function ownBranchId(variant: VariantDraft): number | undefined {
  const rows = getVariantInventoryRows(variant);
  return variant.inventoryBranchId ?? (rows.length === 1 ? rows[0].branchId : undefined);
}

/** Where a variant's stock can be typed at once, and whether it can. */
export function useVariantBranch(variant: VariantDraft) {
  const { data, isError, refetch } = useBranches();
  const branches = data ?? [];
  const state = resolveOperationalBranchState(data, isError);
  const rows = getVariantInventoryRows(variant);
  const own = ownBranchId(variant);
  const isSaved = variant.id !== undefined;
  const branchId = isSaved ? own : resolveDraftOperationalBranchId({ branches, currentBranchId: own });
  const row = rows.find((one) => one.branchId === branchId);
  const isUsable = state === "ready" && isOperationalBranchIdValid(branches, branchId);
  return {
    branches,
    state,
    retry: refetch,
    rows,
    branchId,
    row,
    isUsable,
    /** A saved variant's stock counts from what the branch held when it was read. */
    needsEditor: isSaved && (!isUsable || !Number.isFinite(row?.baseline)),
  };
}
