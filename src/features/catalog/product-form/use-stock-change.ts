import { useRef } from "react";
import { type ApiResult, api } from "@/core/http/api";
import type { NormalizedProduct } from "@/domain/catalog/product-record";
import { quantityOf } from "./access-lines";
import { fetchBranchStock } from "./branch-stock";
import { isReplyLost, stockChange } from "./save-steps";
import { stockDescription } from "./stock-step";

type StockChange = {
  branchId: number;
  /** The product as a whole when left out. */
  variantId: number | undefined;
  held: number;
  wanted: number;
};

/**
 * Sends the way from the stock that a branch holds to the one that is wanted. The server would count a repetition
 * again, so after a lost reply the branch itself says what is left to change.
 */
export function useStockChange({ id: productId, name, unit }: NormalizedProduct) {
  const mayHaveArrived = useRef(false);
  return async ({ branchId, variantId, held, wanted }: StockChange): Promise<ApiResult<unknown>> => {
    const present = mayHaveArrived.current
      ? quantityOf(await fetchBranchStock(productId, branchId), variantId)
      : held;
    if (present === undefined) throw new Error("دریافت موجودی شعبه ناموفق بود. دوباره تلاش کنید.");
    const { action, quantity } = stockChange(wanted, present);
    if (quantity === 0) return { data: null, error: null, status: 200 };
    const item =
      variantId === undefined ? { productId, quantity } : { variantId, quantity, unitId: unit?.id };
    const body = { branchId, action, description: stockDescription(name), items: [item] };
    const result = await api.v0.inventory.adjust.post(body);
    mayHaveArrived.current = isReplyLost(result.error);
    return result;
  };
}
