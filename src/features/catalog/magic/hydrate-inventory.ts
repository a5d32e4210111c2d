import { type BranchStock, quantityOf } from "../product-form/branch-stock";
import { hasActiveVariant, type VariantDraft } from "../product-form/variant-drafts";
import type { MagicFormState } from "./review/types";

type Hydration = {
  /** The form as the proposal would leave it, and as it is. */
  next: MagicFormState;
  current: MagicFormState;
  /** Missing for a new product, which has no stock yet. */
  productId?: number;
  loadBranch: (branchId: number) => Promise<BranchStock>;
};

/**
 * Gives each changed quantity what its branch holds now: the save sends only the difference. Any failure ends the
 * whole, so that no quantity goes out against a stock that nobody has read.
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
