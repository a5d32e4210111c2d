import { useRouter } from "expo-router";
import { useBusinessStore } from "@/core/session/business-store";
import type { OrderDetail } from "@/domain/orders/records";
import { getTerminalServiceAt } from "@/features/bank-terminals/context";
import { tm } from "@/features/bank-terminals/kit/messages";
import { terminalErrorMessage } from "@/features/bank-terminals/kit/terminal-error-message";
import { getBankTerminalRuntimeAvailability } from "@/features/bank-terminals/runtime";
import { keyedTaskQueue } from "@/features/bank-terminals/task-queue";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { Toast } from "@/ui/toast";
import { findCollection } from "./terminal-workflow";

/** Queues `openCheckout` per order, so that reopening an order on a slow connection creates no second checkout. */
const inTurn = keyedTaskQueue();

/** Returns the id of the order's open checkout on this phone, or of a new one if there is none. */
async function openCheckout(businessId: string, { id, branchId }: OrderDetail): Promise<string> {
  const service = await getTerminalServiceAt(businessId, branchId);
  const known = await findCollection(() => service.workflows(), id);
  if (known) return known.id;
  const workflowId = await service.newOperationId();
  await service.createCheckout({
    idempotencyKey: workflowId,
    kind: "EXISTING_ORDER",
    channel: "mobile",
    branchId,
    existingOrderId: id,
  });
  return workflowId;
}

/** Returns `start`, which opens the screen that collects the order's balance on the shop's card terminals. */
export function useTerminalCollection(order: OrderDetail) {
  const router = useRouter();
  const { submit, isSubmitting } = useSubmitOnce(async () => {
    const businessId = useBusinessStore.getState().currentBusinessId;
    const { branchId } = order;
    if (!businessId || !branchId) return;
    if (!getBankTerminalRuntimeAvailability().transportAvailable) {
      Toast.show({ type: "info", text1: tm.nativeRequired });
      return;
    }
    try {
      const workflowId = await inTurn(String(order.id), () => openCheckout(businessId, order));
      router.push({ pathname: "/bank-terminals/checkout", params: { workflowId, branchId } });
    } catch (error) {
      Toast.show({ type: "error", text1: terminalErrorMessage(error) });
    }
  });
  return { start: () => void submit(), isStarting: isSubmitting };
}
