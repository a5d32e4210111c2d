import { useMutation, useQueryClient } from "@tanstack/react-query";
import { refreshStock } from "@/features/inventory/refresh-stock";
import { financeKeys } from "../../core/keys";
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
      refreshStock(client);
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
