import { buildSalePricingFingerprint, buildSalePricingSnapshot, type SalePricingSnapshot } from "./pricing";
import type { Sale } from "./sale";
import { useSellFlowStore } from "./store";

type PricedFields = Pick<
  Sale,
  | "orderChannel"
  | "customerId"
  | "items"
  | "appliedDiscountCodes"
  | "manualDiscountType"
  | "manualDiscountValue"
  | "shipping"
>;

/** What the price of the sale depends on. */
export function salePricingSnapshotOf(
  sale: PricedFields,
  discountCodes: readonly string[] = sale.appliedDiscountCodes,
): SalePricingSnapshot {
  const { shippingCost, shippingState, shippingPostalCode } = sale.shipping;
  return buildSalePricingSnapshot({
    ...sale,
    discountCodes,
    shippingCost,
    shippingState,
    shippingPostalCode,
  });
}

/** Of the sale as it stands at this moment, not as a screen last saw it. */
export function currentSalePricingSnapshot(discountCodes?: readonly string[]): SalePricingSnapshot {
  return salePricingSnapshotOf(useSellFlowStore.getState(), discountCodes);
}

export function currentSalePricingFingerprint(): string {
  return buildSalePricingFingerprint(currentSalePricingSnapshot());
}
