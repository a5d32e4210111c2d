import type { Dispatch, SetStateAction } from "react";
import { useOperationalBranch } from "@/records/branches/use-operational-branch";
import { quantityOf, useBranchStock } from "./branch-stock";
import { type ProductFormValues, withStock } from "./form-values";

/** The product's stock in the selected branch: the typed quantity or, if there is none, the current stock. */
export function useFormStock(
  { branchId: chosen, stock }: ProductFormValues,
  setValues: Dispatch<SetStateAction<ProductFormValues>>,
  /** Undefined for a new product, which has no stock yet, and if the form does not show the stock. */
  productId: number | undefined,
) {
  const branch = useOperationalBranch(chosen);
  const { branchId } = branch;
  const query = useBranchStock(productId, branchId);
  const held = query.data ? quantityOf(query.data) : undefined;
  const typed = stock.find((entry) => entry.branchId === branchId);
  // After a switch back to a branch, its stock loads again. Until then, the typed quantity keeps its old baseline.
  const baseline = held ?? typed?.baseline;
  return {
    ...branch,
    query,
    quantity: typed?.quantity ?? held ?? 0,
    baseline,
    isSet: stock.length > 0,
    /** False if a saved product's stock has not loaded and no quantity was typed. */
    isKnown: typed !== undefined || held !== undefined || productId === undefined,
    setQuantity: (quantity: number) =>
      setValues((now) => ({ ...now, stock: withStock(now.stock, { branchId, quantity, baseline }) })),
    chooseBranch: (id: number) =>
      setValues((now) => ({
        ...now,
        branchId: id,
        // A quantity typed before any branch was chosen was meant for this branch.
        stock: now.stock.map((entry) => (entry.branchId === null ? { ...entry, branchId: id } : entry)),
      })),
  };
}
