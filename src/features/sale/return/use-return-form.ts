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

/** The return of an order while it is filled in. */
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
  const isPaid = order !== undefined && orderPosition(order).isClosed;
  // Of a paid order more money may have gone back than its goods came to.
  const unpaid = isPaid ? 0 : unpaidAmount(info, order);
  const { ready, precisionOf } = useMoneyDisplay();
  // Until the currency is known nothing is rounded away.
  const decimals = (ready ? precisionOf(info.currencyCode) : null) ?? 4;
  const refundFor = (items: readonly OrderReturnInfoLine[]) => refundOf(items, fields, unpaid, decimals);
  const refund = refundFor(info.items);

  const { revisionNo } = info;
  const isSending = useIsUnderWay(slot);
  useEffect(() => {
    // A return under way may itself change the order: what was filled in stays until it has ended.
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
    /** Only a method that the user can see. */
    refundPaymentMethodId,
    order,
    isOrderLoading,
    isPaid,
    /** What the customer still owes for the order: the return settles that first. */
    unpaid,
    refund,
    /** Money goes back, and leaves no account; also while the accounts are on their way. */
    lacksAccount: refund.lines.length > 0 && refund.payout > 0 && refundPaymentMethodId === undefined,
    /**
     * Of the order as it was opened. A return without an answer may itself have used up what could come back: the
     * service knows it by its key.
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
