/*
 * Shows where an order's money came from and where it went. Advances, refunds and invoice payments
 * are separate lists in the data, and each becomes a group of `PaymentRow`s that differ in label,
 * direction and notes. `advanceNotes` adds to each advance how its amount was used.
 */
import { View } from "react-native";
import { parseMoney } from "@/domain/accounting/money-values";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { isPositive, OUTBOX_STATUS_LABELS, PAYMENT_METHOD_LABELS } from "@/domain/orders/online-order";
import type {
  OnlineOrderAdvance,
  OnlineOrderDetail,
  OnlineOrderPayment,
} from "@/domain/orders/online-order-records";
import { useAmountText } from "@/money/amount";
import { PriceText } from "@/money/price-text";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { dayText, joinedByDots, type OrderMoney } from "./order-facts";
import { DetailCard, Note } from "./order-widgets";

/** Lists an order's advance payments, refunds and invoice payments. */
export function MoneyCard({ data }: { data: OnlineOrderDetail }) {
  const { advances, refunds, invoice, status, cashOnDelivery, currency } = data;
  const amountText = useAmountText();
  // Binds the order's currency, so that `advanceNotes` can format amounts without knowing it.
  const money: OrderMoney = (amount) => amountText(amount, { currency }).text;
  // An order without an invoice has no invoice payments, but its advances and refunds are still
  // listed.
  const payments = invoice?.payments ?? [];
  if (advances.length + refunds.length + payments.length === 0) {
    return (
      <DetailCard title="پرداخت‌ها">
        <Note>
          {cashOnDelivery
            ? "پرداخت در محل: پیک هنگام تحویل وصول می‌کند."
            : "هنوز پولی برای این سفارش ثبت نشده است."}
        </Note>
      </DetailCard>
    );
  }
  // Refunds are the only rows marked `out`. If one has a request to the provider, its note shows
  // that request's status, or the raw code when there is no label for it.
  return (
    <DetailCard title="پرداخت‌ها">
      {advances.map((row) => (
        <PaymentRow
          key={row.id}
          row={row}
          currency={currency}
          kind="پیش‌دریافت"
          notes={advanceNotes(row, money, status === "CANCELLED")}
        />
      ))}
      {refunds.map((row) => (
        <PaymentRow
          key={row.id}
          row={row}
          currency={currency}
          kind="استرداد"
          out
          notes={[
            row.providerRequest &&
              `درخواست به درگاه: ${OUTBOX_STATUS_LABELS[row.providerRequest.status] ?? row.providerRequest.status}`,
          ]}
        />
      ))}
      {payments.map((row) => (
        <PaymentRow key={row.id} row={row} currency={currency} kind="دریافت فاکتور" />
      ))}
    </DetailCard>
  );
}

/** What an advance payment was used for. Money that a cancelled order still holds is the customer's credit. */
function advanceNotes(advance: OnlineOrderAdvance, money: OrderMoney, isCancelled: boolean) {
  // The last amount is what remains unused, and only its label depends on whether the order is
  // cancelled.
  const uses = [
    ["به فاکتور", advance.applied],
    ["ضبط", advance.forfeited],
    ["سایر", advance.adjusted],
    ["مسترد", advance.refunded],
    [isCancelled ? "اعتبار مشتری" : "نگه‌داشته", advance.held],
  ] as const;
  // Amounts that are not positive become false instead of a text. If 300 of an advance of 500 went
  // to the invoice and 200 is still held, two texts and three false values result.
  return uses.map(([use, amount]) => isPositive(amount) && `${use} ${money(amount)}`);
}

type PaymentRowProps = {
  row: OnlineOrderPayment;
  currency: string;
  kind: string;
  /** True for money that the shop has paid out. */
  out?: boolean;
  /**
   * May contain null or false, so callers can write conditional notes inline.
   */
  notes?: readonly (string | null | false)[];
};

function PaymentRow({ row, currency, kind, out = false, notes = [] }: PaymentRowProps) {
  const { colors } = useTheme();
  const amount = parseMoney(row.total);
  // The total is negated for money paid out, so a refund of 300 is formatted as -300. The sign is
  // requested for incoming money too, so direction does not depend on colour alone.
  const { text } = useAmountText()(out ? -amount : amount, { currency, sign: "always" });
  // This is the status of the payment itself, not of the order. A cancelled payment stays in the
  // list with a mark after its number.
  const isVoid = row.status === "CANCELLED";
  // Only a missing number is left out. The leading space belongs to the number, so the label has
  // no stray gap without it.
  const number = row.number == null ? "" : ` ${toPersianNumber(row.number)}`;
  const methods = row.methods.map((method) => PAYMENT_METHOD_LABELS[method] ?? method).join("، ");
  return (
    <View className="gap-0.5">
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text className="shrink font-num-medium">{`${kind}${number}${isVoid ? " (ابطال‌شده)" : ""}`}</Text>
        <PriceText className="text-[13px]" style={{ color: out ? colors.moneyOut : colors.moneyIn }}>
          {text}
        </PriceText>
      </View>
      <Text className="font-num text-[12px] text-muted-foreground">
        {joinedByDots(dayText(row.paymentDate), methods, ...notes)}
      </Text>
    </View>
  );
}
