/*
 * Collects a reason and a decision about the held money, then cancels the order in one request.
 * `startSplit` proposes how to divide the money, `MoneySplitFields` edits that division through
 * `change`, and `cancellationOf` turns it into the request body together with the reason and the
 * refund's method and id. The same split is also checked on each render to decide whether the
 * button is enabled and which missing input to name. An edit of the refund or its method must
 * renew the refund id before the next attempt.
 */
import { useState } from "react";
import { isPositive, scaledText } from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { useAmountText } from "@/money/amount";
import { useAvailablePaymentMethods } from "@/records/payment-methods/api";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { FieldLabel, SheetTextInput } from "../money-sheet/fields";
import { useMethodChoice } from "../money-sheet/method-field";
import { missingInput } from "../money-sheet/missing-input";
import { SummaryBox } from "../money-sheet/summary-box";
import { SummaryRow } from "../money-sheet/summary-row";
import { useCancelOnlineOrder } from "./api";
import {
  cancellationOf,
  hasCustomer,
  isSplitComplete,
  type MoneySplit,
  missingReference,
  startSplit,
} from "./cancellation";
import { MoneySplitFields } from "./money-split-fields";
import { Callout, Note } from "./order-widgets";
import { useDocumentId } from "./use-document-id";
import { type StepSheet, useStepSubmit } from "./use-step-submit";

/**
 * The mode selects wording only. Both modes send the same kind of request, so a difference in
 * behaviour cannot be added here alone: `send` does not pass the mode on.
 */
const MODES = {
  cancel: {
    title: "رد و لغو سفارش",
    primaryLabel: "لغو سفارش",
    consequence: "سفارش لغو و رزرو کالا آزاد می‌شود. پولی که مشتری داده نخست از همان درگاه برمی‌گردد.",
    reasonLabel: "دلیل لغو",
    doneText: "سفارش لغو شد",
    failedText: "لغو انجام نشد",
  },
  rejectInstallment: {
    title: "رد درخواست اقساطی",
    primaryLabel: "رد درخواست",
    consequence: "سفارش لغو و رزرو کالا آزاد می‌شود؛ تکلیف پیش‌پرداخت را مشخص کنید.",
    reasonLabel: "دلیل رد درخواست",
    doneText: "درخواست اقساطی رد شد",
    failedText: "رد انجام نشد",
  },
};

type OnlineOrderCancelSheetProps = StepSheet & {
  order: OnlineOrderDetail;
  mode: keyof typeof MODES;
  canRefund: boolean;
};

/**
 * Cancels an order, either directly or by rejecting its installment request. The user must first decide what happens to
 * the money that the order holds. The state needs no reset, because `TaskSheet` mounts a new form each time the sheet
 * opens.
 */
export function OnlineOrderCancelSheet({ order, mode, canRefund, ...sheet }: OnlineOrderCancelSheetProps) {
  const { title, primaryLabel, consequence, reasonLabel, doneText, failedText } = MODES[mode];
  // The initializer runs once per mounted form. If the order or the right to refund changes while
  // the sheet is open, the user's split stays as it is, but `isSplitComplete` checks it against
  // the current order.
  const [split, setSplit] = useState(() => startSplit(order, canRefund));
  const [reason, setReason] = useState("");
  const { methods } = useAvailablePaymentMethods();
  const method = useMethodChoice(methods);
  const refundDocument = useDocumentId();
  const amountText = useAmountText();
  const { mutateAsync } = useCancelOnlineOrder();
  const request = useStepSubmit({
    ...sheet,
    send: () => {
      // Built inside `send`, so the request carries the method and refund id of the moment at
      // which it is sent.
      const byMethod = { paymentMethodId: method.id, refundId: refundDocument.id };
      return mutateAsync({ id: order.id, body: cancellationOf(reason, split, byMethod) });
    },
    doneText,
    failedText,
    isDestructive: true,
  });
  // Null means that nothing is missing. A missing reference is named before any other input,
  // because `??` reaches the second check only if the first finds nothing. While an input is
  // missing and the order holds money, its text takes precedence over the error of the last
  // request.
  const missing =
    missingReference(split) ??
    missingInput({ refund: split.refund, methodId: method.id, reason, reasonLabel });
  const money = (amount: bigint) => amountText(scaledText(amount), { currency: order.currency }).text;
  // Takes only the parts that change and merges them into the split of the current render, so
  // parts that change together must come in one call; of two calls in the same render, the second
  // would undo the first.
  const change = (changes: Partial<MoneySplit>) => {
    setSplit({ ...split, ...changes });
    // A different refund gets a new id, so that it is not sent under the id of an earlier attempt.
    // The test is against undefined, not for truth, because a refund lowered to zero is a change
    // too. Edits of the other parts keep the id.
    if (changes.refund !== undefined) refundDocument.renew();
    request.clearError();
  };
  // Choosing another payment method leaves the split untouched but makes it another refund, so it
  // needs a new id just as a changed amount does.
  const refundAnew = () => {
    refundDocument.renew();
    request.clearError();
  };

  return (
    <DepositSheetShell
      {...sheet}
      title={title}
      tone="danger"
      primaryLabel={primaryLabel}
      onPrimary={request.submit}
      primaryDisabled={!isSplitComplete(order, split, method.id) || missing !== null}
      isSaving={request.isSaving}
      // Names the missing input only if there are money fields: without them, all inputs are in view anyway.
      error={(isPositive(order.advancesHeld) ? missing : null) ?? request.error}
    >
      <SummaryBox>
        <SummaryRow
          label="پول نگه‌داشتهٔ سفارش"
          value={amountText(order.advancesHeld, { currency: order.currency }).text}
        />
        <Note>
          {`${consequence} ${
            hasCustomer(order)
              ? "بقیه را برگردانید، اعتبار مشتری نگه دارید یا ضبط کنید."
              : "این سفارش مهمان است و اعتبار نمی‌گیرد؛ بقیه را برگردانید یا ضبط کنید."
          } این کار قابل بازگشت نیست.`}
        </Note>
      </SummaryBox>
      {order.proofs.some(({ status }) => status === "PENDING_REVIEW") ? (
        <Callout
          warns
          title="رسید کارت‌به‌کارتی در انتظار بررسی است"
          text="مشتری شاید پول را واریز کرده باشد. با لغو، آن رسید دیگر روی سفارش تأیید نمی‌شود و یک مورد رسیدگی ساخته می‌شود تا اگر پول به حساب رسیده، آن را برگردانید یا دریافت از مشتری ثبت کنید. بهتر است پیش از لغو رسید را بررسی کنید."
        />
      ) : null}
      <MoneySplitFields
        order={order}
        split={split}
        onChange={change}
        method={method}
        onMethod={refundAnew}
        canRefund={canRefund}
        money={money}
      />
      <FieldLabel>{`${reasonLabel} *`}</FieldLabel>
      <SheetTextInput
        value={reason}
        onChangeText={setReason}
        placeholder="مثلاً کالا موجود نیست"
        accessibilityLabel={reasonLabel}
      />
    </DepositSheetShell>
  );
}
