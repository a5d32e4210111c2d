/*
 * Joins the hooks that act on one order into the single object its screen works with, and decides
 * which flow a tap leads to. The view and the sheet state are created once and handed to the hooks
 * that need them, so a sheet opened by one hook replaces a sheet opened by another. A status
 * chosen in the actions sheet passes through `selectTransition`, which leads shipping and
 * cancelling into flows of their own and sends other statuses straight to the service. The main
 * button takes its handler from `steps`.
 */
import { useRouter } from "expo-router";
import { holdsMoney } from "@/domain/orders/deposit";
import type { OrderDetail } from "@/domain/orders/records";
import type { OrderStatus } from "@/domain/orders/status";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { choosePrimaryAction, type PrimaryStep } from "./primary-action";
import { useOpenSheet } from "./use-open-sheet";
import { useOrderInvoice } from "./use-order-invoice";
import { useOrderView } from "./use-order-view";
import { usePaymentByHand } from "./use-payment-by-hand";
import { useReceiptReview } from "./use-receipt-review";
import { useReceiptSharing } from "./use-receipt-sharing";
import { useReturnMoves } from "./use-return-moves";
import { useShipping } from "./use-shipping";
import { useStatusMoves } from "./use-status-moves";
import { useTerminalCollection } from "./use-terminal-collection";

export type OrderWork = ReturnType<typeof useOrderWork>;

/** Everything that staff can do on the order screen. `opensReceipt` opens the receipt that is waiting for review. */
export function useOrderWork(order: OrderDetail, opensReceipt: boolean) {
  const router = useRouter();
  const view = useOrderView(order);
  const sheets = useOpenSheet();
  const settleDeposit = () => sheets.show("cancel-with-deposit");
  const approveInstallments = () => sheets.show("approve-installments");
  const rejectInstallments = () => sheets.show("reject-installments");

  const status = useStatusMoves(view, settleDeposit);
  const payment = usePaymentByHand(view, sheets.bind("payment"));
  const shipping = useShipping(order.id, sheets);
  const receipts = useReceiptReview(view, sheets, opensReceipt);
  const returns = useReturnMoves(order.id);
  const sharing = useReceiptSharing(view);
  const invoicing = useOrderInvoice(order, sheets);
  const collection = useTerminalCollection(order);

  const show = (sheet: "actions" | "payment") => {
    haptic.impact();
    sheets.show(sheet);
  };
  // Offers the order's first shipment as the initial choice, or null if the order has no
  // shipments.
  const ship = () => shipping.openShipmentSheet("ship", order.shipments[0]?.id ?? null);
  const cancel = () => {
    // The order of these checks matters. An installment request that still awaits approval is
    // rejected instead of cancelled, and an approved one only gets a hint, because its contract
    // has to be ended elsewhere. Only then does held money count: an in-person order with a
    // deposit goes to the sheet that settles it, and the rest get the plain cancel sheet.
    if (view.state === "AWAITING_APPROVAL") return rejectInstallments();
    if (view.state === "APPROVED") {
      haptic.warning();
      Toast.show({
        type: "info",
        text1: "این سفارش قرارداد اقساطی فعال دارد",
        text2: "لغو یا نکول را از قرارداد اقساطی در پنل فروشگاه انجام دهید",
      });
    } else if (view.isInPerson && holdsMoney(view.depositHoldings)) settleDeposit();
    else sheets.show("cancel");
  };

  // The `Record` type demands a handler for each `PrimaryStep`, so a step added there does not
  // compile until it is handled here.
  const steps: Record<PrimaryStep, () => void> = {
    "review-receipt": () => view.pendingReceipt && receipts.openReceiptReview(view.pendingReceipt),
    collect: () => show("payment"),
    "approve-installments": approveInstallments,
    confirm: () => status.moveOrderStatus("CONFIRMED"),
    "hand-over": () =>
      router.push({
        pathname: "/orders/open-balances",
        params: { kind: "DEPOSIT_ORDER", customerId: order.customerId ?? order.customer?.id },
      }),
    ship,
    complete: () => status.moveOrderStatus("COMPLETED"),
  };
  const primary = choosePrimaryAction(view);

  return {
    view,
    sheets,
    status,
    payment,
    shipping,
    receipts,
    returns,
    sharing,
    invoicing,
    collection,
    approveInstallments,
    rejectInstallments,
    primary: primary && { label: primary.label, run: steps[primary.step] },
    showActions: () => show("actions"),
    /** Called with the status that was chosen in the actions sheet. */
    selectTransition: (next: OrderStatus) => {
      // State updates run in order, so "actions" first becomes null and then, for example,
      // "cancel", and the next sheet opens in the same render.
      sheets.close("actions");
      if (next === "SHIPPED") ship();
      else if (next === "CANCELLED") cancel();
      else status.moveOrderStatus(next);
    },
    openReturnScreen: () => {
      sheets.close("actions");
      router.push(`/orders/${order.id}/return`);
    },
    shareReceipt: () => {
      sheets.close("actions");
      sharing.shareReceiptImage();
    },
  };
}
