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

/** Returns the snapshot of the sale that is now in the store, which may be newer than what a screen last rendered. */
export function currentSalePricingSnapshot(discountCodes?: readonly string[]): SalePricingSnapshot {
  return salePricingSnapshotOf(useSellFlowStore.getState(), discountCodes);
}

export function currentSalePricingFingerprint(): string {
  return buildSalePricingFingerprint(currentSalePricingSnapshot());
}
