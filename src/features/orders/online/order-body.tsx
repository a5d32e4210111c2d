/*
 * Lays out one online order as a column of cards: its facts, the instalment request, the products
 * with their total, the receipts, the gateway payments and the money card. The body ties the
 * order's currency into one formatter and hands it to the rows, which then print amounts without
 * knowing the currency. The cards for instalments, receipts and gateway payments appear only if
 * the order has them. Reservation, payment and notice statuses are looked up in label tables and
 * shown as they are when a table lacks them.
 */
import { View } from "react-native";
import {
  ATTEMPT_STATUS_LABELS,
  isPositive,
  OUTBOX_STATUS_LABELS,
  RESERVATION_LABELS,
} from "@/domain/orders/online-order";
import type {
  GatewayAttempt,
  OnlineOrderDetail,
  OnlineOrderLine,
} from "@/domain/orders/online-order-records";
import { faNumber } from "@/domain/text/fa-number";
import { useAmountText } from "@/money/amount";
import { PriceText } from "@/money/price-text";
import { Text } from "@/ui/text";
import { MoneyCard } from "./money-card";
import { OnlineOrderProofCard } from "./online-order-proof-card";
import { joinedByDots, type OrderMoney, orderFacts } from "./order-facts";
import { DetailCard, InfoRow, ToneChip } from "./order-widgets";
import type { OnlineOrderPermissions } from "./permissions";

/** The details of an online order, from the customer and the products to the payments. */
export function OrderBody({ data, can }: { data: OnlineOrderDetail; can: OnlineOrderPermissions }) {
  const amountText = useAmountText();
  // Only the `text` of the formatted amount is used, because the rows put it into longer strings
  // such as "2 × price".
  const money: OrderMoney = (amount) => amountText(amount, { currency: data.currency }).text;
  // Judging a receipt takes both the order's `reviewProofs` action and the user's right. Seeing
  // its picture takes the right alone, so the picture stays visible when the order no longer
  // allows a review.
  return (
    <View className="gap-3">
      <DetailCard>
        {orderFacts(data, money).map((fact) => (
          <InfoRow key={fact.label} selectable {...fact} />
        ))}
      </DetailCard>
      <InstallmentCard order={data} money={money} />
      <DetailCard title="کالاها">
        {data.lines.map((line) => (
          <OrderLine key={line.id} line={line} money={money} />
        ))}
        <View className="h-px bg-separator" />
        <View className="flex-row-reverse items-center justify-between gap-3">
          <Text className="font-bold">جمع کل</Text>
          <PriceText className="text-[16px]">{money(data.total)}</PriceText>
        </View>
      </DetailCard>
      {data.proofs.length > 0 ? (
        <DetailCard title="رسیدهای کارت‌به‌کارت">
          {data.proofs.map((proof) => (
            <OnlineOrderProofCard
              key={proof.id}
              proof={proof}
              currency={data.currency}
              canReview={Boolean(data.actions.reviewProofs) && can.reviewReceipts}
              canSeeImage={can.reviewReceipts}
            />
          ))}
        </DetailCard>
      ) : null}
      {data.gatewayAttempts.length > 0 ? (
        <DetailCard title="پرداخت‌های درگاه">
          {data.gatewayAttempts.map((attempt) => (
            <Attempt key={attempt.id} attempt={attempt} money={money} />
          ))}
        </DetailCard>
      ) : null}
      <MoneyCard data={data} />
    </View>
  );
}

/**
 * Returns nothing for an order without an instalment request, so the body can render it without a
 * check of its own.
 */
function InstallmentCard({ order, money }: { order: OnlineOrderDetail; money: OrderMoney }) {
  if (!order.installment) return null;
  // The terms can be missing and their name can be empty; both show as "—".
  const { terms, count, downPayment } = order.installment;
  return (
    <DetailCard title="درخواست خرید اقساطی">
      <InfoRow label="طرح" value={terms?.name || "—"} />
      <InfoRow label="تعداد قسط" value={faNumber(count)} />
      <InfoRow label="پیش‌پرداخت" value={money(downPayment)} />
      <InfoRow label="وضعیت" value={<InstallmentChip status={order.status} request={order.installment} />} />
    </DetailCard>
  );
}

/**
 * `NonNullable` takes out the missing request, a case that `InstallmentCard` has already ruled
 * out.
 */
type InstallmentChipProps = { status: string; request: NonNullable<OnlineOrderDetail["installment"]> };

/**
 * The order of the checks matters. A request that was paid and then rejected must show as
 * rejected, and one that was paid and invoiced must show as approved instead of still waiting.
 * `status` belongs to the order, the other fields to the request.
 */
function InstallmentChip({ status, request }: InstallmentChipProps) {
  if (request.rejectedAt) return <ToneChip label="ردشده" tone="neutral" />;
  if (status === "INVOICED") return <ToneChip label="تأییدشده" tone="success" />;
  if (request.paid) return <ToneChip label="پیش‌پرداخت رسیده؛ در انتظار تأیید" tone="warning" />;
  return <ToneChip label="در انتظار پیش‌پرداخت" tone="neutral" />;
}

function OrderLine({ line, money }: { line: OnlineOrderLine; money: OrderMoney }) {
  // The line's total is shown as recorded and not multiplied out here, so it need not equal
  // quantity times unit price.
  const { description, quantity, unitPrice, totalAmount, reservation } = line;
  // `Number` drops trailing zeros: a quantity of "2.000" becomes 2 before its digits are
  // formatted.
  const count = faNumber(Number(quantity));
  return (
    <View className="gap-0.5">
      <Text className="font-medium">{description}</Text>
      <View className="flex-row-reverse items-start justify-between gap-3">
        <Text className="shrink font-num text-[12px] text-muted-foreground">
          {joinedByDots(
            `${count} × ${money(unitPrice)}`,
            reservation && (RESERVATION_LABELS[reservation.status] ?? reservation.status),
          )}
        </Text>
        <PriceText className="text-[13px]">{money(totalAmount)}</PriceText>
      </View>
    </View>
  );
}

/**
 * The second row joins the status, the refundable amount if it is above zero, and the delivery
 * notice. Parts that are false or null vanish together with their dot, so a plain payment with
 * nothing to refund shows its status alone. The tracking number gets a row only if there is one.
 */
function Attempt({ attempt, money }: { attempt: GatewayAttempt; money: OrderMoney }) {
  const { providerName, amount, status, reference, refundable } = attempt;
  return (
    <View className="gap-0.5">
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text className="shrink font-medium">{providerName}</Text>
        <PriceText className="text-[13px]">{money(amount)}</PriceText>
      </View>
      <Text className="font-num text-[12px] text-muted-foreground">
        {joinedByDots(
          ATTEMPT_STATUS_LABELS[status] ?? status,
          isPositive(refundable) && `قابل استرداد ${money(refundable)}`,
          deliveryNotice(attempt),
        )}
      </Text>
      {reference ? <InfoRow label="شمارهٔ پیگیری" value={reference} isCode /> : null}
    </View>
  );
}

/** The state of the delivery notice that "buy now, pay later" providers expect. Null for other payments. */
function deliveryNotice({ bnpl, delivery }: GatewayAttempt): string | null {
  if (!bnpl) return null;
  // A "buy now, pay later" payment without a notice record gets a text saying that the notice
  // follows once the order is shipped or delivered.
  if (!delivery) return "اعلام تحویل پس از ارسال یا تحویل";
  const label = OUTBOX_STATUS_LABELS[delivery.status] ?? delivery.status;
  // The result adds to the status label and does not replace it: only "NOT_REQUIRED" appends the
  // words in brackets, any other result leaves the label alone.
  return `اعلام تحویل: ${label}${delivery.result === "NOT_REQUIRED" ? " (لازم نبود)" : ""}`;
}
