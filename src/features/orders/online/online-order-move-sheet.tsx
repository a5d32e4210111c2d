/*
 * Records one step of an order and, where the step allows it, the money that the courier collected
 * with it. `MOVE_TEXT` supplies the wording for the step, and `moveMayCollect` together with the
 * user's rights decides whether the collection choice appears. Step, invoice id, override reason
 * and collection travel in a single request, so there is no separate call for the payment. A
 * failed request goes to the override, which can hold the button back until it is ready.
 */
import { useState } from "react";
import { View } from "react-native";
import { MOVE_TEXT, moveIssuesInvoice, type OnlineOrderMove, scaledText } from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { useAmountText } from "@/money/amount";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { SummaryBox } from "../money-sheet/summary-box";
import { SummaryRow } from "../money-sheet/summary-row";
import { useOnlineOrderMove } from "./api";
import { CollectionFields, useCollection } from "./collection-fields";
import { moveMayCollect, remainingToCollect } from "./courier-collection";
import { CreditOverrideField, useCreditOverride } from "./credit-override";
import { Callout, Note } from "./order-widgets";
import { useDocumentId } from "./use-document-id";
import { type StepSheet, useStepSubmit } from "./use-step-submit";

type OnlineOrderMoveSheetProps = StepSheet & {
  order: OnlineOrderDetail;
  move: OnlineOrderMove;
  canRecordPayments: boolean;
  canOverrideCredit: boolean;
};

/**
 * Lets the user record a step of an order, such as its shipping. The state needs no reset, because `TaskSheet` mounts a
 * new form each time the sheet opens.
 */
export function OnlineOrderMoveSheet(props: OnlineOrderMoveSheetProps) {
  const { order, move, canRecordPayments, canOverrideCredit, ...sheet } = props;
  const { action, desc } = MOVE_TEXT[move];
  const remaining = remainingToCollect(order);
  const mayCollect = canRecordPayments && moveMayCollect(order, move);
  // Where collecting is possible, the form starts with the money marked as collected, and the user
  // has to choose "later" to leave it out.
  const [hasCollected, setHasCollected] = useState(mayCollect);
  // Checks `mayCollect` again, because the state keeps its first value. If a refetched order or
  // changed rights rule out collecting while the sheet is open, the fields disappear and no
  // collection is sent, even though `hasCollected` is still true.
  const isCollecting = mayCollect && hasCollected;
  const collection = useCollection(order, remaining);
  const override = useCreditOverride(canOverrideCredit);
  // The id goes along with each step, whether or not it issues an invoice; `moveIssuesInvoice`
  // only controls the callout below.
  const invoice = useDocumentId();
  const amountText = useAmountText();
  const { mutateAsync } = useOnlineOrderMove();
  const request = useStepSubmit({
    ...sheet,
    // Without a collection the field is undefined, not an empty record. With one, the payment has
    // its own id, separate from the id of the invoice.
    send: () =>
      mutateAsync({
        id: order.id,
        move,
        invoiceId: invoice.id,
        creditOverrideReason: override.value,
        collection: isCollecting ? { paymentId: collection.paymentId, ...collection.value } : undefined,
      }),
    doneText: "گام سفارش ثبت شد",
    failedText: "گام ثبت نشد",
    onFailed: override.noteRefusal,
  });
  // Returns a handler for each chip. Either choice alters what the next request contains, so the
  // collection is renewed and the error of the previous attempt, which no longer describes this
  // form, is removed.
  const choose = (collected: boolean) => () => {
    setHasCollected(collected);
    collection.renew();
    request.clearError();
  };

  return (
    <DepositSheetShell
      {...sheet}
      title={action}
      primaryLabel={action}
      onPrimary={request.submit}
      primaryDisabled={!override.ready || (isCollecting && !collection.isComplete)}
      isSaving={request.isSaving}
      error={request.error}
      revealsEnd={override.needed}
    >
      <Note>{desc}</Note>
      {moveIssuesInvoice(move, order.invoiceTiming, order.status) ? (
        <Callout
          title="این گام فاکتور سفارش را صادر می‌کند"
          text={
            order.cashOnDelivery
              ? "آنچه مشتری پیش‌تر پرداخته به فاکتور می‌خورد و بقیه نسیهٔ مشتری می‌ماند تا پیک وصول کند."
              : "پیش‌پرداخت‌های سفارش به فاکتور می‌خورد. اگر سفارش کامل پرداخت نشده باشد، فاکتور صادر نمی‌شود و گام ثبت نمی‌شود."
          }
        />
      ) : null}
      {mayCollect ? (
        <View className="flex-row-reverse flex-wrap gap-2">
          <ChoiceChip label="پیک پول را گرفت" selected={hasCollected} onPress={choose(true)} />
          <ChoiceChip label="بعداً وصول می‌شود" selected={!hasCollected} onPress={choose(false)} />
        </View>
      ) : null}
      {isCollecting ? (
        <>
          <SummaryBox>
            <SummaryRow
              label="مانده برای وصول"
              value={amountText(scaledText(remaining), { currency: order.currency }).text}
            />
          </SummaryBox>
          <CollectionFields order={order} collection={collection} onChange={request.clearError} />
        </>
      ) : null}
      <CreditOverrideField override={override} />
    </DepositSheetShell>
  );
}
