/*
 * Turns the cart into a frozen, normalized snapshot, from which both the request to the service
 * and the fingerprint are built. Since the two share one source, a detail that is normalized away
 * affects neither. Details that cannot apply, such as shipping for an in-person sale, are blanked
 * in the snapshot, so editing them does not outdate a price.
 */
import { type ManualDiscountType, manualDiscountTypes } from "@/domain/orders/calculator";
import { normalizeOrderDiscountCodes } from "@/domain/orders/discount-codes";
import type { OrderChannel } from "@/domain/orders/status";

// A sale is priced by the service. The cart is reduced to a snapshot, and a price is valid only for the snapshot
// that it was requested for.

export interface SalePricingInput {
  /**
   * Any value other than "online" is treated as an in-person sale.
   */
  orderChannel: string;
  customerId: number | null;
  items: readonly {
    productId: number;
    variantId: number;
    quantity: number;
    /**
     * Enters the snapshot only if priceEdited is true. Otherwise the service sets the price, and a
     * change here leaves the fingerprint as it was.
     */
    unitPrice: number;
    priceEdited?: boolean;
  }[];
  discountCodes: readonly string[];
  /**
   * A value that is not a known type, such as an empty string, means no manual discount, and
   * manualDiscountValue is then ignored.
   */
  manualDiscountType: string;
  manualDiscountValue: number;
  shippingCost: number;
  shippingState: string;
  shippingPostalCode: string;
}

export interface SalePricingLine {
  /**
   * Product and variant id joined by a colon, e.g. "1:11".
   */
  readonly lineId: string;
  readonly productId: number;
  readonly variantId: number;
  readonly quantity: number;
  /** "MANUAL": the cashier typed the price; else the service chooses it. */
  readonly mode: "AUTO" | "MANUAL";
  /**
   * Present on "MANUAL" lines only.
   */
  readonly unitPrice?: number;
}

export interface SalePricingSnapshot {
  readonly channel: "MOBILE";
  readonly orderChannel: OrderChannel;
  readonly customerId: number | null;
  readonly lines: readonly SalePricingLine[];
  readonly discountCodes: readonly string[];
  /**
   * Both are null if there is no manual discount.
   */
  readonly manualDiscount: { readonly type: ManualDiscountType | null; readonly value: number | null };
  /**
   * Cost 0 and empty strings unless the sale is online.
   */
  readonly shipping: { readonly cost: number; readonly state: string; readonly postalCode: string };
}

/** The body of the request that prices a cart. */
export interface SaleDiscountRequest {
  /**
   * Optional properties are left out when they do not apply, rather than sent as null, zero or an
   * empty string.
   */
  channel?: "MOBILE";
  customerId?: number;
  discountCodes?: string[];
  manualDiscountType?: ManualDiscountType;
  manualDiscountValue?: number;
  shippingCost?: number;
  shippingState?: string;
  shippingPostalCode?: string;
  /**
   * A unitPrice is given for typed prices only. A line without one leaves the price to the
   * service.
   */
  items: { variantId: number; quantity: number; unitPrice?: number }[];
}

/**
 * JSON.stringify writes NaN and Infinity as null, so they become 0 before they can reach the
 * fingerprint or the request.
 */
const finite = (value: number) => (Number.isFinite(value) ? value : 0);

export const isId = (value: unknown): value is number => Number.isInteger(value) && Number(value) > 0;
/**
 * 0 marks an unusable id. It cannot be mistaken for a real one, because isId accepts positive
 * whole numbers only.
 */
const idOrZero = (value: number) => (isId(value) ? value : 0);

export function buildSalePricingSnapshot(input: SalePricingInput): SalePricingSnapshot {
  const isOnline = input.orderChannel === "online";
  const type = manualDiscountTypes.find((known) => known === input.manualDiscountType) ?? null;
  // Object.freeze is shallow, so each nested object and list is frozen separately. The codes are
  // sorted so that the order in which they were entered does not change the fingerprint.
  return Object.freeze({
    channel: "MOBILE",
    orderChannel: isOnline ? "online" : "in_person",
    customerId: isId(input.customerId) ? input.customerId : null,
    lines: Object.freeze(input.items.map(pricingLine)),
    discountCodes: Object.freeze(normalizeOrderDiscountCodes(input.discountCodes).sort()),
    manualDiscount: Object.freeze({ type, value: type && finite(input.manualDiscountValue) }),
    shipping: Object.freeze({
      cost: isOnline ? Math.max(0, finite(input.shippingCost)) : 0,
      state: isOnline ? input.shippingState.trim() : "",
      postalCode: isOnline ? input.shippingPostalCode.trim() : "",
    }),
  });
}

/**
 * For example, product 2, variant 22 with a typed price of 400 becomes line "2:22" in "MANUAL"
 * mode with unitPrice 400. Without priceEdited the same item becomes "AUTO" and its price is
 * dropped.
 */
function pricingLine(item: SalePricingInput["items"][number]): SalePricingLine {
  const productId = idOrZero(item.productId);
  const variantId = idOrZero(item.variantId);
  const line = { lineId: `${productId}:${variantId}`, productId, variantId, quantity: finite(item.quantity) };
  return Object.freeze(
    item.priceEdited === true
      ? { ...line, mode: "MANUAL", unitPrice: finite(item.unitPrice) }
      : { ...line, mode: "AUTO" },
  );
}

/** Returns the same string for equal snapshots, because their properties are always in the same order. */
export function buildSalePricingFingerprint(snapshot: SalePricingSnapshot): string {
  return JSON.stringify(snapshot);
}

/**
 * Expects a snapshot from buildSalePricingSnapshot, and so checks no values again. The order
 * channel is not sent, although it is part of the fingerprint: it shows only in whether shipping
 * details are present. The codes are copied because the snapshot's list is frozen and the
 * request's is mutable.
 */
export function buildSaleDiscountRequest(snapshot: SalePricingSnapshot): SaleDiscountRequest {
  const { channel, customerId, discountCodes, manualDiscount, shipping } = snapshot;
  return {
    channel,
    ...(customerId !== null && { customerId }),
    ...(discountCodes.length > 0 && { discountCodes: [...discountCodes] }),
    ...(manualDiscount.type && {
      manualDiscountType: manualDiscount.type,
      manualDiscountValue: manualDiscount.value ?? 0,
    }),
    ...(shipping.cost > 0 && { shippingCost: shipping.cost }),
    ...(shipping.state && { shippingState: shipping.state }),
    ...(shipping.postalCode && { shippingPostalCode: shipping.postalCode }),
    items: snapshot.lines.map(({ variantId, quantity, mode, unitPrice = 0 }) =>
      mode === "MANUAL" ? { variantId, quantity, unitPrice } : { variantId, quantity },
    ),
  };
}
