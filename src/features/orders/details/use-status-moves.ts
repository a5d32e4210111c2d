/*
 * Sends status changes for an order and reports success for a short moment. Confirming an order
 * whose money is covered but which is not marked as paid takes two requests, first the payment
 * status and then the order status, and a failure of the first prevents the second.
 */
import { useEffect, useState } from "react";
import { codeOf } from "@/core/http/reply";
import { holdBusiness } from "@/core/session/hold-business";
import { DEPOSIT_SETTLEMENT_REQUIRED } from "@/domain/orders/deposit";
import type { OrderStatus } from "@/domain/orders/status";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { useUpdateOrderStatus, useUpdatePaymentStatus } from "../order-writes";
import type { OrderView } from "./use-order-view";

const SUCCESS_MS = 1200;

/**
 * Returns `moveOrderStatus`, which changes the order's status, and the state of that change. `moveOrderStatus` calls
 * `onDepositHeld` if the deposit must be settled before the order can be cancelled.
 */
export function useStatusMoves(view: OrderView, onDepositHeld: () => void) {
  const { order, isCovered, may } = view;
  const updateStatus = useUpdateOrderStatus();
  const updatePaymentStatus = useUpdatePaymentStatus();
  const [isSuccess, setIsSuccess] = useState(false);

  // A second success within the 1200 ms does not extend the time, because the state is already
  // true and the effect does not run again.
  useEffect(() => {
    if (!isSuccess) return;
    const timer = setTimeout(() => setIsSuccess(false), SUCCESS_MS);
    return () => clearTimeout(timer);
  }, [isSuccess]);

  const flashSuccess = () => {
    haptic.success();
    setIsSuccess(true);
  };

  const { submit, isSubmitting } = useSubmitOnce(async (status: OrderStatus) => {
    const { id } = order;
    const business = holdBusiness();
    // Without the permission to record payments, the order is still confirmed, but its payment
    // status stays as it was.
    const isUnmarked = order.paymentStatus !== "PAID" && isCovered && may("payments.record");
    try {
      if (status === "CONFIRMED" && isUnmarked) {
        await updatePaymentStatus.mutateAsync({ id, paymentStatus: "PAID" });
        // The user may have switched to another business while the first request was running, so
        // this is checked before the second.
        business.assertSame();
      }
      await updateStatus.mutateAsync({ id, status });
      flashSuccess();
    } catch (error) {
      haptic.error();
      if (status === "CANCELLED" && codeOf(error) === DEPOSIT_SETTLEMENT_REQUIRED) onDepositHeld();
    }
  });
  return { moveOrderStatus: (status: OrderStatus) => void submit(status), isSaving: isSubmitting, isSuccess };
}
