import { isOperationalBranchIdValid } from "@/records/branches/operational-branch";
import { useOperationalBranch } from "@/records/branches/use-operational-branch";
import { getVariantInventoryRows, type VariantDraft } from "../product-form/variant-drafts";

/** Returns the branch that is set on the variant or, if none is set, the branch of its only stock entry. */
export function ownBranchId(variant: VariantDraft): number | undefined {
  const rows = getVariantInventoryRows(variant);
  return variant.inventoryBranchId ?? (rows.length === 1 ? rows[0].branchId : undefined);
}

/** Returns the branch whose stock `VariantPricingCard` edits, and whether the stock can be edited there. */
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
    /**
     * True if a saved variant's stock can only be edited in the variant editor. The editor fetches the branch's current
     * stock, from which the change is calculated.
     */
    needsEditor: isSaved && (!isUsable || !Number.isFinite(row?.baseline)),
  };
}
