import type { CreateOrderInput } from "@/features/orders/create-request";
import { buildSaleSubmissionItems, type SalePricingQuote } from "./pricing-quote";
import { isAcceptedSalePricingCurrent } from "./pricing-state";
import type { SalePayment, SaleShipping } from "./sale";
import { currentSalePricingFingerprint } from "./sale-snapshot";
import { useSellFlowStore } from "./store";

const textOrAbsent = (text: string | undefined) => text?.trim() || undefined;

/** Returns the request that records the current sale as an order, at the accepted price. */
export function saleOrderInput(
  quote: SalePricingQuote,
  branchId: number,
  payments: readonly SalePayment[],
): CreateOrderInput {
  const sale = useSellFlowStore.getState();
  const shipment = sale.orderChannel === "online" ? shipmentOf(sale.shipping) : null;
  const adjustments = sale.exchange ? [] : sale.adjustments.filter(({ value }) => value > 0);
  return {
    branchId,
    sourceChannel: "MOBILE",
    userId: sale.customerId ?? undefined,
    description: textOrAbsent(sale.description),
    items: buildSaleSubmissionItems(quote),
    discountCodes: sale.appliedDiscountCodes,
    ...(sale.manualDiscountType && {
      manualDiscountType: sale.manualDiscountType,
      manualDiscountValue: sale.manualDiscountValue,
    }),
    shipments: shipment ? [shipment] : [],
    ...(adjustments.length > 0 && {
      adjustments: adjustments.map(({ typeId, value }) => ({ typeId, value })),
    }),
    payments: payments.map(({ paymentMethodId, amount, details }) => ({
      paymentMethodId,
      amount,
      details: textOrAbsent(details),
    })),
  };
}

/** Returns the shipping fields that are filled in, or null if none are. */
export function shipmentOf({ shippingCost, ...recipient }: SaleShipping) {
  const filled = Object.entries(recipient)
    .map(([name, text]) => [name, text.trim()])
    .filter(([, text]) => text);
  const shipment: Partial<SaleShipping> = Object.fromEntries(filled);
  if (shippingCost > 0) shipment.shippingCost = shippingCost;
  return Object.keys(shipment).length > 0 ? shipment : null;
}

/**
 * Returns the request of `saleOrderInput` for a card-terminal checkout, which records the order after the card payment.
 * Payments from the customer's credit are included, because no separate request spends the credit in this case.
 */
export function snapshotSaleForTerminal(quote: SalePricingQuote, branchId: number): CreateOrderInput {
  const sale = useSellFlowStore.getState();
  const isCurrent =
    sale.terminalWorkflowId === null &&
    sale.draftReady &&
    sale.branchId === branchId &&
    isAcceptedSalePricingCurrent(quote, currentSalePricingFingerprint());
  if (!isCurrent) throw new Error("BANK_TERMINAL_STALE_PRICING");
  return saleOrderInput(quote, branchId, sale.payments);
}
