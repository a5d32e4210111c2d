import { useQueryClient } from "@tanstack/react-query";
import { refreshStock } from "@/features/inventory/refresh-stock";
import { recordExpense } from "../core/requests/expenses";
import { recordPurchase } from "../core/requests/purchases";
import { useRecording } from "../core/use-recording";

export const useRecordExpense = () => useRecording(recordExpense);

export function useRecordPurchase() {
  const client = useQueryClient();
  return useRecording(recordPurchase, {
    onRecorded: ({ receiveNow }) => {
      if (receiveNow) refreshStock(client);
    },
  });
}
