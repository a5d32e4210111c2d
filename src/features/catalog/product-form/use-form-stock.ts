import type { Dispatch, SetStateAction } from "react";
import { useOperationalBranch } from "@/records/branches/use-operational-branch";
import { quantityOf, useBranchStock } from "./branch-stock";
import { type ProductFormValues, withStock } from "./form-values";

/** The stock of the product in the branch that is shown: what was typed for it, else what it holds. */
export function useFormStock(
  { branchId: chosen, stock }: ProductFormValues,
  setValues: Dispatch<SetStateAction<ProductFormValues>>,
  /** Missing for a new product, which has no stock yet, and where none is shown. */
  productId: number | undefined,
) {
  const branch = useOperationalBranch(chosen);
  const { branchId } = branch;
  const query = useBranchStock(productId, branchId);
  const held = query.data ? quantityOf(query.data) : undefined;
  const typed = stock.find((entry) => entry.branchId === branchId);
  // Back in a branch, its stock is on its way again: what was typed there goes on counting from the one seen before.
  const baseline = held ?? typed?.baseline;
  return {
    ...branch,
    query,
    quantity: typed?.quantity ?? held ?? 0,
    isSet: stock.length > 0,
    /** False until the server has told the stock of a saved product. */
    isKnown: typed !== undefined || held !== undefined || productId === undefined,
    setQuantity: (quantity: number) =>
      setValues((now) => ({ ...now, stock: withStock(now.stock, { branchId, quantity, baseline }) })),
    chooseBranch: (id: number) =>
      setValues((now) => ({
        ...now,
        branchId: id,
        // What was typed before a branch was chosen was meant for this one.
        stock: now.stock.map((entry) => (entry.branchId === null ? { ...entry, branchId: id } : entry)),
      })),
  };
}
