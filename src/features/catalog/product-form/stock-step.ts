import { api } from "@/core/http/api";
import { fetchBranchStock, readTotalQuantity } from "./branch-stock";
import { type CompletedSteps, isReplyLost, replyOf, runProductSaveStep } from "./save-steps";
import { readVariantInventoryQuantity } from "./variant-drafts";

type StockItem = { productId?: number; variantId?: number; quantity: number; unitId?: number };

export type StockAdjustment = {
  branchId: number;
  action: "increase" | "decrease";
  description: string;
  items: StockItem[];
};

export type StockProgress = {
  completed: CompletedSteps;
  /** Requests whose reply was lost: they may have done their work or not. */
  unanswered: Set<string>;
};

export const stockDescription = (productName: string) => `تنظیم موجودی محصول "${productName}"`;

/**
 * Changes the stock of a branch at most once. The request has no key by which the server would know a repetition, so
 * after a lost reply the branch itself says whether it arrived. `heldBefore` is the stock of the first item before.
 */
export function runStockStep(
  progress: StockProgress,
  key: string,
  productId: number,
  adjustment: StockAdjustment,
  heldBefore: number,
): Promise<void> {
  return runProductSaveStep(progress.completed, key, async () => {
    if (progress.unanswered.has(key) && (await hasArrived(productId, adjustment, heldBefore))) return null;
    const result = await api.v0.inventory.adjust.post(adjustment);
    if (isReplyLost(result.error)) progress.unanswered.add(key);
    else progress.unanswered.delete(key);
    return replyOf(Promise.resolve(result));
  });
}

async function hasArrived(productId: number, { branchId, action, items }: StockAdjustment, before: number) {
  const [{ variantId, quantity }] = items;
  const stock = await fetchBranchStock(productId, branchId);
  const held =
    variantId === undefined ? readTotalQuantity(stock) : readVariantInventoryQuantity(stock, variantId);
  if (held === undefined) throw new Error("دریافت موجودی شعبه ناموفق بود. دوباره تلاش کنید.");
  const after = action === "increase" ? before + quantity : before - quantity;
  // A sale in between moves the stock a little, and seldom by as much as half the change.
  return Math.abs(held - after) < Math.abs(held - before);
}
