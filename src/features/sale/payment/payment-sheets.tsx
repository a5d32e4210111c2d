/*
 * Holds the sheets and dialogs that open over the payment step and connects their answers to the
 * sale store and to recording. The parent picks the payment, discount or adjustment sheet through
 * `sheet`, while the credit limit and earlier sale dialogs open from the state in `recording`. The
 * sheets write payments, codes and adjustments to the store; confirming a dialog or the credit
 * sheet calls `recording.record`.
 */
import { usePermissions } from "@/core/access/permission-checks";
import { difference, sumOf } from "@/domain/money/reckon";
import { normalizeOrderDiscountCodes } from "@/domain/orders/discount-codes";
import { type NewPayment, PaymentSheet } from "@/features/orders/payment-sheet";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { type SaleAdjustmentRequest, SaleAdjustmentSheet } from "../adjustments/sale-adjustment-sheet";
import { useSellFlowStore } from "../store";
import { CreditOverrideSheet } from "./credit-override-sheet";
import { DiscountSheet } from "./discount-sheet";
import type { PaymentStep } from "./use-payment-step";

/**
 * One value instead of three flags, so two of these sheets cannot be open together. Only the
 * adjustment sheet needs data, the request it was opened with.
 */
export type OpenSheet =
  { name: "payment" | "discount" } | { name: "adjustment"; request: SaleAdjustmentRequest } | null;

type PaymentSheetsProps = {
  /**
   * The screen passes its live state here, not the copy it holds back while recording.
   */
  step: PaymentStep;
  sheet: OpenSheet;
  onClose: () => void;
  isAskingOverpaid: boolean;
  /**
   * Only lowers the parent's flag. Recording is started separately by the confirm button.
   */
  onAnswerOverpaid: () => void;
};

/** The sheets and dialogs of the payment step. */
export function PaymentSheets({
  step,
  sheet,
  onClose,
  isAskingOverpaid,
  onAnswerOverpaid,
}: PaymentSheetsProps) {
  const { recording, pricing, methods, installment, terminal, currencyCode, formatPrice } = step;
  const { earlierSale } = recording;
  const sale = useSellFlowStore();
  // Stores the method's label with the payment. If the id is not in `methods`, nothing is stored,
  // and the sheet closes all the same.
  const addPayment = (payment: NewPayment) => {
    const method = methods.find(({ id }) => id === payment.paymentMethodId);
    if (method) sale.addPayment({ ...payment, paymentMethodLabel: method.label });
    onClose();
  };
  // Only an ordinary sale offers the card terminal in the payment sheet. Installments, an exchange
  // or a deposit leave it undefined there.
  const isPlain = !installment.active && !step.exchange && !step.deposit;
  // Customer credit never causes a surplus, because only what the other payments leave unpaid is taken from it.
  const inMoney = sumOf(step.payments.map(({ amount, fromCredit }) => (fromCredit ? 0 : amount)));
  // With a total of 100, payments of 70 in cash and 50 from credit count as 70, so there is no
  // surplus and the dialog names no amount. With 120 in cash the surplus is 20, and the dialog
  // mentions it.
  const surplus = difference(inMoney, pricing.total) ?? 0;
  return (
    <>
      <SaleDiscountSheet step={step} isOpen={sheet?.name === "discount"} onClose={onClose} />
      <SaleAdjustmentSheet
        isOpen={sheet?.name === "adjustment"}
        onOpenChange={onClose}
        request={sheet?.name === "adjustment" ? sheet.request : null}
        base={pricing.adjustmentBase}
        currencyCode={currencyCode}
        formatPrice={formatPrice}
        onSubmit={(row, isNew) =>
          isNew ? sale.addAdjustment(row) : sale.setAdjustmentValue(row.key, row.value)
        }
      />
      <PaymentSheet
        isOpen={sheet?.name === "payment"}
        onOpenChange={onClose}
        methods={methods}
        remaining={installment.shortfall > 0 ? installment.shortfall : step.sums.remaining}
        currencyCode={currencyCode}
        formatPrice={formatPrice}
        onSubmit={addPayment}
        terminal={isPlain ? terminal : undefined}
      />
      <CreditOverrideSheet
        isOpen={recording.creditLimitMessage !== null}
        onOpenChange={recording.closeCreditLimit}
        message={recording.creditLimitMessage ?? ""}
        isSaving={recording.isSaving}
        onConfirm={(reason) => void recording.record(reason)}
      />
      <ConfirmDialog
        open={isAskingOverpaid}
        onOpenChange={onAnswerOverpaid}
        title="مبلغ پرداختی بیشتر است"
        description={`جمع پرداخت‌ها از مبلغ سفارش بیشتر است. سفارش ثبت شود؟${surplus > 0 ? ` ${formatPrice(surplus)} بیشتر ثبت می‌شود؛ اگر پس می‌دهید، مبلغ پرداخت را اصلاح کنید.` : ""}`}
        confirmLabel="ثبت شود"
        cancelLabel="بازبینی"
        onConfirm={() => void recording.record()}
      />
      <ConfirmDialog
        open={earlierSale.isAsking}
        onOpenChange={recording.closeEarlierSale}
        title={earlierSale.isRecorded ? "فروش قبلی ثبت شده است" : "پاسخ ثبت قبلی نرسیده است"}
        description={
          earlierSale.isRecorded
            ? "پاسخ ثبت قبلی نرسیده بود، اما آن فروش پیش از تغییر سبد ثبت شده است. سبد فعلی هم جداگانه ثبت شود؟"
            : "شاید فروش قبلی ثبت شده باشد؛ اول «سفارشات» را ببینید. سبد فعلی جداگانه ثبت شود؟"
        }
        confirmLabel="ثبت جداگانه"
        cancelLabel="بازبینی"
        onConfirm={() => {
          // Comes before `record()`, because the store changes at once and recording then no
          // longer finds the earlier sale marked as unanswered.
          useSellFlowStore.setState({ unanswered: null });
          void recording.record();
        }}
      />
    </>
  );
}

type SaleDiscountSheetProps = { step: PaymentStep; isOpen: boolean; onClose: () => void };

/**
 * Connects the discount sheet to the store. Choosing another manual type also sets its value to 0,
 * so that an amount is never reread as a percentage.
 */
function SaleDiscountSheet({ step, isOpen, onClose }: SaleDiscountSheetProps) {
  const { isValidating, previewError, requestPreview } = step.pricing;
  // While the permissions are still unknown, the manual discount stays available. It is locked
  // only once `pricing.discount` is known to be missing.
  const { can, unknown } = usePermissions();
  const sale = useSellFlowStore();
  const { appliedDiscountCodes: codes, manualDiscountType, manualDiscountValue } = sale;
  // Stores the list first, so that the preview is requested for the new codes. The call is not
  // awaited; the sheet follows it through `isValidating` and `previewError`.
  const applyCodes = (next: string[]) => {
    sale.setAppliedDiscountCodes(next);
    void requestPreview();
  };
  return (
    <DiscountSheet
      isOpen={isOpen}
      onOpenChange={onClose}
      codeInput={sale.discountCodeInput}
      onChangeCodeInput={sale.setDiscountCodeInput}
      appliedCodes={codes}
      onRemoveCode={(code) => applyCodes(codes.filter((one) => one !== code))}
      onApply={() => {
        // The field's raw text joins the applied codes as the last entry, and the whole list is
        // normalized together. The field is then emptied without waiting for the preview, so the
        // next press of the footer button closes the sheet.
        applyCodes(normalizeOrderDiscountCodes([...codes, sale.discountCodeInput]));
        sale.setDiscountCodeInput("");
      }}
      isValidating={isValidating}
      error={previewError}
      manualType={manualDiscountType}
      onChangeManualType={(type) => sale.setManualDiscount(type, 0)}
      manualValue={manualDiscountValue}
      onChangeManualValue={(value) => sale.setManualDiscount(manualDiscountType, value)}
      currencyCode={step.currencyCode}
      manualAllowed={unknown || can("pricing.discount")}
    />
  );
}
