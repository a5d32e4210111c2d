import { asRecord } from "@/core/errors";
import type { VariantDraft } from "../product-form/variant-drafts";
import type { MagicFormState } from "./review/types";

type Hydration = {
  /** The form as the proposal would leave it, and as it is. */
  next: MagicFormState;
  current: MagicFormState;
  /** Missing for a new product, which has no stock yet. */
  productId?: number;
  /** The server's reply about one branch. */
  loadBranch: (branchId: number) => Promise<unknown>;
};

type BranchInventorySnapshot = { total: number; variants: Map<number, number> };

/**
 * Gives each changed quantity what its branch holds now: the save sends only the difference. Any failure ends the
 * whole, so that no quantity goes out against a stock that nobody has read.
 */
export async function hydrateMagicInventory(hydration: Hydration): Promise<MagicFormState> {
  const { next, current, productId, loadBranch } = hydration;
  const loads = new Map<number, Promise<BranchInventorySnapshot>>();
  const snapshotOf = (branchId: number) => {
    const load = loads.get(branchId) ?? loadBranch(branchId).then(readSnapshot);
    loads.set(branchId, load);
    return load;
  };

  const heldByProduct = async () => {
    const { inventoryQuantity, inventoryBranchId, variants } = next;
    if (inventoryQuantity == null || variants.length > 0 || !isStockChanged(next, current)) return undefined;
    if (!inventoryBranchId) throw new Error("شعبه موجودی را مشخص کنید");
    return productId === undefined ? 0 : (await snapshotOf(inventoryBranchId)).total;
  };
  const withHeld = async (variant: VariantDraft): Promise<VariantDraft> => {
    const { localId, id, title, inventoryQuantity, inventoryBranchId } = variant;
    const before = current.variants.find((one) => one.localId === localId);
    const isChanged = before === undefined || isStockChanged(variant, before);
    if (inventoryQuantity == null || !isChanged) return variant;
    if (!inventoryBranchId) throw new Error(`شعبه موجودی «${title}» را مشخص کنید`);
    const isSaved = productId !== undefined && id !== undefined;
    const inventoryBaseline = isSaved ? ((await snapshotOf(inventoryBranchId)).variants.get(id) ?? 0) : 0;
    return { ...variant, inventoryBaseline };
  };

  const inventoryBaseline = await heldByProduct();
  return { ...next, inventoryBaseline, variants: await Promise.all(next.variants.map(withHeld)) };
}

type Stock = { inventoryQuantity?: number | null; inventoryBranchId?: number | null };

const isStockChanged = (one: Stock, other: Stock) =>
  one.inventoryQuantity !== other.inventoryQuantity || one.inventoryBranchId !== other.inventoryBranchId;

function readSnapshot(reply: unknown): BranchInventorySnapshot {
  const body = asRecord(reply);
  if (!body?.payload || body.success === false) {
    throw new Error("دریافت موجودی فعلی برای اعمال تغییر انجام نشد");
  }
  const inventories = asRecord(body.payload)?.inventories;
  if (!Array.isArray(inventories)) throw new Error("پاسخ موجودی فعلی معتبر نیست");
  const variants = new Map<number, number>();
  let total = 0;
  for (const entry of inventories) {
    const { variantId, quantity: sent } = asRecord(entry) ?? {};
    if (typeof variantId !== "number" || (typeof sent !== "number" && typeof sent !== "string")) {
      throw new Error("اطلاعات موجودی فعلی کامل نیست");
    }
    const quantity = Number(sent);
    if (!Number.isFinite(quantity)) throw new Error("مقدار موجودی فعلی معتبر نیست");
    total += quantity;
    variants.set(variantId, (variants.get(variantId) ?? 0) + quantity);
  }
  return { total, variants };
}
