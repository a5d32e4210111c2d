import { useEffect, useState } from "react";
import { useStore } from "zustand";
import { useBusinessId } from "@/core/session/business-store";
import type { OrderReturnInfo, OrderReturnInfoLine } from "@/domain/orders/records";
import { orderPosition } from "@/features/orders/details/order-position";
import { returnedCount, useOrder } from "@/features/orders/order-queries";
import { useMoneyDisplay } from "@/money/money-display";
import { useAvailablePaymentMethods } from "@/records/payment-methods/api";
import { Toast } from "@/ui/toast";
import { useIsUnderWay } from "../command-under-way";
import { returnDraftKeyFor } from "../draft";
import { createReturnDraft } from "./return-draft";
import { refundOf, unpaidAmount } from "./returned-lines";

export const returnSlot = (businessId: string | null, orderId: number) =>
  `return:${businessId ?? ""}:${orderId}`;

export type ReturnForm = ReturnType<typeof useReturnForm>;

/** The state of the form for returning items of an order. */
export function useReturnForm(info: OrderReturnInfo) {
  const businessId = useBusinessId();
  const slot = returnSlot(businessId, info.id);
  const [opened] = useState(info);
  const returnedBefore = returnedCount(opened);
  const [draft] = useState(() =>
    createReturnDraft(returnDraftKeyFor(businessId, info.id), returnedBefore, tellOutdated),
  );
  const { isLoaded, fields } = useStore(draft.state);
  const { methods } = useAvailablePaymentMethods();
  const refundPaymentMethodId = methods.find(({ id }) => id === fields.refundPaymentMethodId)?.id;

  const { data: order, isLoading: isOrderLoading } = useOrder(info.id);
  const isPaid = order !== undefined && orderPosition(order).isPaymentClosed;
  // In a paid order, earlier refunds may exceed the value of the returned items. That difference is not a debt.
  const unpaid = isPaid ? 0 : unpaidAmount(info, order);
  const { ready, precisionOf } = useMoneyDisplay();
  // Keep 4 decimals until the currency's precision is known, so that nothing is rounded away.
  const decimals = (ready ? precisionOf(info.currencyCode) : null) ?? 4;
  const refundFor = (items: readonly OrderReturnInfoLine[]) => refundOf(items, fields, unpaid, decimals);
  const refund = refundFor(info.items);

  const { revisionNo } = info;
  const isSending = useIsUnderWay(slot);
  useEffect(() => {
    // The return being sent may itself change the order's revision, so keep the draft until the request has finished.
    if (!isSending) void draft.open(revisionNo);
  }, [draft, revisionNo, isSending]);
  useEffect(() => draft.close, [draft]);

  const onlyMethodId = methods.length === 1 ? methods[0].id : null;
  useEffect(() => {
    if (isLoaded && onlyMethodId !== null && refundPaymentMethodId === undefined)
      draft.change({ refundPaymentMethodId: onlyMethodId });
  }, [draft, isLoaded, onlyMethodId, refundPaymentMethodId]);

  return {
    info,
    slot,
    draft,
    isLoaded,
    fields,
    methods,
    /**
     * Id of the selected refund account. Undefined if there is none, or if it is not in `methods`, which is empty while
     * loading.
     */
    refundPaymentMethodId,
    order,
    isOrderLoading,
    isPaid,
    /** What the customer still owes for the order. It is deducted from the refund. */
    unpaid,
    refund,
    /**
     * Whether the customer gets money back, but the user has selected no account to pay it from. While the accounts are
     * loading, none counts as selected.
     */
    lacksAccount: refund.lines.length > 0 && refund.payout > 0 && refundPaymentMethodId === undefined,
    /**
     * Calculated from the order as it was when the form opened. If the reply to this return was lost, the refetched
     * order may already include the return. The retry must still send the same request, which the service recognizes by
     * its idempotency key.
     */
    refundToSend: refundFor(opened.items),
    returnedBefore,
  };
}

const tellOutdated = (isRevised: boolean) =>
  void Toast.show({
    type: "info",
    text1: isRevised ? "این فاکتور در پنل ویرایش شده است" : "از این فاکتور کالا برگشته است",
    text2: "پیش‌نویس مرجوعی قبلی کنار گذاشته شد؛ اقلام را دوباره انتخاب کنید.",
  });
