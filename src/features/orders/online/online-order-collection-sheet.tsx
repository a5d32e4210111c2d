/*
 * Records money that a courier took from the customer, against the balance of the order's invoice.
 * The form opens with the balance from the order it was given, while `useOnlineOrder` reads the
 * order again. Only when that newer reading has arrived is `seenDue` set, and only then can the
 * user submit; the request carries this balance next to the entered amount. If the reading fails,
 * a link lets the user repeat it.
 */
import { useState } from "react";
import { scaledNumber, scaledText, toScaled } from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { useAmountText } from "@/money/amount";
import { TextLink } from "@/ui/text-link";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { FieldLabel, SheetTextInput } from "../money-sheet/fields";
import { SummaryBox } from "../money-sheet/summary-box";
import { SummaryRow } from "../money-sheet/summary-row";
import { useCourierCollection, useOnlineOrder } from "./api";
import { CollectionFields, useCollection } from "./collection-fields";
import { Note } from "./order-widgets";
import { type StepSheet, useStepSubmit } from "./use-step-submit";

/**
 * Lets the user record money that a courier has collected for an invoice. The state needs no reset, because `TaskSheet`
 * mounts a new form each time the sheet opens.
 */
export function OnlineOrderCollectionSheet({ order, ...sheet }: StepSheet & { order: OnlineOrderDetail }) {
  const due = toScaled(order.invoice?.due);
  const collection = useCollection(order, due);
  const latest = useOnlineOrder(order.id);
  // Keeps the time of the last reading and the proposed amount as they were on the first render.
  // There is no setter on purpose: both serve as the fixed baseline for the comparisons below.
  const [known] = useState({ readAt: latest.dataUpdatedAt, amount: collection.amount });
  const [seenDue, setSeenDue] = useState<string>();
  // Once the order is refetched, propose its current balance: a colleague may have recorded some of the money already.
  if (seenDue === undefined && latest.data && latest.dataUpdatedAt !== known.readAt) {
    // Setting state while rendering is allowed here because `seenDue` is set in the same step, so
    // the condition holds only once. If the form opened with 500 and the new balance is 300, an
    // untouched field changes to 300, but a typed 200 stays. An order without an invoice counts as
    // a balance of "0".
    const dueNow = latest.data.invoice?.due ?? "0";
    setSeenDue(dueNow);
    // Do not overwrite an amount that the user has typed meanwhile.
    if (collection.amount === known.amount) collection.setAmount(scaledNumber(toScaled(dueNow)));
  }
  const [reference, setReference] = useState("");
  const amountText = useAmountText();
  const { mutateAsync } = useCourierCollection();
  const request = useStepSubmit({
    ...sheet,
    send: () =>
      mutateAsync({
        id: order.id,
        ...collection.value,
        reference: reference.trim() || null,
        due: seenDue,
      }),
    doneText: "وصول پیک ثبت شد",
    failedText: "وصول ثبت نشد",
  });

  return (
    <DepositSheetShell
      {...sheet}
      title="وصول پیک"
      primaryLabel="ثبت وصول"
      onPrimary={request.submit}
      primaryDisabled={!collection.isComplete || seenDue === undefined}
      isSaving={request.isSaving}
      error={request.error}
    >
      <Note>پولی که پیک از مشتری گرفت روی حساب واسط پیک و به فاکتور سفارش ثبت می‌شود.</Note>
      <SummaryBox>
        <SummaryRow
          label="ماندهٔ فاکتور"
          value={amountText(scaledText(due), { currency: order.currency }).text}
        />
      </SummaryBox>
      {seenDue === undefined && !latest.isFetching ? (
        <>
          <Note tone="warning">ماندهٔ فاکتور خوانده نشد.</Note>
          <TextLink label="تلاش دوباره" onPress={() => void latest.refetch()} />
        </>
      ) : null}
      <CollectionFields order={order} collection={collection} onChange={request.clearError} />
      <FieldLabel>توضیح یا مرجع</FieldLabel>
      <SheetTextInput
        value={reference}
        onChangeText={setReference}
        placeholder="اختیاری"
        accessibilityLabel="توضیح یا مرجع وصول"
      />
    </DepositSheetShell>
  );
}
