/*
 * Keeps the account and amount of a courier's collection and shows the fields that edit them. The
 * caller owns the state through `useCollection` and passes the result to `CollectionFields`, so it
 * can also read `value`, `paymentId` and `isComplete` when it sends the step.
 */
import { useState } from "react";
import { scaledNumber, scaledText, toScaled } from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { FieldLabel } from "../money-sheet/fields";
import { CourierAccountPills } from "./account-pills";
import { OrderMoneyInput } from "./order-widgets";
import { useDocumentId } from "./use-document-id";

/** The state of the fields for money that a courier has collected. The amount starts as all that the customer owes. */
export function useCollection({ courierAccounts }: OnlineOrderDetail, remaining: bigint) {
  // A sole account is chosen at once. With none or several the id stays empty, and `isComplete` is
  // false until one is picked.
  const [accountId, setAccountId] = useState(courierAccounts.length === 1 ? courierAccounts[0].id : "");
  // Read on the first render only, so a later change of `remaining` does not overwrite what the
  // user typed.
  const [amount, setAmount] = useState(() => scaledNumber(remaining));
  const payment = useDocumentId();
  return {
    accountId,
    setAccountId,
    amount,
    setAmount,
    renew: payment.renew,
    isComplete: accountId !== "" && amount > 0,
    paymentId: payment.id,
    value: { moneyAccountId: accountId, amount: scaledText(toScaled(amount)) },
  };
}

type CollectionFieldsProps = {
  order: OnlineOrderDetail;
  collection: ReturnType<typeof useCollection>;
  onChange: () => void;
};

export function CollectionFields({ order, collection, onChange }: CollectionFieldsProps) {
  // Wraps a setter so that an edit also renews the payment's document id and tells the parent. The
  // comma in `<Value,>` keeps TSX from reading it as a tag.
  const changing =
    <Value,>(set: (value: Value) => void) =>
    (value: Value) => {
      set(value);
      collection.renew();
      onChange();
    };
  return (
    <>
      <FieldLabel>حساب واسط پیک</FieldLabel>
      <CourierAccountPills
        order={order}
        accountId={collection.accountId}
        onSelect={changing(collection.setAccountId)}
      />
      <FieldLabel>مبلغ وصول</FieldLabel>
      <OrderMoneyInput
        value={collection.amount}
        onChangeValue={changing(collection.setAmount)}
        currencyCode={order.currency}
        accessibilityLabel="مبلغ وصول پیک"
      />
    </>
  );
}
