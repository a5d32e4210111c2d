import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { usePendingConfirmation } from "@/ui/use-pending-confirmation";
import { useReviewPaymentReceipt } from "../order-writes";
import type { ReceiptDecision } from "./payment-receipt-sheet";
import { readSettlement } from "./read-settlement";
import type { OpenSheet } from "./use-open-sheet";
import type { OrderView } from "./use-order-view";

/**
 * Lets staff view, accept and reject the customer's receipts. If the order would be overpaid, they have to confirm
 * first. `opensFirst` opens the first receipt that is waiting for review, once.
 */
export function useReceiptReview(view: OrderView, sheets: OpenSheet, opensFirst: boolean) {
  const { order, pendingReceipt, may } = view;
  const review = useReviewPaymentReceipt();
  const [receiptId, setReceiptId] = useState<number | null>(null);
  const receipt = order.paymentReceipts?.find(({ id }) => id === receiptId) ?? null;
  const held = usePendingConfirmation<ReceiptDecision>();

  const { submit: reviewReceipt, isSubmitting } = useSubmitOnce(
    async (decision: ReceiptDecision, mayExceed: boolean) => {
      try {
        if (decision.action === "ACCEPT" && !mayExceed) {
          const { latest, isOverpaid } = await readSettlement(order.id, receipt?.amount ?? 0);
          const now = latest.paymentReceipts?.find(({ id }) => id === decision.receiptId);
          // If the receipt was accepted in the meantime, the order looks overpaid because its payment is counted twice.
          // Do not ask for confirmation then, because the service will reject the request anyway.
          if (isOverpaid && now?.status === "PENDING_REVIEW") {
            haptic.warning();
            return held.hold(decision);
          }
        }
        await review.mutateAsync({ orderId: order.id, ...decision });
        sheets.close("receipt");
        if (decision.action === "ACCEPT") haptic.success();
        else haptic.warning();
      } catch {
        haptic.error();
      }
    },
  );

  const openReceiptReview = (receipt: { id: number }) => {
    haptic.impact();
    setReceiptId(receipt.id);
    sheets.show("receipt");
  };

  const isFirstOpened = useRef(false);
  const openFirst = useEffectEvent(openReceiptReview);
  const first = opensFirst && may("payments.review_receipts") ? pendingReceipt : null;
  useEffect(() => {
    if (!first || isFirstOpened.current) return;
    isFirstOpened.current = true;
    openFirst(first);
  }, [first]);

  return {
    openReceiptReview,
    sheet: {
      ...sheets.bind("receipt"),
      receipt,
      isSaving: isSubmitting,
      onSubmit: (decision: ReceiptDecision) => void reviewReceipt(decision, false),
    },
    held,
    confirm: () => {
      if (held.value) void reviewReceipt(held.value, true);
    },
  };
}
