import type { Dispatch, SetStateAction } from "react";
import { useBranches } from "@/records/branches/api";
import {
  resolveDraftOperationalBranchId,
  resolveOperationalBranchState,
} from "@/records/branches/operational-branch";
import { quantityOf, useBranchStock } from "./branch-stock";
import type { ProductFormValues } from "./form-values";

/** The stock of the product in the branch that is shown: what was typed for it, else what it holds. */
export function useFormStock(
  { branchId: chosen, stock: typed }: ProductFormValues,
  setValues: Dispatch<SetStateAction<ProductFormValues>>,
  /** Missing for a new product, which has no stock yet, and where none is shown. */
  productId: number | undefined,
) {
  const branches = useBranches();
  const list = branches.data ?? [];
  const branchId = resolveDraftOperationalBranchId({ branches: list, currentBranchId: chosen });
  const { data, refetch } = useBranchStock(productId, branchId);
  const held = data ? quantityOf(data) : undefined;
  const isTypedHere = typed !== null && typed.branchId === branchId;
  const isBaselineMissing =
    isTypedHere && branchId !== null && productId !== undefined && typed.baseline === undefined;
  // What was typed before the branch's stock had come counts from that stock, and from no later one.
  if (isBaselineMissing && held !== undefined) {
    setValues((now) => ({ ...now, stock: { ...typed, baseline: held } }));
  }
  return {
    branches: list,
    state: resolveOperationalBranchState(branches.data, branches.isError),
    retryBranches: () => void branches.refetch(),
    branchId,
    quantity: isTypedHere ? typed.quantity : (held ?? 0),
    isSet: typed !== null,
    /** False until the server has told the stock of a saved product. */
    isKnown: isTypedHere || held !== undefined || productId === undefined,
    isBaselineMissing,
    retryStock: () => void refetch(),
    setQuantity: (quantity: number) =>
      setValues((now) => ({ ...now, stock: { branchId, quantity, baseline: held } })),
    chooseBranch: (id: number) =>
      setValues((now) => ({
        ...now,
        branchId: id,
        // What was typed before a branch was chosen was meant for this one.
        stock: now.stock?.branchId === null ? { ...now.stock, branchId: id } : now.stock,
      })),
  };
}
