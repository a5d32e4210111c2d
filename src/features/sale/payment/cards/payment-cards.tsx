import type { ReactNode } from "react";
import Animated, { LinearTransition } from "react-native-reanimated";
import { InstallmentSaleCard } from "@/features/sale/installment/installment-sale-card";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { SaleAdjustmentsCard } from "../../adjustments/sale-adjustments-card";
import { useSellFlowStore } from "../../store";
import type { OpenSheet } from "../payment-sheets";
import type { PaymentStep } from "../use-payment-step";
import { DiscountCard } from "./discount-card";
import { ExchangeCard } from "./exchange-card";
import { PaymentSummary } from "./payment-summary";
import { PaymentsCard } from "./payments-card";
import { PriceFailureCard } from "./price-failure-card";
import { RemainderCard, WalkInRemainderCard } from "./remainder-card";

type PaymentCardsProps = {
  step: PaymentStep;
  onOpen: (sheet: OpenSheet) => void;
  onSelectCustomer: () => void;
};

/**
 * The body of the payment step. Discounts, adjustments and installments are hidden in an exchange, and while a card
 * terminal is collecting the sale's amount.
 */
export function PaymentCards({ step, onOpen, onSelectCustomer }: PaymentCardsProps) {
  const { pricing, installment, exchange, payments, debt, isFrozen, isSaving, formatPrice } = step;
  const removeAdjustment = useSellFlowStore((sale) => sale.removeAdjustment);
  const addPayment = () => onOpen({ name: "payment" });
  const { plan } = step.exchangeState;
  const isMoneyIn = !plan || plan.difference > 0n;
  return (
    <>
      {isMoneyIn || payments.length > 0 ? (
        <Moving>
          <PaymentsCard step={step} onAdd={addPayment} />
        </Moving>
      ) : null}
      {isFrozen || exchange ? null : (
        <>
          <Moving>
            <DiscountCard step={step} onEdit={() => onOpen({ name: "discount" })} />
          </Moving>
          <Moving>
            <SaleAdjustmentsCard
              rows={pricing.adjustments}
              formatPrice={formatPrice}
              disabled={isSaving}
              onAdd={() => onOpen({ name: "adjustment", request: { id: Date.now(), kind: "add" } })}
              onEdit={(row) => onOpen({ name: "adjustment", request: { id: Date.now(), kind: "edit", row } })}
              onRemove={({ key }) => removeAdjustment(key)}
            />
          </Moving>
          {installment.available ? (
            <Moving>
              <InstallmentSaleCard
                state={installment}
                formatPrice={formatPrice}
                disabled={isSaving}
                onSelectCustomer={onSelectCustomer}
                onAddDownPayment={addPayment}
              />
            </Moving>
          ) : null}
        </>
      )}
      {exchange ? (
        <Moving>
          <ExchangeCard step={step} exchange={exchange} />
        </Moving>
      ) : null}
      {debt.hasOpenTerms ? (
        <Moving>
          <RemainderCard step={step} />
        </Moving>
      ) : null}
      {debt.isWalkIn ? (
        <Moving>
          <WalkInRemainderCard onSelectCustomer={onSelectCustomer} />
        </Moving>
      ) : null}
      {pricing.customerQuoteFailed && !isFrozen ? (
        <Moving>
          <PriceFailureCard />
        </Moving>
      ) : null}
      <Moving>
        <PaymentSummary step={step} />
      </Moving>
    </>
  );
}

/** Animates a card to its new position when the cards above it change. */
const Moving = ({ children }: { children: ReactNode }) => (
  <Animated.View layout={MOVES}>{children}</Animated.View>
);

const MOVES = LinearTransition.duration(MOTION_TIMING.micro);
