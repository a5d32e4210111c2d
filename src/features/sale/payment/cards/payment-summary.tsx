import { View } from "react-native";
import { OrderSummaryCard } from "@/features/orders/order-summary-card";
import type { ExchangePlan } from "../../exchange/exchange-plan";
import { TitledCard, TitledCardRow } from "../../kit/titled-card";
import type { PaymentStep } from "../use-payment-step";
import { AmountRow } from "./amount-row";

export function PaymentSummary({ step }: { step: PaymentStep }) {
  const { isFrozen, pricing, payments, settlement, sums, formatPrice } = step;
  const { status } = pricing.pricingState;
  if (isFrozen) {
    return (
      <TitledCard title="خلاصه سفارش">
        <TitledCardRow>
          <View className="gap-2">
            <AmountRow label="مبلغ سفارش" value={formatPrice(sums.total)} />
            <AmountRow label="جمع پرداخت‌ها" value={formatPrice(sums.paid)} tone="text-money-in" />
            <AmountRow label="مانده قابل پرداخت" value={formatPrice(sums.remaining)} />
          </View>
        </TitledCardRow>
      </TitledCard>
    );
  }
  if (status !== "ready" && status !== "pending") return null;
  const hasPayments = payments.length > 0;
  const exchange = step.exchangeState.plan?.view;
  return (
    <OrderSummaryCard
      {...pricing}
      {...(exchange && exchangeSums(exchange))}
      formatPrice={formatPrice}
      hasPayments={hasPayments}
      totalPaid={settlement.paidAmount}
      remaining={settlement.remainingAmount}
      isOverpaid={settlement.isOverpaid}
      isSettled={settlement.isSettled && hasPayments}
      pending={status === "pending"}
    />
  );
}

/**
 * In an exchange, the summary deducts the returned products from the price of the new ones, because only the difference
 * is paid in money.
 */
const exchangeSums = ({ returnTotal, toOrigin, difference }: ExchangePlan["view"]) => ({
  total: difference,
  adjustments: [
    { name: "اعتبار برگشتی", amount: returnTotal, direction: "DEDUCTION" },
    { name: "تسویهٔ ماندهٔ فاکتور اصلی", amount: toOrigin, direction: "ADDITION" },
  ],
});
