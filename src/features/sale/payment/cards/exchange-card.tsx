import { View } from "react-native";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { formatOrderNumber } from "@/domain/orders/order-number";
import { faNumber } from "@/domain/text/fa-number";
import { AlertLine } from "@/ui/alert-line";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { cancelExchange } from "../../exchange/cancel-exchange";
import type { ExchangePlan } from "../../exchange/exchange-plan";
import { TitledCard, TitledCardDivider, TitledCardRow } from "../../kit/titled-card";
import type { SaleExchange } from "../../sale";
import type { PaymentStep } from "../use-payment-step";
import { AmountRow } from "./amount-row";

/** Shows the returned products, the amounts and who owes the difference. Lets the user cancel the exchange. */
export function ExchangeCard({ step, exchange }: { step: PaymentStep; exchange: SaleExchange }) {
  const { formatPrice, isSaving } = step;
  const { plan, planError, retry } = step.exchangeState;
  const returned = exchange.lines.map(({ name, quantity }) => `${name} ×${faNumber(quantity)}`);
  return (
    <TitledCard title="تعویض">
      <TitledCardRow>
        <Text className="font-num-medium">{`برگشت از فاکتور ${formatOrderNumber(exchange.originNumber, "fa")}`}</Text>
        <Text className="font-num text-[12px] text-muted-foreground">{returned.join("، ")}</Text>
      </TitledCardRow>
      <TitledCardDivider />
      <TitledCardRow>
        {plan ? (
          <Sums plan={plan} formatPrice={formatPrice} />
        ) : planError ? (
          <View className="gap-1">
            <AlertLine text={planError} />
            <TextLink label="تلاش دوباره" onPress={retry} />
          </View>
        ) : (
          <Text className="text-[13px] text-muted-foreground">در حال محاسبهٔ تعویض…</Text>
        )}
      </TitledCardRow>
      {plan && plan.difference < 0n ? <SettlementChoice step={step} /> : null}
      <TitledCardDivider />
      <TextLink
        tone="plain"
        label="لغو تعویض (ادامه به‌صورت فروش)"
        accessibilityLabel="لغو تعویض و ادامه به‌صورت فروش"
        disabled={isSaving}
        onPress={() => void cancelExchange()}
      />
    </TitledCard>
  );
}

type SumsProps = { plan: ExchangePlan; formatPrice: (amount: number) => string };

function Sums({ plan, formatPrice }: SumsProps) {
  const { returnTotal, toOrigin, saleTotal, difference } = plan.view;
  const { returnedAdditions, returnedDeductions } = plan;
  const isMoneyIn = difference >= 0;
  return (
    <View className="gap-2">
      {returnedDeductions > 0 ? (
        <AmountRow label="سهم کسورات فاکتور" value={formatPrice(-returnedDeductions)} />
      ) : null}
      <AmountRow label="اعتبار برگشتی" value={formatPrice(returnTotal)} />
      {returnedAdditions > 0 ? (
        <AmountRow label="شامل ارسال و اضافات فاکتور" value={formatPrice(returnedAdditions)} />
      ) : null}
      {toOrigin > 0 ? <AmountRow label="تسویهٔ ماندهٔ فاکتور اصلی" value={formatPrice(-toOrigin)} /> : null}
      <AmountRow label="فاکتور تازه" value={formatPrice(saleTotal)} />
      <AmountRow
        label={isMoneyIn ? "دریافت از مشتری" : "پرداختنی به مشتری"}
        value={formatPrice(Math.abs(difference))}
        tone={isMoneyIn ? "text-money-in" : "text-money-out"}
      />
    </View>
  );
}

/** Asks whether the difference is refunded, and by which method, or kept as the customer's credit. */
function SettlementChoice({ step }: { step: PaymentStep }) {
  const { exchange, exchangeSettlement: chosen, setExchangeSettlement, methods } = step;
  const refundId = chosen?.mode === "refund" ? chosen.paymentMethodId : null;
  return (
    <>
      <TitledCardDivider />
      <TitledCardRow>
        <Text className="mb-2 text-[13px] text-muted-foreground">تکلیف مابه‌التفاوت</Text>
        <View className="flex-row-reverse flex-wrap gap-2">
          {methods
            .filter(({ type }) => type !== "GATEWAY")
            .map(({ id, label }) => (
              <ChoiceChip
                key={id}
                label={`برگرداندن با ${label}`}
                selected={id === refundId}
                onPress={() => setExchangeSettlement({ mode: "refund", paymentMethodId: id })}
              />
            ))}
          {exchange?.customerId != null ? (
            <ChoiceChip
              label={DEPOSIT_LABELS.toCredit}
              selected={chosen?.mode === "credit"}
              onPress={() => setExchangeSettlement({ mode: "credit" })}
            />
          ) : null}
        </View>
      </TitledCardRow>
    </>
  );
}
