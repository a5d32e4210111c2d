import { afterRelease } from "@/features/bank-terminals/payment/release-payment";
import type { TerminalCheckoutWorkflow } from "@/features/bank-terminals/service-context";

/** Returns the order's open checkout on card terminals, if any. If it is being closed, waits, then checks again. */
export async function findCollection(
  readWorkflows: () => Promise<TerminalCheckoutWorkflow[]>,
  orderId: number,
): Promise<TerminalCheckoutWorkflow | undefined> {
  const find = async () => (await readWorkflows()).find((workflow) => isCollecting(workflow, orderId));
  const found = await find();
  const release = found && afterRelease(found.id);
  if (!release) return found;
  await release;
  return find();
}

function isCollecting({ request, state }: TerminalCheckoutWorkflow, orderId: number): boolean {
  return request.kind === "EXISTING_ORDER" && request.existingOrderId === orderId && state !== "FINALIZED";
}
