import { useQueryClient } from "@tanstack/react-query";
import { recordExpense } from "../core/requests/expenses";
import { recordPurchase } from "../core/requests/purchases";
import { STOCK_KEYS } from "../core/stock-keys";
import { useRecording } from "../core/use-recording";

export const useRecordExpense = () => useRecording(recordExpense);

export function useRecordPurchase() {
  const client = useQueryClient();
  return useRecording(recordPurchase, {
    onRecorded: ({ receiveNow }) => {
      if (!receiveNow) return;
      for (const queryKey of STOCK_KEYS) void client.invalidateQueries({ queryKey });
    },
  });
}
