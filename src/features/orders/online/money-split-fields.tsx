import { isPositive, scaledText } from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { useAmountText } from "@/money/amount";
import { FieldLabel } from "../money-sheet/fields";
import { MethodField, type useMethodChoice } from "../money-sheet/method-field";
import { type GatewayRefund, hasCustomer, type MoneySplit, unassignedMoney } from "./cancellation";
import { GatewayRefundFields } from "./gateway-refund-fields";
import { Note, OrderMoneyInput } from "./order-widgets";

type MoneySplitFieldsProps = {
  order: OnlineOrderDetail;
  split: MoneySplit;
  onChange: (changes: Partial<MoneySplit>) => void;
  method: ReturnType<typeof useMethodChoice>;
  onMethod: () => void;
  canRefund: boolean;
};

/** Back to the customer, onto his credit, or kept by the shop. */
export function MoneySplitFields({
  order,
  split,
  onChange,
  method,
  onMethod,
  canRefund,
}: MoneySplitFieldsProps) {
  const { gatewayRefunds } = split;
  const amountText = useAmountText();
  const money = (amount: bigint) => amountText(scaledText(amount), { currency: order.currency }).text;
  const replace = (changed: GatewayRefund) =>
    onChange({
      gatewayRefunds: gatewayRefunds.map((one) => (one.attemptId === changed.attemptId ? changed : one)),
    });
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
    </>
  );
}

/** Whether all of the money has somewhere to go. */
export function MoneySplitNote({
  order,
  split,
  method,
}: Pick<MoneySplitFieldsProps, "order" | "split" | "method">) {
  const amountText = useAmountText();
  const money = (amount: bigint) => amountText(scaledText(amount), { currency: order.currency }).text;
  const unassigned = unassignedMoney(order, split);
  if (unassigned !== 0n)
    return (
      <Note tone="warning">
        {unassigned > 0n
          ? `${money(unassigned)} هنوز تکلیفش مشخص نیست.`
          : `جمع مبلغ‌ها ${money(-unassigned)} بیشتر از پول سفارش است.`}
      </Note>
    );
  if (!isPositive(order.advancesHeld)) return null;
  const unproven = split.gatewayRefunds.find(
    ({ amount, via, reference }) => amount > 0 && via === "PANEL" && !reference.trim(),
  );
  if (unproven) return <Note tone="warning">{`شمارهٔ پیگیری استرداد ${unproven.name} را بنویسید.`}</Note>;
  const lacksMethod = split.refund > 0 && method.id === 0 && method.offered.length > 0;
  if (lacksMethod) return <Note tone="warning">روش برگرداندن را انتخاب کنید.</Note>;
  return <Note>تکلیف همهٔ پول سفارش مشخص است.</Note>;
}
