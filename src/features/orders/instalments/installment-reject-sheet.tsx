/*
 * Adapts the sheet for cancelling an order with a deposit to the rejection of an installment
 * request. It loads the order, splits its payments into money and credit, and sends the chosen
 * settlement through the reject mutation.
 */
import { orderDepositHoldings } from "@/domain/orders/deposit";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/instalment";
import { DepositCancelSheet } from "../deposits/deposit-cancel-sheet";
import type { MoneyMethod } from "../money-sheet/method-pills";
import { useOrder } from "../order-queries";
import { useRejectInstallment } from "./api";

type InstallmentRejectSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  orderId: number;
  methods: readonly MoneyMethod[];
  formatPrice: (amount: number) => string;
  currencyCode?: string;
  onRejected?: () => void;
};

/** Turns a request for instalments down, and says what becomes of the down payment. */
export function InstallmentRejectSheet({
  isOpen,
  orderId,
  onRejected,
  ...sheet
}: InstallmentRejectSheetProps) {
  // The order is asked for only while the sheet should be open. The sheet itself opens once the
  // loaded order has the requested id, so the amounts in it are not those of an order shown
  // before.
  const { data: order } = useOrder(isOpen ? orderId : null);
  const { mutateAsync, isPending } = useRejectInstallment();
  const { money, credit } = orderDepositHoldings(order?.payments);
  return (
    <DepositCancelSheet
      {...sheet}
      isOpen={isOpen && order?.id === orderId}
      orderId={orderId}
      money={money}
      credit={credit}
      hasCustomer={Boolean(order?.customerId || order?.customer?.id)}
      submitSplit={(settlement) => mutateAsync({ ...settlement, orderId })}
      submitting={isPending}
      onCancelled={onRejected}
      title={INSTALLMENT_SALE_LABELS.reject}
      primaryLabel="رد درخواست"
      reasonLabel="دلیل رد"
    />
  );
}
