import { useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { holdBusiness } from "@/core/session/hold-business";
import type { OrderDetail } from "@/domain/orders/records";
import { listMobileTerminalWorkflows } from "@/features/bank-terminals/context";
import { tm } from "@/features/bank-terminals/kit/messages";
import { haptic } from "@/ui/haptic";
import { useOnOpen } from "@/ui/sheet/use-on-open";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { Toast } from "@/ui/toast";
import { usePendingConfirmation } from "@/ui/use-pending-confirmation";
import { orderKeys } from "../order-keys";
import { useAddOrderPayments, useUpdatePaymentStatus } from "../order-writes";
import type { NewPayment } from "../payment-sheet";
import { orderPosition, settlementWith } from "./order-position";
import { readSettlement } from "./read-settlement";
import { findCollection } from "./terminal-workflow";
import type { OrderView } from "./use-order-view";

type PaymentSheetState = { isOpen: boolean; onOpenChange: (isOpen: boolean) => void };

/** Lets staff record money that they have received. If the order would be overpaid, they have to confirm first. */
export function usePaymentByHand({ order }: OrderView, sheet: PaymentSheetState) {
  const addPayments = useAddOrderPayments();
  const updatePaymentStatus = useUpdatePaymentStatus();
  const held = usePendingConfirmation<NewPayment>();

  const [seenPaymentIds, setSeenPaymentIds] = useState<number[]>([]);
  useOnOpen(sheet.isOpen, () => setSeenPaymentIds(order.payments.map(({ id }) => id)));

  const { submit, isSaving } = useSheetSubmit({
    ...sheet,
    /** Returns false if the payment was not sent, because the user has to confirm it first. */
    send: async (payment: NewPayment, mayExceed: boolean) => {
      const { id } = order;
      const business = holdBusiness();
      const refusal = await terminalRefusal(id);
      if (refusal) {
        Toast.show({ type: "error", text1: refusal });
        throw new Error(refusal);
      }
      business.assertSame();
      const { latest, isOverpaid } = await readSettlement(id, payment.amount);
      if (isOverpaid && !mayExceed) {
        haptic.warning();
        held.hold(payment);
        return false;
      }
      const isUnmarked = latest.paymentStatus !== "PAID" && !latest.salesInvoiceId;
      await addPayments.mutateAsync({ id, payments: [payment], seenPaymentIds });
      // If the refetch failed or is slow, the cached order may lack this payment, so add it if no payment is new. A new
      // one may be this payment, recorded by an earlier try whose reply was lost, and must not count twice.
      const known = queryClient.getQueryData<OrderDetail>(orderKeys.detail(id)) ?? latest;
      const hasNew = known.payments.some((one) => !seenPaymentIds.includes(one.id));
      const { isCovered } = hasNew ? orderPosition(known) : settlementWith(known, payment.amount);
      if (isCovered && isUnmarked && business.isSame()) {
        // Close the sheet even if this fails (a toast tells the user): the payment itself is recorded, and must not be
        // recorded again.
        await updatePaymentStatus.mutateAsync({ id, paymentStatus: "PAID" }).catch(() => {});
      }
      return true;
    },
    onDone: (isRecorded, opened) => {
      if (!isRecorded) return;
      haptic.success();
      opened.close();
    },
  });

  return {
    submitPayment: (payment: NewPayment) => submit(payment, false),
    held,
    /** Whether the payment may already be recorded: one of the same amount has appeared since the sheet opened. */
    isThere: order.payments.some(
      ({ id, amount }) => amount === held.value?.amount && !seenPaymentIds.includes(id),
    ),
    confirm: () => {
      if (held.value) submit(held.value, true);
    },
    isSaving,
  };
}

/** Returns an error text if a card terminal is collecting the same money or this cannot be checked, else null. */
async function terminalRefusal(orderId: number): Promise<string | null> {
  const businessId = useBusinessStore.getState().currentBusinessId;
  if (!businessId) return null;
  try {
    const collection = await findCollection(() => listMobileTerminalWorkflows(businessId), orderId);
    return collection ? tm.collecting : null;
  } catch (error) {
    return getUserFacingErrorMessage(error);
  }
}
