import { useMutation, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import type { FinanceRecordResult } from "../core/record-result";
import { recordExpense } from "../core/requests/expenses";
import { recordPurchase } from "../core/requests/purchases";
import { recordVoucher } from "../core/requests/vouchers";
import { STOCK_KEYS } from "../core/stock-keys";
import { useInvalidateFinance } from "../core/use-invalidate-finance";

export const useRecordExpense = () => useRecording(recordExpense);
export const useRecordVoucher = () => useRecording(recordVoucher);

export function useRecordPurchase() {
  const client = useQueryClient();
  return useRecording(recordPurchase, ({ receiveNow }) => {
    if (!receiveNow) return;
    for (const queryKey of STOCK_KEYS) void client.invalidateQueries({ queryKey });
  });
}

/** The same input after a failure goes out under the same key, so that a lost reply does not record it twice. */
function useRecording<Input, Document>(
  record: (input: Input, idempotencyKey: string) => Promise<FinanceRecordResult<Document>>,
  onRecorded?: (input: Input) => void,
) {
  const [attempt] = useState(() => new AttemptKey());
  const invalidateFinance = useInvalidateFinance();
  return useMutation({
    mutationFn: (input: Input) => record(input, attempt.of(input)),
    onSuccess: (_result, input) => {
      attempt.done();
      void invalidateFinance();
      onRecorded?.(input);
    },
  });
}
