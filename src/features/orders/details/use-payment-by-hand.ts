import { getUserFacingErrorMessage } from "@/core/errors";
import { useBusinessStore } from "@/core/session/business-store";
import { listMobileTerminalWorkflows } from "@/features/bank-terminals/context";
import { tm } from "@/features/bank-terminals/kit/messages";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { useHeld } from "@/ui/use-held";
import { useAddOrderPayments, useUpdatePaymentStatus } from "../order-writes";
import type { NewPayment } from "../payment-sheet";
import { settlementWith } from "./order-position";
import { isCollecting } from "./terminal-workflow";
import type { OrderView } from "./use-order-view";

/** Records money that staff have taken. More than the order costs is recorded only after a question. */
export function usePaymentByHand({ order }: OrderView) {
  const addPayments = useAddOrderPayments();
  const updatePaymentStatus = useUpdatePaymentStatus();
  const held = useHeld<NewPayment>();

  const { submit: addManualPayment, isSubmitting } = useSubmitOnce(async (payment: NewPayment) => {
    const { id } = order;
    const refusal = await terminalRefusal(id);
    if (refusal) {
      haptic.error();
      Toast.show({ type: "error", text1: refusal });
      return;
    }
    const { isSettled, isOverpaid } = settlementWith(order, payment.amount);
    const isUnmarked = order.paymentStatus !== "PAID" && !order.salesInvoiceId;
    try {
      await addPayments.mutateAsync({ id, payments: [payment] });
      if ((isSettled || isOverpaid) && isUnmarked) {
        await updatePaymentStatus.mutateAsync({ id, paymentStatus: "PAID" });
      }
      haptic.success();
    } catch {
      haptic.error();
    }
  });

  return {
    submitPayment: (payment: NewPayment) => {
      if (!settlementWith(order, payment.amount).isOverpaid) return void addManualPayment(payment);
      haptic.warning();
      held.hold(payment);
    },
    held,
    confirm: () => {
      if (held.value) void addManualPayment(held.value);
    },
    isSaving: isSubmitting,
  };
}

/** Why no money may be written down now: a card terminal may be taking the same money. */
async function terminalRefusal(orderId: number): Promise<string | null> {
  const businessId = useBusinessStore.getState().currentBusinessId;
  if (!businessId) return null;
  try {
    const workflows = await listMobileTerminalWorkflows(businessId);
    return workflows.some((workflow) => isCollecting(workflow, orderId)) ? tm.contextLocked : null;
  } catch (error) {
    return getUserFacingErrorMessage(error);
  }
}
