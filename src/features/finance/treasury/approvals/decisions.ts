import { useMutation, useQueryClient } from "@tanstack/react-query";
import { financeKeys } from "../../core/keys";
import { STOCK_KEYS } from "../../core/stock-keys";
import { useInvalidateFinance } from "../../core/use-invalidate-finance";
import { approveApproval, rejectApproval } from "./api";

/** A decision fails also because it was taken before: by somebody else, or by a try whose reply was lost. */
function useReadAgain() {
  const client = useQueryClient();
  return () => void client.invalidateQueries({ queryKey: financeKeys.approvals() });
}

export function useApproveApproval() {
  const client = useQueryClient();
  const invalidateFinance = useInvalidateFinance();
  const readAgain = useReadAgain();
  return useMutation({
    mutationFn: approveApproval,
    onSuccess: () => {
      void invalidateFinance();
      for (const queryKey of STOCK_KEYS) void client.invalidateQueries({ queryKey });
    },
    onError: readAgain,
  });
}

export function useRejectApproval() {
  const invalidateFinance = useInvalidateFinance();
  const readAgain = useReadAgain();
  return useMutation({
    mutationFn: ({ approvalId, reason }: { approvalId: string; reason: string }) =>
      rejectApproval(approvalId, reason),
    onSuccess: () => void invalidateFinance(),
    onError: readAgain,
  });
}
