import { type BranchStock, quantityOf } from "../product-form/branch-stock";
import { hasActiveVariant, type VariantDraft } from "../product-form/variant-drafts";
import type { MagicFormState } from "./review/types";

type Hydration = {
  /** The form with the accepted changes. `current` is the form without them. */
  next: MagicFormState;
  current: MagicFormState;
  /** Missing for a new product, which has no stock yet. */
  productId?: number;
  loadBranch: (branchId: number) => Promise<BranchStock>;
};

/**
 * Sets the `inventoryBaseline` of each changed quantity to the branch's current stock, as saving sends only the
 * difference. Throws if a branch is not selected or its stock cannot be loaded, because the difference would be wrong.
 */
export async function hydrateMagicInventory(hydration: Hydration): Promise<MagicFormState> {
  const { next, current, productId, loadBranch } = hydration;
  const loads = new Map<number, Promise<BranchStock>>();
  const stockIn = (branchId: number) => {
    const load = loads.get(branchId) ?? loadBranch(branchId);
    loads.set(branchId, load);
    return load;
  };

  const heldByProduct = async () => {
    const { inventoryQuantity, inventoryBranchId, variants } = next;
    if (inventoryQuantity == null || hasActiveVariant(variants) || !isStockChanged(next, current))
      return undefined;
    if (!inventoryBranchId) throw new Error("شعبه موجودی را مشخص کنید");
    return productId === undefined ? 0 : quantityOf(await stockIn(inventoryBranchId));
  };
  const withHeld = async (variant: VariantDraft): Promise<VariantDraft> => {
    const { localId, id, title, inventoryQuantity, inventoryBranchId } = variant;
    const before = current.variants.find((one) => one.localId === localId);
    const isChanged = before === undefined || isStockChanged(variant, before);
    if (inventoryQuantity == null || !isChanged) return variant;
    if (!inventoryBranchId) throw new Error(`شعبه موجودی «${title}» را مشخص کنید`);
    const isSaved = productId !== undefined && id !== undefined;
    const inventoryBaseline = isSaved ? quantityOf(await stockIn(inventoryBranchId), id) : 0;
    return { ...variant, inventoryBaseline };
  };

  const inventoryBaseline = await heldByProduct();
  return { ...next, inventoryBaseline, variants: await Promise.all(next.variants.map(withHeld)) };
}

type Stock = { inventoryQuantity?: number | null; inventoryBranchId?: number | null };

const isStockChanged = (one: Stock, other: Stock) =>
  one.inventoryQuantity !== other.inventoryQuantity || one.inventoryBranchId !== other.inventoryBranchId;
