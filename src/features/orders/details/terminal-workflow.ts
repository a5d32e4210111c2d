import type { TerminalCheckoutWorkflow } from "@/features/bank-terminals/service-context";

/** Whether the balance of this order is being taken on card terminals. */
export function isCollecting({ request, state }: TerminalCheckoutWorkflow, orderId: number): boolean {
  return request.kind === "EXISTING_ORDER" && request.existingOrderId === orderId && state !== "FINALIZED";
}
