/*
 * Lays out the cards of one order in a fixed sequence and fills each from a single work object.
 * Its view holds the derived state of the order, and its shipping, receipts and returns parts
 * supply the handlers that the cards call. Cards that do not apply, such as installments or the
 * deposit, are left out, and the returns card has two possible places. The totals go through a
 * small adapter that turns the view into the props of the summary card.
 */
import { useMemo, useState } from "react";
import { View } from "react-native";
import { Appearing } from "@/ui/section-card";
import { OrderSummaryCard } from "../order-summary-card";
import { CustomerCard } from "./customer-card";
import { DepositCard } from "./deposit-card";
import { HeroCard } from "./hero-card";
import { InstallmentCard } from "./installment-card";
import { ItemsCard } from "./items-card";
import { OrderTimeline } from "./order-timeline";
import { buildOrderTimelineNodes } from "./order-timeline-nodes";
import { PaymentsCard } from "./payments-card";
import { returnMoves } from "./primary-action";
import { ReceiptsCard } from "./receipts-card";
import { ReturnsCard } from "./returns-card";
import { ShipmentsCard } from "./shipments-card";
import type { OrderView } from "./use-order-view";
import type { OrderWork } from "./use-order-work";

type OrderContentProps = {
  work: OrderWork;
  /** The order is being refetched, but not by pull-to-refresh. */
  isPending: boolean;
};

export function OrderContent({ work, isPending }: OrderContentProps) {
  const { view, shipping, receipts, returns } = work;
  const { order, state, isDepositOrder, isCovered, settledForFulfilment } = view;
  // The memo depends on these three values alone, so a refetch that changes only the pending flag
  // does not rebuild the nodes.
  const steps = useMemo(
    () => buildOrderTimelineNodes(order, isCovered, settledForFulfilment),
    [order, isCovered, settledForFulfilment],
  );
  // The element is built once and placed in one of two slots below, so it never appears twice. An
  // empty list has length 0 and gives null, just like a missing one.
  const returnsCard = order.returnRequests?.length ? (
    <ReturnsCard view={view} isMoving={returns.isMoving} onMove={returns.changeReturnStatus} />
  ) : null;
  // One request with a possible move is enough. On a cancelled order, for example, a REQUESTED
  // return can still be declined or cancelled, while an INSPECTION_COMPLETE one has no moves. The
  // result is undefined if the order has no list, which counts as false below.
  const hasOpenReturn = order.returnRequests?.some(({ status }) => returnMoves(order, status).length > 0);
  // Stays true after a return's last step, or the card with the button just tapped would jump to the end of the page.
  const [isReturning, setIsReturning] = useState(false);
  // Setting state during render makes React render again at once, before the card is shown in the
  // lower slot. The check of `isReturning` is essential: without it each render would set the
  // state again and loop.
  if (hasOpenReturn && !isReturning) setIsReturning(true);
  return (
    <View className="gap-3" style={isPending && { opacity: 0.6 }}>
      <HeroCard view={view} />
      {isReturning ? returnsCard : null}
      <Appearing>
        <Summary view={view} isPending={isPending} />
      </Appearing>
      {state === "NONE" ? null : (
        <InstallmentCard
          view={view}
          onApprove={work.approveInstallments}
          onReject={work.rejectInstallments}
        />
      )}
      {isDepositOrder || view.isHeld || order.depositForfeitedAmount > 0 ? <DepositCard view={view} /> : null}
      <OrderTimeline nodes={steps} />
      <ItemsCard view={view} />
      <CustomerCard view={view} />
      <ShipmentsCard
        view={view}
        onShip={(shipmentId) => shipping.openShipmentSheet("ship", shipmentId)}
        onEdit={(shipmentId) => shipping.openShipmentSheet("edit", shipmentId)}
      />
      {order.paymentReceipts ? <ReceiptsCard view={view} onOpen={receipts.openReceiptReview} /> : null}
      <PaymentsCard view={view} />
      {isReturning ? null : returnsCard}
    </View>
  );
}

/**
 * Missing amounts become 0 here, but `total` comes from the view, where a missing total is NaN and
 * not 0. The whole discount is passed as the preview discount, so the manual one stays 0.
 */
function Summary({ view, isPending }: { view: OrderView; isPending: boolean }) {
  const { order, total, paidAmount, remainingAmount, isSettled, isPaymentClosed, isOverpaid, formatPrice } =
    view;
  // Payments of every status count here. The flag also limits `isSettled` below: an order that is
  // marked PAID but has an empty payments list is not passed on as settled.
  const hasPayments = order.payments.length > 0;
  return (
    <OrderSummaryCard
      formatPrice={formatPrice}
      subtotal={order.subtotal}
      shippingCost={order.shippingCost ?? 0}
      manualDiscountAmount={0}
      hasPricingPreview
      previewDiscountTotal={order.discountTotal ?? 0}
      taxLabel="مالیات"
      taxAmount={order.taxAmount ?? 0}
      isTaxInPrices={view.isTaxInPrices}
      adjustments={order.adjustments}
      hasPayments={hasPayments}
      totalPaid={paidAmount}
      remaining={remainingAmount}
      total={total}
      isOverpaid={isOverpaid}
      isSettled={(isSettled || isPaymentClosed) && hasPayments}
      isCancelled={order.status === "CANCELLED"}
      hasContract={view.state === "APPROVED"}
      pending={isPending}
    />
  );
}
