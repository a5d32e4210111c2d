import { useMutation, useQueryClient } from "@tanstack/react-query";
import { STOCK_KEYS } from "../../core/stock-keys";
import { useInvalidateFinance } from "../../core/use-invalidate-finance";
import { approveApproval, rejectApproval } from "./api";

export function useApproveApproval() {
  const client = useQueryClient();
  const invalidateFinance = useInvalidateFinance();
  return useMutation({
    mutationFn: approveApproval,
    onSuccess: () => {
      void invalidateFinance();
      for (const queryKey of STOCK_KEYS) void client.invalidateQueries({ queryKey });
    },
  });
}

export function useRejectApproval() {
  const invalidateFinance = useInvalidateFinance();
  return useMutation({
    mutationFn: ({ approvalId, reason }: { approvalId: string; reason: string }) =>
      rejectApproval(approvalId, reason),
    onSuccess: () => void invalidateFinance(),
  });
}
