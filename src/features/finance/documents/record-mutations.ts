/*
 * Hooks that record expenses and purchases through `useRecording`. Each passes a store created
 * once at module level, so what it keeps outlives the component that uses the hook.
 */
import { useQueryClient } from "@tanstack/react-query";
import { refreshStock } from "@/features/inventory/refresh-stock";
import { type ExpenseInput, recordExpense } from "../core/requests/expenses";
import { type PurchaseInput, recordPurchase } from "../core/requests/purchases";
import { keepUnanswered, useRecording } from "../core/use-recording";

const unansweredExpenses = keepUnanswered<ExpenseInput>();
const unansweredPurchases = keepUnanswered<PurchaseInput>();

export const useRecordExpense = () => useRecording(recordExpense, { kept: unansweredExpenses });

export function useRecordPurchase() {
  const client = useQueryClient();
  return useRecording(recordPurchase, {
    kept: unansweredPurchases,
    onRecorded: ({ receiveNow }) => {
      // A purchase whose goods are not received now leaves the stock data as it is.
      if (receiveNow) refreshStock(client);
    },
  });
}
