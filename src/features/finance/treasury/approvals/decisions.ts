import { useMutation, useQueryClient } from "@tanstack/react-query";
import { refreshStock } from "@/features/inventory/refresh-stock";
import { financeKeys } from "../../core/keys";
import { useInvalidateFinance } from "../../core/use-invalidate-finance";
import { approveApproval, rejectApproval } from "./api";

/**
 * Returns a function that refetches the approval requests. Call it after a failed decision, because the request may
 * already have been decided, by another user or by an earlier attempt whose response was lost.
 */
function useRefetchApprovals() {
  const client = useQueryClient();
  return () => void client.invalidateQueries({ queryKey: financeKeys.approvals() });
}

export function useApproveApproval() {
  const client = useQueryClient();
  const invalidateFinance = useInvalidateFinance();
  const readAgain = useRefetchApprovals();
  return useMutation({
    mutationFn: approveApproval,
    onSuccess: () => {
      void invalidateFinance();
      refreshStock(client);
    },
    onError: readAgain,
  });
}

export function useRejectApproval() {
  const invalidateFinance = useInvalidateFinance();
  const readAgain = useRefetchApprovals();
  return useMutation({
    mutationFn: ({ approvalId, reason }: { approvalId: string; reason: string }) =>
      rejectApproval(approvalId, reason),
    onSuccess: () => void invalidateFinance(),
    onError: readAgain,
  });
}
