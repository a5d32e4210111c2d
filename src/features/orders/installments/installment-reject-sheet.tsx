/*
 * Rejects an installment request by reusing the sheet that cancels an order with a deposit, under
 * other titles and with its own mutation. The order is loaded when the sheet opens, because its
 * payments tell how much money and credit there is to settle. The inner sheet appears only after
 * that, and if the order can't be loaded or turns out to be cancelled, the sheet closes itself.
 */
import { useEffect, useEffectEvent } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { orderDepositHoldings } from "@/domain/orders/deposit";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { Toast } from "@/ui/toast";
import { DepositCancelSheet } from "../deposits/deposit-cancel-sheet";
import { orderPosition } from "../details/order-position";
import { uncheckedMoney } from "../details/unchecked-money";
import type { MoneyMethod } from "../money-sheet/method-pills";
import { useOrder } from "../order-queries";
import { refreshOrdersQuietly } from "../refresh";
import { useRejectInstallment } from "./api";

type InstallmentRejectSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  orderId: number;
  methods: readonly MoneyMethod[];
  formatPrice: (amount: number) => string;
  currencyCode?: string;
};

/** Rejects a request for installments. The user decides what happens to the down payment. */
export function InstallmentRejectSheet({
  isOpen,
  onOpenChange,
  orderId,
  ...sheet
}: InstallmentRejectSheetProps) {
  const { data: order, error } = useOrder(isOpen ? orderId : null);
  const { mutateAsync, isPending } = useRejectInstallment();
  // If the order was cancelled by a colleague, or by a request whose response was lost, its money is already settled.
  const isCancelled = !isPending && order?.status === "CANCELLED";
  // A cancelled status is ignored while this sheet's own rejection is pending, since that may be
  // its result. A failed load counts as lost only without an order; an error beside loaded data
  // leaves the sheet open.
  const isLost = isOpen && (isCancelled || (!order && error !== null));
  // An effect event sees the latest error and callbacks without being a dependency, so the effect
  // below runs on changes of `isLost` and not on every new `onOpenChange`.
  const giveUp = useEffectEvent(() => {
    // A cancelled order is no failure to report, so only the lists are refreshed. Otherwise the
    // load error is shown, as no sheet is visible to carry it.
    if (isCancelled) refreshOrdersQuietly();
    else Toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(error) });
    onOpenChange(false);
  });
  useEffect(() => {
    if (isLost) giveUp();
  }, [isLost]);
  const { money, credit } = orderDepositHoldings(order?.payments);
  // The id must match, so that the holdings of a previously loaded order can't be settled under
  // this one.
  return (
    <DepositCancelSheet
      {...sheet}
      isOpen={isOpen && order?.id === orderId && !isCancelled}
      onOpenChange={onOpenChange}
      orderId={orderId}
      money={money}
      credit={credit}
      hasCustomer={Boolean(order?.customerId || order?.customer?.id)}
      warning={order && uncheckedMoney(orderPosition(order), sheet.formatPrice)}
      submitSplit={(settlement) => mutateAsync({ ...settlement, orderId })}
      submitting={isPending}
      title={INSTALLMENT_SALE_LABELS.reject}
      primaryLabel="رد درخواست"
      reasonLabel="دلیل رد"
    />
  );
}
