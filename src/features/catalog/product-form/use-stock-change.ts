import { useRef } from "react";
import { isInDoubt } from "@/core/http/reply";
import type { NormalizedProduct } from "@/domain/catalog/product-record";
import { fetchBranchStock, quantityOf } from "./branch-stock";
import { stockChange } from "./save-steps";
import { adjustStock, stockDescription } from "./stock-step";

type StockChange = {
  branchId: number;
  /** Undefined for a product without active variants. */
  variantId: number | undefined;
  held: number;
  wanted: number;
};

/**
 * Returns a function that changes a branch's stock from `held` to `wanted`. The server would count a repeated request
 * again, so after a lost reply, the retry fetches the branch's current stock and sends only what is left to change.
 */
export function useStockChange({ id: productId, name, unit }: NormalizedProduct) {
  const mayHaveArrived = useRef(false);
  return async ({ branchId, variantId, held, wanted }: StockChange): Promise<void> => {
    const present = mayHaveArrived.current
      ? quantityOf(await fetchBranchStock(productId, branchId), variantId)
      : held;
    const { action, quantity } = stockChange(wanted, present);
    if (quantity === 0) return;
    const item =
      variantId === undefined ? { productId, quantity } : { variantId, quantity, unitId: unit?.id };
    const body = { branchId, action, description: stockDescription(name), items: [item] };
    try {
      await adjustStock(body);
      mayHaveArrived.current = false;
    } catch (error) {
      mayHaveArrived.current = isInDoubt(error);
      throw error;
    }
  };
}
