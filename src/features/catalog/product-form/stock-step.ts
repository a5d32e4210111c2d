import { api } from "@/core/http/api";
import { isInDoubt, readReply } from "@/core/http/reply";
import { anything } from "@/core/http/shape";
import { fetchBranchStock, quantityOf } from "./branch-stock";
import { type CompletedSteps, runProductSaveStep } from "./save-steps";

type StockItem = { productId?: number; variantId?: number; quantity: number; unitId?: number };

export type StockAdjustment = {
  branchId: number;
  action: "increase" | "decrease";
  description: string;
  items: StockItem[];
};

export type StockProgress = {
  completed: CompletedSteps;
  /** Stock changes whose reply was lost, by the key of their step: the server may or may not have applied them. */
  unanswered: Map<string, StockAdjustment>;
};

export const adjustStock = async (adjustment: StockAdjustment) =>
  void readReply(await api.v0.inventory.adjust.post(adjustment), "ثبت موجودی انجام نشد", anything);

export const stockDescription = (productName: string) => `تنظیم موجودی محصول "${productName}"`;

/**
 * Changes the stock of a branch at most once. The endpoint takes no idempotency key, so after a lost reply, the retry
 * first checks the branch's current stock. `heldBefore` is the stock of the first item before the change.
 */
export function runStockStep(
  progress: StockProgress,
  key: string,
  productId: number,
  adjustment: StockAdjustment,
  heldBefore: number,
): Promise<void> {
  return runProductSaveStep(progress.completed, key, async () => {
    if (progress.unanswered.has(key) && (await hasArrived(productId, adjustment, heldBefore))) return;
    progress.unanswered.delete(key);
    await adjustStock(adjustment).catch((error) => {
      if (isInDoubt(error)) progress.unanswered.set(key, adjustment);
      throw error;
    });
  });
}

async function hasArrived(productId: number, { branchId, action, items }: StockAdjustment, before: number) {
  const [{ variantId, quantity }] = items;
  const held = quantityOf(await fetchBranchStock(productId, branchId), variantId);
  const after = action === "increase" ? before + quantity : before - quantity;
  // Checks which stock is closer, not which is equal, because a sale may also have changed the stock in the meantime,
  // though rarely by half of this change or more.
  return Math.abs(held - after) < Math.abs(held - before);
}
