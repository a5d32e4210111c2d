import { useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useBusinessStore } from "@/core/session/business-store";
import { holdBusiness } from "@/core/session/hold-business";
import { listMobileTerminalWorkflows } from "@/features/bank-terminals/context";
import { tm } from "@/features/bank-terminals/kit/messages";
import { haptic } from "@/ui/haptic";
import { useOnOpen } from "@/ui/sheet/use-on-open";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { Toast } from "@/ui/toast";
import { useHeld } from "@/ui/use-held";
import { useAddOrderPayments, useUpdatePaymentStatus } from "../order-writes";
import type { NewPayment } from "../payment-sheet";
import { settlementWith } from "./order-position";
import { isCollecting } from "./terminal-workflow";
import type { OrderView } from "./use-order-view";

type PaymentSheetState = { isOpen: boolean; onOpenChange: (isOpen: boolean) => void };

/** Records money that staff have taken. More than the order costs is recorded only after a question. */
export function usePaymentByHand({ order }: OrderView, sheet: PaymentSheetState) {
  const addPayments = useAddOrderPayments();
  const updatePaymentStatus = useUpdatePaymentStatus();
  const held = useHeld<NewPayment>();

  const [seenPaymentIds, setSeenPaymentIds] = useState<number[]>([]);
  useOnOpen(sheet.isOpen, () => setSeenPaymentIds(order.payments.map(({ id }) => id)));

  const { submit: addManualPayment, isSaving } = useSheetSubmit({
    ...sheet,
    send: async (payment: NewPayment) => {
      const { id } = order;
      const business = holdBusiness();
      const refusal = await terminalRefusal(id);
      if (refusal) {
        Toast.show({ type: "error", text1: refusal });
        throw new Error(refusal);
      }
      business.assertSame();
      const { isSettled, isOverpaid } = settlementWith(order, payment.amount);
      const isUnmarked = order.paymentStatus !== "PAID" && !order.salesInvoiceId;
      await addPayments.mutateAsync({ id, payments: [payment], seenPaymentIds });
      if ((isSettled || isOverpaid) && isUnmarked && business.isSame()) {
        // The payment is recorded whatever becomes of this: nobody must be led to record it again.
        await updatePaymentStatus.mutateAsync({ id, paymentStatus: "PAID" }).catch(() => {});
      }
    },
  });

  return {
    submitPayment: (payment: NewPayment) => {
      if (!settlementWith(order, payment.amount).isOverpaid) return addManualPayment(payment);
      haptic.warning();
      held.hold(payment);
    },
    held,
    confirm: () => {
      if (held.value) addManualPayment(held.value);
    },
    isSaving,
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
