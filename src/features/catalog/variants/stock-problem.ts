import { isOperationalBranchIdValid } from "@/records/branches/operational-branch";
import { getVariantInventoryRows, type VariantDraft } from "../product-form/variant-drafts";

/**
 * Returns an error if the stock of a variant cannot be saved. Stock is saved as a change to the branch's current stock,
 * so both the branch and its current stock must be known.
 */
export function findStockProblem(
  variants: VariantDraft[],
  branches: readonly { id: number }[],
): string | undefined {
  const unclear = variants.find((variant) => hasUnclearStock(variant, branches));
  return unclear && `موجودی «${unclear.title}» را بررسی کنید؛ شعبه معتبر و موجودی فعلی باید مشخص باشد.`;
}

function hasUnclearStock(variant: VariantDraft, branches: readonly { id: number }[]): boolean {
  const { id, readOnly, infiniteInventory, inventoryQuantity, inventoryBranchId, branchInventories } =
    variant;
  if (readOnly || infiniteInventory) return false;
  if (inventoryQuantity != null && inventoryBranchId == null && !branchInventories) return true;
  return getVariantInventoryRows(variant).some(({ branchId, quantity, baseline }, index, rows) => {
    if (quantity == null) return false;
    return (
      !(Number.isFinite(quantity) && quantity >= 0) ||
      !isOperationalBranchIdValid(branches, branchId) ||
      rows.findIndex((row) => row.branchId === branchId) < index ||
      (id !== undefined && !Number.isFinite(baseline))
    );
  });
}
