/*
 * Connects the state in `work` to the sheets and dialogs that open over an order. OrderSheets
 * renders the action, shipment and receipt sheets itself, and leaves the money sheets to
 * MoneySheets and the confirmations to Questions. Sheets opened by name get their open state from
 * `sheets.bind`, while the dialogs about a held payment, receipt or return are open as long as
 * `held.isAsked` is true and close through `held.release`. Nothing is saved directly here: a
 * confirmed choice goes to a callback of `work`. payoutOf supplies the refund sentence for the
 * return dialog.
 */
import { CUSTOMER_CREDIT_PAYMENT_TYPE, DEPOSIT_TOLERANCE } from "@/domain/orders/deposit";
import { returnStatusLabels } from "@/domain/orders/status";
import { tm } from "@/features/bank-terminals/kit/messages";
import { useAvailablePaymentMethods } from "@/records/payment-methods/api";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { DepositCancelSheet } from "../deposits/deposit-cancel-sheet";
import { type InstallmentPlan, useOrderInstallmentPlan } from "../installments/api";
import { InstallmentApproveSheet } from "../installments/installment-approve-sheet";
import { InstallmentRejectSheet } from "../installments/installment-reject-sheet";
import { PaymentSheet } from "../payment-sheet";
import { OrderActionsSheet } from "./order-actions-sheet";
import { PaymentReceiptSheet } from "./payment-receipt-sheet";
import { allowedMoves } from "./primary-action";
import { ShipmentSheet } from "./shipment-sheet";
import { uncheckedMoney } from "./unchecked-money";
import type { OrderView } from "./use-order-view";
import type { OrderWork } from "./use-order-work";

/** The sheets and confirmation dialogs of the order screen. */
export function OrderSheets({ work }: { work: OrderWork }) {
  const { view, sheets, shipping, receipts, invoicing } = work;
  const { order, formatPrice, may } = view;
  // When this is false, the actions sheet receives undefined instead of the invoice handler. Both
  // parts are needed: a draft gets no handler even if the user may create orders.
  const canInvoice = order.status !== "DRAFT" && may("orders.create");
  // Covers only the status half of the rule; the permission half is added at `returnEligible`.
  // Drafts, pending orders and cancelled orders are not returnable.
  const isReturnable = ["CONFIRMED", "SHIPPED", "COMPLETED"].includes(order.status);
  return (
    <>
      <OrderActionsSheet
        {...sheets.bind("actions")}
        transitions={allowedMoves(view)}
        isSettled={view.settledForFulfilment}
        // A partly paid deposit order is not shipped. Staff hand it over once the rest is paid or recorded as a debt.
        isSendable={order.status === "CONFIRMED" && !view.isDepositOrder}
        onSelect={work.selectTransition}
        returnEligible={isReturnable && may("payments.refund", "pos.return")}
        onReturn={work.openReturnScreen}
        hasReturned={order.returnRequests?.some(({ status }) => status === "RETURNED") ?? false}
        onShare={work.shareReceipt}
        onCreateInvoice={canInvoice ? invoicing.issueInvoiceFromOrder : undefined}
        isCreatingInvoice={invoicing.isCreatingInvoice}
      />
      <ShipmentSheet {...shipping.sheet} shipments={order.shipments} />
      <PaymentReceiptSheet {...receipts.sheet} orderId={order.id} formatPrice={formatPrice} />
      <MoneySheets work={work} />
      <Questions work={work} />
    </>
  );
}

function MoneySheets({ work }: { work: OrderWork }) {
  const { view, sheets } = work;
  const { order, formatPrice } = view;
  const { methods } = useAvailablePaymentMethods();
  // Falls back to the embedded customer when the order has no `customerId` of its own. Null stands
  // for a guest order, and the cancel sheet then gets `hasCustomer` as false.
  const customerId = order.customerId ?? order.customer?.id ?? null;
  // Spread into the payment, cancel and reject sheets, so they share the same methods, format and
  // currency. A null currency code becomes undefined here.
  const money = { methods, formatPrice, currencyCode: order.currencyCode ?? undefined };
  // Bound once outside the JSX because `isOpen` is needed twice: it is spread with the other
  // props, then overridden by the stricter condition. That override has to stay after the spread,
  // or the bound value would win.
  const cancelling = sheets.bind("cancel-with-deposit");
  return (
    <>
      <PaymentSheet
        {...sheets.bind("payment")}
        {...money}
        remaining={view.remainingAmount}
        onSubmit={work.payment.submitPayment}
        isSaving={work.payment.isSaving}
        onTerminalRequest={view.may("payments.terminals.use") ? () => sheets.show("terminal") : undefined}
      />
      <DepositCancelSheet
        {...cancelling}
        // If the order was cancelled by a colleague, or by a request whose response was lost, its money is already
        // settled, so the sheet closes.
        isOpen={cancelling.isOpen && order.status !== "CANCELLED"}
        {...money}
        {...view.depositHoldings}
        orderId={order.id}
        hasCustomer={customerId !== null}
        warning={uncheckedMoney(view, formatPrice)}
      />
      <InstallmentApproveSheet
        {...sheets.bind("approve-installments")}
        orderId={order.id}
        termsId={order.installmentTermsId}
        customerId={customerId}
        customerName={view.customerName}
        total={view.total}
        downPayment={view.paidAmount}
        installmentCount={order.installmentCount}
        formatPrice={formatPrice}
      />
      <InstallmentRejectSheet {...sheets.bind("reject-installments")} {...money} orderId={order.id} />
    </>
  );
}

/** Describes what is left of a return's refund after the customer's debt is deducted; "" without a refund or a debt. */
function payoutOf(
  { order, state, owed, remainingAmount, formatPrice }: OrderView,
  plan?: InstallmentPlan | null,
  returnId?: number,
): string {
  // Stays undefined when no return is held or the order has no return requests, and the guard
  // below then gives "".
  const request = order.returnRequests?.find(({ id }) => id === returnId);
  // For an order in installments, the amount still owed is in the contract.
  const unpaid = state === "APPROVED" ? plan?.remaining : owed ? remainingAmount : 0;
  // `!unpaid` covers a debt of 0 as well as an undefined one, which occurs for an approved
  // installment order while its plan is not available. The dialog then asks its question without a
  // sentence about money.
  if (!request?.refundPaymentMethod || !request.refundAmount || !unpaid) return "";
  // With a refund of 500 and 200 still unpaid, 300 goes back to the customer. With 700 unpaid the
  // result is -200, so the text says that no money is returned; an exact match of 500 gives 0 and
  // the same text.
  const amount = request.refundAmount - unpaid;
  if (amount <= 0) return "پولی به مشتری برنمی‌گردد. ";
  const { name, type } = request.refundPaymentMethod;
  // If the refund method is the customer's credit, the service books the refund; staff must pay out any other refund.
  return type === CUSTOMER_CREDIT_PAYMENT_TYPE
    ? `${formatPrice(amount)} با «${name}» به مشتری برمی‌گردد. `
    : `${formatPrice(amount)} را با «${name}» به مشتری برگردانید. `;
}

function Questions({ work }: { work: OrderWork }) {
  const { view, sheets, status, payment, receipts, returns } = work;
  const { order, remainingAmount, formatPrice } = view;
  // The plan is used only by payoutOf, which reads its remaining amount when the state is
  // "APPROVED", so the same state is tested here.
  const hasPlan = view.state === "APPROVED" && view.may("installments.view");
  const { data: plan } = useOrderInstallmentPlan(order, hasPlan);
  const held = view.depositHoldings.money;
  // Renames `isOpen` to the `open` prop that ConfirmDialog takes. It serves the two dialogs opened
  // by name; the other three take their state from a held value.
  const ask = (sheet: "terminal" | "cancel") => {
    const { isOpen, onOpenChange } = sheets.bind(sheet);
    return { open: isOpen, onOpenChange };
  };
  // Compares an amount with what is left to pay. With 300 remaining, an amount of 500 exceeds it
  // by 200. A negative remaining amount counts as 0, so with -50 the excess is the full 500, not
  // 550. The default of 0 is needed because these descriptions are also built while nothing is
  // held.
  const describeExcess = (amount = 0) => {
    const excess = Math.max(0, amount - Math.max(0, remainingAmount));
    return `${formatPrice(amount)} است و ${formatPrice(excess)} بیشتر از مانده سفارش است. ثبت شود؟`;
  };
  // Warns that a payment of the same amount was recorded in the meantime. It precedes only the
  // question about a typed payment, not the one about a receipt.
  const hint = payment.isThere ? "در این فاصله پرداختی به همین مبلغ ثبت شده است. " : "";
  // Shared by the payment and receipt questions, which differ in their description, held value and
  // confirm callback.
  const tooMuch = { title: "مبلغ بیش از مانده است", confirmLabel: "ثبت پرداخت", cancelLabel: "انصراف" };
  // Guests have no customer page on which the refund could be recorded.
  const whereToPayBack =
    (order.customerId ?? order.customer) ? "؛ پرداخت آن را در «مالی»، صفحهٔ همین مشتری، ثبت کنید" : "";
  // The dialog is rendered even when no return is held, so a status is needed to look up its
  // label. With this fallback payoutOf does run, but without an id it finds no request and returns
  // "".
  const nextReturn = returns.held.value?.status ?? "RETURNED";
  // Only a move to "RETURNED" mentions the refund. For other statuses the dialog contains just the
  // question about the change, and its button has the danger tone.
  const payout = nextReturn === "RETURNED" ? payoutOf(view, plan, returns.held.value?.id) : "";
  return (
    <>
      <ConfirmDialog
        {...ask("terminal")}
        title={tm.terminalFlow}
        description={`${tm.freeze}\n${tm.uncertified}`}
        confirmLabel={tm.confirm}
        cancelLabel={tm.close}
        dismissible={false}
        onConfirm={work.collection.start}
      />
      <ConfirmDialog
        {...ask("cancel")}
        title="لغو سفارش"
        description={[
          "با لغو سفارش، موجودی به انبار بازمی‌گردد و سفارش دیگر قابل ویرایش نیست. این عمل قابل بازگشت نیست.",
          held > DEPOSIT_TOLERANCE &&
            `${formatPrice(held)} از پول مشتری نزد فروشگاه می‌ماند و باید به او برگردد${whereToPayBack}.`,
          uncheckedMoney(view, formatPrice),
        ]
          .filter(Boolean)
          .join("\n")}
        confirmLabel="لغو سفارش"
        cancelLabel="انصراف"
        confirmTone="danger"
        onConfirm={() => status.moveOrderStatus("CANCELLED")}
      />
      <ConfirmDialog
        {...tooMuch}
        open={payment.held.isAsked}
        onOpenChange={payment.held.release}
        description={`${hint}مبلغ واردشده ${describeExcess(payment.held.value?.amount)}`}
        onConfirm={payment.confirm}
      />
      <ConfirmDialog
        {...tooMuch}
        open={receipts.held.isAsked}
        onOpenChange={receipts.held.release}
        description={`مبلغ رسید ${describeExcess(receipts.sheet.receipt?.amount)}`}
        onConfirm={receipts.confirm}
      />
      <ConfirmDialog
        open={returns.held.isAsked}
        onOpenChange={returns.held.release}
        title="تغییر وضعیت مرجوعی"
        description={`${payout}وضعیت مرجوعی به «${returnStatusLabels[nextReturn]}» تغییر می‌کند. ادامه می‌دهید؟`}
        confirmLabel="تایید"
        cancelLabel="انصراف"
        confirmTone={nextReturn === "RETURNED" ? "primary" : "danger"}
        onConfirm={returns.confirm}
      />
    </>
  );
}
