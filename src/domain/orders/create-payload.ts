/*
 * Turns loosely typed order input into the request body that creates an order.
 * `buildOrderCreatePayload` checks the branch and the items first and throws if either is
 * unusable. Helpers then clean each row of items, adjustments and payments and return nothing for
 * a row that can't be sent, which removes it from its list. Finally, absent values and empty lists
 * are dropped, so the body holds just the fields that say something.
 */
import { clampNonNegative, type ManualDiscountType, type OrderSourceChannel } from "./calculator";
import { normalizeOrderDiscountCodes } from "./discount-codes";
import { toFiniteNumber } from "./finite-number";
import {
  type ConvertAmount,
  type LooseNumber,
  type LooseText,
  readAmount,
  readId,
  readText,
  withoutAbsent,
} from "./read-fields";
import { buildOrderShipments, type OrderShipment, type OrderShipmentInput } from "./shipments";

/**
 * A line needs a quantity above 0 and at least one of variant, product or barcode. Otherwise it is
 * left out of the order without an error.
 */
export interface OrderItemInput {
  quantity: LooseNumber;
  variantId?: LooseNumber;
  productId?: LooseNumber;
  barcode?: LooseText;
  appliedPriceId?: LooseNumber;
  currencyId?: LooseNumber;
  /** Omit this field to use the service's price. Null would be read as 0 and make the line free. */
  unitPrice?: LooseNumber;
}

export interface OrderPaymentInput {
  paymentMethodId?: LooseNumber;
  amount?: LooseNumber;
  details?: unknown;
  currencyId?: LooseNumber;
}

export interface ManualDiscountInput {
  type?: string | null;
  value?: LooseNumber;
}

/**
 * Some data can be given in two ways. `discountCodes` comes before `discountCode`, and
 * `manualDiscount` before the separate type and value. The fallback is used only if the preferred
 * field is null or undefined, not if it is merely empty.
 */
export interface OrderCreateInput {
  branchId: LooseNumber;
  items: readonly OrderItemInput[];
  sourceChannel?: OrderSourceChannel;
  userId?: LooseNumber;
  description?: LooseText;
  publicId?: LooseText;
  localId?: LooseText;
  posId?: LooseNumber;
  posSessionId?: LooseNumber;
  applyManualPriceToVariant?: boolean;
  discountCodes?: string | readonly string[] | null;
  discountCode?: string | readonly string[] | null;
  disabledDiscountApplicationKeys?: readonly string[] | null;
  manualDiscount?: ManualDiscountInput | null;
  manualDiscountType?: string | null;
  manualDiscountValue?: LooseNumber;
  autoCreateInventory?: boolean;
  shipments?: readonly OrderShipmentInput[] | null;
  shipping?: OrderShipmentInput | null;
  adjustments?: readonly { typeId?: LooseText; value?: unknown }[] | null;
  payments?: readonly (OrderPaymentInput | null | undefined)[] | null;
  /**
   * Applied to unit prices and payment amounts, and handed on for the shipments. Adjustment values
   * are sent as given.
   */
  convertAmount?: ConvertAmount;
}

export interface OrderCreateItem {
  quantity: number;
  variantId?: number;
  productId?: number;
  barcode?: string;
  appliedPriceId?: number;
  currencyId?: number;
  unitPrice?: number;
}

export interface OrderCreatePayment {
  paymentMethodId: number;
  amount: number;
  details?: unknown;
  currencyId?: number;
}

/**
 * The body as sent. An optional field is either present with a usable value or missing altogether;
 * the flags are typed `true` because false is expressed by leaving them out.
 */
export interface OrderCreateBody {
  sourceChannel?: OrderSourceChannel;
  branchId: number;
  items: OrderCreateItem[];
  userId?: number;
  description?: string;
  publicId?: string;
  localId?: string;
  posId?: number;
  posSessionId?: number;
  applyManualPriceToVariant?: true;
  discountCodes?: string[];
  discountCode?: string;
  disabledDiscountApplicationKeys?: string[];
  manualDiscountType?: ManualDiscountType;
  manualDiscountValue?: number;
  autoCreateInventory?: true;
  shipments?: OrderShipment[];
  adjustments?: { typeId: string; value?: number }[];
  payments?: OrderCreatePayment[];
}

/**
 * Turns an empty list into undefined, so that `withoutAbsent` removes its key from the body.
 */
const nonEmpty = <T>(list: T[]) => (list.length > 0 ? list : undefined);

/** Builds the request body of a new order, also for sales paid at a card terminal, so that all have the same format. */
export function buildOrderCreatePayload(input: OrderCreateInput): OrderCreateBody {
  const { convertAmount } = input;
  const branchId = readId(input.branchId);
  // Ids such as 0, -1, 0.5 or "x" are refused here, before the items are looked at, so a wrong
  // branch is the first error reported.
  if (!branchId) throw new Error("شناسه شعبه نامعتبر است");
  // `flatMap` with an empty array drops the unusable lines. The order fails only if no line is
  // left, so one bad line among good ones goes unreported.
  const items = input.items.flatMap((item) => normalizeItem(item, convertAmount) ?? []);
  if (items.length === 0) throw new Error("حداقل یک قلم معتبر برای ثبت سفارش لازم است");

  // An empty list of codes wins over `discountCode`: [] beside "VIP" sends no code.
  const discountCodes = normalizeOrderDiscountCodes(input.discountCodes ?? input.discountCode);
  const manualDiscount = normalizeManualDiscountInput(
    input.manualDiscount ?? { type: input.manualDiscountType, value: input.manualDiscountValue },
  );
  // The keys are trimmed before the set removes duplicates, so "a" and " a " are sent once. Blank
  // keys disappear.
  const disabledKeys = input.disabledDiscountApplicationKeys;
  // The first code is sent twice, in the list and as `discountCode`. Without codes, both are
  // undefined and vanish from the body.
  return withoutAbsent({
    sourceChannel: input.sourceChannel,
    branchId,
    items,
    userId: readId(input.userId),
    description: readText(input.description),
    publicId: readText(input.publicId),
    localId: readText(input.localId),
    posId: readId(input.posId),
    posSessionId: readId(input.posSessionId),
    applyManualPriceToVariant: input.applyManualPriceToVariant ? true : undefined,
    discountCodes: nonEmpty(discountCodes),
    discountCode: discountCodes[0],
    disabledDiscountApplicationKeys: Array.isArray(disabledKeys)
      ? nonEmpty([...new Set(disabledKeys.flatMap((key) => readText(key) ?? []))])
      : undefined,
    manualDiscountType: manualDiscount?.type,
    manualDiscountValue: manualDiscount?.value,
    autoCreateInventory: input.autoCreateInventory ? true : undefined,
    shipments: nonEmpty(
      buildOrderShipments({ shipments: input.shipments, shipping: input.shipping, convertAmount }),
    ),
    adjustments: nonEmpty((input.adjustments ?? []).flatMap((row) => normalizeAdjustment(row) ?? [])),
    payments: nonEmpty(normalizeOrderPayments(input.payments, { convertAmount })),
  });
}

function normalizeItem(item: OrderItemInput, convertAmount?: ConvertAmount): OrderCreateItem | undefined {
  // Fractional quantities such as 2.5 are kept. A unit price of 0 is kept too, since only absent
  // values are removed; leaving it out would mean the service's price.
  const normalized: OrderCreateItem = withoutAbsent({
    quantity: toFiniteNumber(item.quantity),
    variantId: readId(item.variantId),
    productId: readId(item.productId),
    barcode: readText(item.barcode),
    appliedPriceId: readId(item.appliedPriceId),
    currencyId: readId(item.currencyId),
    unitPrice: readAmount(item.unitPrice, convertAmount),
  });
  // Unusable ids and blank barcodes are already gone at this point, so a line identified only by
  // them is dropped.
  const isIdentified = normalized.variantId || normalized.productId || normalized.barcode;
  return normalized.quantity > 0 && isIdentified ? normalized : undefined;
}

function normalizeAdjustment({ typeId, value }: { typeId?: LooseText; value?: unknown }) {
  const id = readText(typeId);
  if (!id) return undefined;
  // Only a real number from 0 up is sent, and 0 counts as a value. The text "5" is not converted:
  // the adjustment is then sent with its `typeId` alone.
  const isSent = typeof value === "number" && Number.isFinite(value) && value >= 0;
  return isSent ? { typeId: id, value } : { typeId: id };
}

/**
 * Maps the short names and the POS names to the POS names. An unknown type gives undefined and is
 * not guessed to be a fixed amount.
 */
export function resolveManualDiscountType(type: unknown): ManualDiscountType | undefined {
  if (type === "fixed" || type === "POS_CUSTOM_FIXED") return "POS_CUSTOM_FIXED";
  if (type === "percent" || type === "POS_CUSTOM_PERCENTAGE") return "POS_CUSTOM_PERCENTAGE";
  return undefined;
}

/**
 * Returns a discount only if it has a known type and a value above 0, so type and value are sent
 * together or not at all. A percentage is not capped here: 150 is sent as 150.
 */
export function normalizeManualDiscountInput(
  discount: ManualDiscountInput | null | undefined,
): { type: ManualDiscountType; value: number } | undefined {
  const type = resolveManualDiscountType(discount?.type);
  const value = clampNonNegative(toFiniteNumber(discount?.value));
  return type && value > 0 ? { type, value } : undefined;
}

/**
 * Cleans the payments of an order. Without a list it returns an empty one, which the order body
 * then leaves out.
 */
export function normalizeOrderPayments(
  payments: OrderCreateInput["payments"],
  { convertAmount }: { convertAmount?: ConvertAmount } = {},
): OrderCreatePayment[] {
  if (!Array.isArray(payments)) return [];
  return payments.flatMap((payment: OrderPaymentInput | null | undefined) => {
    const paymentMethodId = readId(payment?.paymentMethodId);
    const amount = readAmount(payment?.amount, convertAmount);
    // The amount is tested after conversion, so a payment that comes to 0 is dropped, as is one
    // without a valid method. The test for `payment` also covers null entries.
    if (!payment || !paymentMethodId || !amount) return [];
    // Text is trimmed and dropped if blank, while details of another type, such as an object, are
    // passed on unchanged.
    const details = typeof payment.details === "string" ? readText(payment.details) : payment.details;
    return withoutAbsent({ paymentMethodId, amount, details, currencyId: readId(payment.currencyId) });
  });
}
