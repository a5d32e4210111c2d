/*
 * Turns loosely typed checkout input into the strict body of an order request, or throws an error
 * with a Persian message. The checks run in a fixed order, payment method, address, items and
 * price revision, so input with several gaps reports only the first. Values pass through the
 * shared readers before they are tested, and the body is put together only once all required parts
 * are present.
 */
import { normalizeOrderDiscountCodes } from "@/domain/orders/discount-codes";
import {
  type LooseNumber,
  type LooseText,
  readAmount,
  readId,
  readText,
  withoutAbsent,
} from "@/domain/orders/read-fields";

/** In UTF-16 code units, as the service counts. */
export const STOREFRONT_CUSTOMER_NOTE_MAX_LENGTH = 500;

export interface StorefrontCheckoutInput {
  paymentMethodId: LooseNumber;
  items: readonly { variantId?: LooseNumber; quantity?: LooseNumber }[];
  priceQuoteRevision: LooseText;
  /**
   * Wins over `discountCode` unless it is null or undefined; even an empty list keeps the single
   * field from being read.
   */
  discountCodes?: string | readonly string[] | null;
  discountCode?: string | readonly string[] | null;
  customerNote?: LooseText;
  shippingZoneMethodId?: LooseNumber;
  shippingMethodId?: LooseNumber;
  shippingFirstName?: LooseText;
  shippingLastName?: LooseText;
  shippingMobile?: LooseText;
  shippingEmail?: LooseText;
  shippingState: LooseText;
  shippingCity: LooseText;
  shippingPostalCode?: LooseText;
  shippingAddress: LooseText;
  shippingLatitude?: LooseNumber;
  shippingLongitude?: LooseNumber;
}

export interface StorefrontShipment {
  shippingZoneMethodId?: number;
  shippingFirstName?: string;
  shippingLastName?: string;
  shippingMobile?: string;
  shippingEmail?: string;
  shippingState: string;
  shippingCity: string;
  shippingPostalCode?: string;
  shippingAddress: string;
  shippingLatitude?: number;
  shippingLongitude?: number;
}

export interface StorefrontCheckoutBody {
  items: { variantId: number; quantity: number }[];
  priceQuoteRevision: string;
  paymentMethodId: number;
  discountCode?: string;
  discountCodes?: string[];
  customerNote?: string;
  /**
   * A tuple of exactly one, so the whole order goes to a single address.
   */
  shipments: [StorefrontShipment];
}

export function buildStorefrontCheckoutPayload(input: StorefrontCheckoutInput): StorefrontCheckoutBody {
  const paymentMethodId = readId(input.paymentMethodId);
  if (!paymentMethodId) throw new Error("روش پرداخت نامعتبر است");

  const shippingState = readText(input.shippingState);
  const shippingCity = readText(input.shippingCity);
  const shippingAddress = readText(input.shippingAddress);
  if (!shippingState || !shippingCity || !shippingAddress) throw new Error("اطلاعات آدرس ارسال کامل نیست");

  // A value that is not an array counts as an empty cart here instead of failing in `flatMap`.
  // Items without a usable variant id are dropped silently, and a quantity of 0 or an unreadable
  // one becomes 1. So `[{ variantId: 5, quantity: 0 }, { quantity: 2 }]` leaves one item, variant
  // 5 with quantity 1.
  const items = (Array.isArray(input.items) ? input.items : []).flatMap((item) => {
    const variantId = readId(item.variantId);
    return variantId ? { variantId, quantity: readAmount(item.quantity) || 1 } : [];
  });
  // Tested after the filtering, so a cart whose items all lack a variant id is refused as empty,
  // too.
  if (items.length === 0) throw new Error("سبد خرید خالی است");

  const priceQuoteRevision = readText(input.priceQuoteRevision);
  if (!priceQuoteRevision) throw new Error("نسخه قیمت سفارش نامعتبر است");

  const discountCodes = normalizeOrderDiscountCodes(input.discountCodes ?? input.discountCode);
  const note = readText(input.customerNote)?.slice(0, STOREFRONT_CUSTOMER_NOTE_MAX_LENGTH);
  // `shippingMethodId` is a second name for the zone method and is read only if the first is null
  // or undefined. An unusable first value does not fall back to it.
  const shipment = withoutAbsent({
    shippingZoneMethodId: readId(input.shippingZoneMethodId ?? input.shippingMethodId),
    shippingFirstName: readText(input.shippingFirstName),
    shippingLastName: readText(input.shippingLastName),
    shippingMobile: readText(input.shippingMobile),
    shippingEmail: readText(input.shippingEmail),
    shippingState,
    shippingCity,
    shippingPostalCode: readText(input.shippingPostalCode),
    shippingAddress,
    shippingLatitude: readAmount(input.shippingLatitude),
    shippingLongitude: readAmount(input.shippingLongitude),
  });
  // With no codes, `discountCodes[0]` is undefined and so is the list, which keeps the two
  // discount fields in step. With codes, the single field repeats the first of the list.
  return withoutAbsent({
    items,
    priceQuoteRevision,
    paymentMethodId,
    discountCode: discountCodes[0],
    discountCodes: discountCodes.length > 0 ? discountCodes : undefined,
    customerNote: readText(note),
    shipments: [shipment],
  });
}
