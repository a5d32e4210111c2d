/*
 * Joins the sale in the store with a pricing session and derives what a sale screen shows from the
 * two: totals, line prices and the reason why ordering must wait. The chosen sale fields become a
 * snapshot and the snapshot a fingerprint, and `effectiveSalePricingState` judges the held pricing
 * state against that fingerprint and against whether the sale has lines. Only a `ready` state
 * yields a quote. The preview, the resolved lines and the preview given to the totals all come
 * from that quote.
 */
import { useEffect, useMemo, useState } from "react";
import { useStore } from "zustand";
import { useShallow } from "zustand/react/shallow";
import { usePermissions } from "@/core/access/permission-checks";
import { usePriceFormatter } from "@/money/price-formatter";
import { buildCustomerGroupNameMap, useCustomerGroups } from "@/records/customers/groups";
import { validateDiscount } from "./discount-request";
import { buildSalePricingFingerprint } from "./pricing";
import { createSalePricing } from "./pricing-session";
import { effectiveSalePricingState, type SalePricingState } from "./pricing-state";
import { salePricingSnapshotOf } from "./sale-snapshot";
import { totalsOfSale } from "./sale-totals";
import { useSellFlowStore } from "./store";

/** The price that the service chose for a line, and the customer group for which it applies, if any. */
export type ResolvedSaleLine = {
  variantId: number;
  unitPrice: number;
  appliedPriceId: number | null;
  customerGroupId: number | null;
  groupName: string | null;
};

/**
 * `error` has no entry because its reason is the message carried by the pricing state itself. Null
 * for `ready` means that nothing holds the order back.
 */
const DISABLED_REASONS: Record<Exclude<SalePricingState["status"], "error">, string | null> = {
  not_required: "برای ثبت سفارش ابتدا کالا اضافه کنید",
  pending: "در حال محاسبه قیمت نهایی سفارش",
  ready: null,
};

/** Returns the service's price and all totals of the sale in progress, updated while the component is mounted. */
export function useSalePricing() {
  // The selector builds a new object on each run, so `useShallow` compares it field by field.
  // `sale` therefore keeps its identity until a field changes, which the memos below depend on.
  const sale = useSellFlowStore(
    useShallow((state) => ({
      items: state.items,
      orderChannel: state.orderChannel,
      customerId: state.customerId,
      appliedDiscountCodes: state.appliedDiscountCodes,
      manualDiscountType: state.manualDiscountType,
      manualDiscountValue: state.manualDiscountValue,
      shipping: state.shipping,
      payments: state.payments,
      adjustments: state.adjustments,
      exchange: state.exchange,
    })),
  );
  const { businessCurrencyCode } = usePriceFormatter();
  const { unknown, canAny } = usePermissions();
  const { data: groups } = useCustomerGroups({
    enabled: unknown || canAny(["customers.view", "customers.groups.view"]),
  });
  // The initializer keeps one session for the life of the component. Creating it directly in the
  // render would lose the held pricing state each time.
  const [pricing] = useState(() => createSalePricing(validateDiscount));
  useEffect(() => pricing.watch(), [pricing]);
  const heldState = useStore(pricing.state);

  const snapshot = useMemo(() => salePricingSnapshotOf(sale), [sale]);
  const pricingFingerprint = useMemo(() => buildSalePricingFingerprint(snapshot), [snapshot]);
  const pricingState = effectiveSalePricingState(heldState, pricingFingerprint, snapshot.lines.length > 0);
  const { status } = pricingState;
  const acceptedQuote = pricingState.status === "ready" ? pricingState.quote : null;
  const preview = acceptedQuote?.preview ?? null;

  const resolvedLines = useMemo(() => {
    const names = buildCustomerGroupNameMap(groups ?? []);
    const lines = acceptedQuote?.lines ?? [];
    // The map is keyed by variant, so if two quote lines shared a variant id, only the later one
    // would remain.
    return new Map(
      lines.map(({ variantId, unitPrice, appliedPriceId, customerGroupId }): [number, ResolvedSaleLine] => {
        // A line without a group gives false and a group that is not in the map gives undefined;
        // `||` turns both into null.
        const groupName = (customerGroupId !== null && names.get(customerGroupId)) || null;
        return [variantId, { variantId, unitPrice, appliedPriceId, customerGroupId, groupName }];
      }),
    );
  }, [acceptedQuote, groups]);

  const totals = useMemo(
    () => totalsOfSale(sale, { businessCurrencyCode, shippingCost: snapshot.shipping.cost, preview }),
    [sale, businessCurrencyCode, snapshot, preview],
  );

  return {
    ...totals,
    pricingState,
    pricingFingerprint,
    acceptedQuote,
    preview,
    previewError: pricingState.status === "error" ? pricingState.message : null,
    isValidating: status === "pending",
    isResolvedForCustomer: status === "ready",
    customerQuoteFailed: status === "error",
    pricingDisabledReason: status === "error" ? pricingState.message : DISABLED_REASONS[status],
    requestPreview: pricing.requestPreview,
    resolvedLines,
    groupPricedCount: [...resolvedLines.values()].filter((line) => line.customerGroupId !== null).length,
  };
}
