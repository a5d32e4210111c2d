import { useEffect } from "react";
import { useBusinessId, useBusinessStore } from "@/core/session/business-store";
import { useBranches } from "@/records/branches/api";
import {
  isOperationalBranchIdValid,
  resolveDraftOperationalBranchId,
  resolveOperationalBranchState,
  shouldApplyResolvedOperationalBranch,
} from "@/records/branches/operational-branch";
import { readLastBranch } from "./sale-memory";
import { useSellFlowStore } from "./store";

/**
 * Returns the sale's branch and the branches to choose from. Preselects the only branch, or else the branch of the last
 * sale. Without either, the user has to choose.
 */
export function useSaleBranch() {
  const businessId = useBusinessId();
  const { data: branches, isError, refetch } = useBranches();
  const branchId = useSellFlowStore((sale) => sale.branchId);
  const setBranchId = useSellFlowStore((sale) => sale.setBranchId);

  useEffect(() => {
    if (!branches || isOperationalBranchIdValid(branches, branchId)) return;
    let isCurrent = true;
    const resolve = async () => {
      const preferredBranchId = branches.length > 1 ? await readLastBranch(businessId) : null;
      const resolved = resolveDraftOperationalBranchId({
        branches,
        currentBranchId: branchId,
        preferredBranchId,
      });
      const branchIdNow = useSellFlowStore.getState().branchId;
      if (
        isCurrent &&
        useBusinessStore.getState().currentBusinessId === businessId &&
        shouldApplyResolvedOperationalBranch(branchId, branchIdNow, resolved)
      )
        setBranchId(resolved ?? 0);
    };
    // If the branch of the last sale cannot be read, the user has to choose one.
    resolve().catch(() => {});
    return () => {
      isCurrent = false;
    };
  }, [branches, branchId, businessId, setBranchId]);

  return {
    branches: branches ?? [],
    branchId,
    activeBranch: branches?.find(({ id }) => id === branchId) ?? null,
    setBranchId,
    branchState: resolveOperationalBranchState(branches, isError),
    refetchBranches: refetch,
  };
}
