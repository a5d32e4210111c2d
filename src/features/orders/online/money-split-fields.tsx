/*
 * Divides the money of an order between gateway refunds, another payment method, credit and
 * forfeit. The parent owns the split: each field reports its change through `onChange`, and the
 * unassigned rest is worked out again from the `split` that comes back. Which fields appear
 * depends on `canRefund`, on whether the order has a customer and on whether it holds money.
 */
import { isPositive } from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { FieldLabel } from "../money-sheet/fields";
import { MethodField, type useMethodChoice } from "../money-sheet/method-field";
import { type GatewayRefund, hasCustomer, type MoneySplit, unassignedMoney } from "./cancellation";
import { GatewayRefundFields } from "./gateway-refund-fields";
import { Note, OrderMoneyInput } from "./order-widgets";

type MoneySplitFieldsProps = {
  order: OnlineOrderDetail;
  split: MoneySplit;
  /**
   * Gets only the parts that changed, so the parent must merge them into the split it holds.
   */
  onChange: (changes: Partial<MoneySplit>) => void;
  method: ReturnType<typeof useMethodChoice>;
  onMethod: () => void;
  canRefund: boolean;
  money: (amount: bigint) => string;
};

/** Lets the user decide how much of an order's money is refunded, left as the customer's credit or kept by the shop. */
export function MoneySplitFields({
  order,
  split,
  onChange,
  method,
  onMethod,
  canRefund,
  money,
}: MoneySplitFieldsProps) {
  const { gatewayRefunds } = split;
  // Passes on the full list with one entry exchanged, because a partial change replaces
  // `gatewayRefunds` as a whole.
  const replace = (changed: GatewayRefund) =>
    onChange({
      gatewayRefunds: gatewayRefunds.map((one) => (one.attemptId === changed.attemptId ? changed : one)),
    });
  // Called as a function, not used as a component. A component defined here would be a new type on
  // every render, and React would remount the input while the user types.
  const amountField = (part: "refund" | "toCredit" | "forfeit", label: string) => (
    <>
      <FieldLabel>{label}</FieldLabel>
      <OrderMoneyInput
        value={split[part]}
        onChangeValue={(amount) => onChange({ [part]: amount })}
        currencyCode={order.currency}
        accessibilityLabel={`مبلغ ${label}`}
      />
    </>
  );
  const holdsMoney = isPositive(order.advancesHeld);
  // Positive while money is left over and negative when too much is assigned. With 800 held, 500
  // refunded and 200 as credit, the first warning names the remaining 100.
  const unassigned = unassignedMoney(order, split);
  // The payment method is asked for only when `refund` is above 0, the same case in which
  // `isSplitComplete` requires one. A guest's order has no credit field, so without `canRefund`
  // only forfeiting is offered.
  return (
    <>
      {canRefund
        ? gatewayRefunds.map((refund) => (
            <GatewayRefundFields
              key={refund.attemptId}
              refund={refund}
              onChange={replace}
              currency={order.currency}
              money={money}
            />
          ))
        : null}
      {!canRefund && gatewayRefunds.length > 0 ? (
        <Note tone="warning">
          برگرداندن پول به مشتری به مجوز «مرجوعی و استرداد وجه» نیاز دارد؛ پول را اعتبار مشتری نگه دارید یا
          ضبط کنید.
        </Note>
      ) : null}
      {holdsMoney && canRefund ? amountField("refund", "برگشت با روش دیگر") : null}
      {split.refund > 0 ? (
        <MethodField
          label="روش برگرداندن"
          choice={method}
          noneText="روش پرداخت فعالی برای برگرداندن وجه نیست."
          onChange={onMethod}
        />
      ) : null}
      {holdsMoney && hasCustomer(order) ? amountField("toCredit", "اعتبار مشتری") : null}
      {holdsMoney ? amountField("forfeit", "ضبط") : null}
      {unassigned !== 0n ? (
        <Note tone="warning">
          {unassigned > 0n
            ? `${money(unassigned)} هنوز تکلیفش مشخص نیست.`
            : `جمع مبلغ‌ها ${money(-unassigned)} بیشتر از پول سفارش است.`}
        </Note>
      ) : holdsMoney ? (
        <Note>تکلیف همهٔ پول سفارش مشخص است.</Note>
      ) : null}
    </>
  );
}
