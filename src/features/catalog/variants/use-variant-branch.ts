import { isOperationalBranchIdValid } from "@/records/branches/operational-branch";
import { useOperationalBranch } from "@/records/branches/use-operational-branch";
import { getVariantInventoryRows, type VariantDraft } from "../product-form/variant-drafts";

/** The branch that a variant names, or the only one it has stock in. */
export function ownBranchId(variant: VariantDraft): number | undefined {
  const rows = getVariantInventoryRows(variant);
  return variant.inventoryBranchId ?? (rows.length === 1 ? rows[0].branchId : undefined);
}

/** Where a variant's stock can be typed at once, and whether it can. */
export function useVariantBranch(variant: VariantDraft) {
  const rows = getVariantInventoryRows(variant);
  const own = ownBranchId(variant);
  const branch = useOperationalBranch(own);
  const isSaved = variant.id !== undefined;
  const branchId = isSaved ? own : branch.branchId;
  const row = rows.find((one) => one.branchId === branchId);
  const isUsable = isOperationalBranchIdValid(branch.branches, branchId);
  return {
    ...branch,
    rows,
    branchId,
    row,
    isUsable,
    /** A saved variant's stock counts from what the branch held when it was read. */
    needsEditor: isSaved && (!isUsable || !Number.isFinite(row?.baseline)),
  };
}
