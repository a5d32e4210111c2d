import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { useReviewPaymentReceipt } from "../order-writes";
import type { ReceiptDecision } from "./payment-receipt-sheet";
import type { OpenSheet } from "./use-open-sheet";
import type { OrderView } from "./use-order-view";

/** Looks at the customer's receipts and decides on them. `opensFirst`: the user came for the one that waits. */
export function useReceiptReview(view: OrderView, sheets: OpenSheet, opensFirst: boolean) {
  const { order, pendingReceipt, may } = view;
  const review = useReviewPaymentReceipt();
  const [receiptId, setReceiptId] = useState<number | null>(null);

  const { submit: reviewReceipt, isSubmitting } = useSubmitOnce(async (decision: ReceiptDecision) => {
    try {
      await review.mutateAsync({ orderId: order.id, ...decision });
      sheets.close("receipt");
      if (decision.action === "ACCEPT") haptic.success();
      else haptic.warning();
    } catch {
      haptic.error();
    }
  });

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
      receipt: order.paymentReceipts?.find(({ id }) => id === receiptId) ?? null,
      isSaving: isSubmitting,
      onSubmit: (decision: ReceiptDecision) => void reviewReceipt(decision),
    },
  };
}
