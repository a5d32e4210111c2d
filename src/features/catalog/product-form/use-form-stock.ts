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
  const { branches, branchId } = branch;
  const query = useBranchStock(productId, branchId);
  const held = query.data ? quantityOf(query.data) : undefined;
  const typed = stock.find((entry) => entry.branchId === branchId);
  // Another branch may have been chosen before the stock of the first had come.
  const uncounted =
    productId === undefined
      ? undefined
      : stock.find((entry) => entry.branchId !== null && entry.baseline === undefined);
  const late = useBranchStock(productId, uncounted?.branchId);
  // What was typed before the branch's stock had come counts from that stock, and from no later one.
  if (uncounted && late.data) {
    const baseline = quantityOf(late.data);
    setValues((now) => ({ ...now, stock: withStock(now.stock, { ...uncounted, baseline }) }));
  }
  return {
    ...branch,
    /** What a saved product has is told for one branch alone. */
    needsBranch: productId !== undefined && branches.length > 1 && branchId === null,
    query,
    quantity: typed?.quantity ?? held ?? 0,
    isSet: stock.length > 0,
    /** False until the server has told the stock of a saved product. */
    isKnown: typed !== undefined || held !== undefined || productId === undefined,
    isBaselineMissing: uncounted !== undefined,
    retryStock: () => void late.refetch(),
    setQuantity: (quantity: number) =>
      setValues((now) => ({ ...now, stock: withStock(now.stock, { branchId, quantity, baseline: held }) })),
    chooseBranch: (id: number) =>
      setValues((now) => ({
        ...now,
        branchId: id,
        // What was typed before a branch was chosen was meant for this one.
        stock: now.stock.map((entry) => (entry.branchId === null ? { ...entry, branchId: id } : entry)),
      })),
  };
}
