/*
 * Turns loosely typed shipment data, where numbers may be text and texts may be blank, into
 * compact objects that hold only usable values. Each shipment is read field by field, stripped of
 * absent fields and then dropped altogether if nothing meaningful is left. A list of shipments and
 * a single one can be combined into one array.
 */
import {
  type ConvertAmount,
  type LooseNumber,
  type LooseText,
  readAmount,
  readId,
  readText,
  withoutAbsent,
} from "./read-fields";

/**
 * Both lists drive the types below as well as the reading, so a name added here is accepted and
 * copied without further changes.
 */
const RECIPIENT_FIELDS = [
  "shippingFirstName",
  "shippingLastName",
  "shippingMobile",
  "shippingEmail",
  "shippingState",
  "shippingCity",
  "shippingPostalCode",
  "shippingAddress",
] as const;
const TRACKING_FIELDS = ["trackingCode", "trackingUrl", "trackingProvider", "shippedAt"] as const;

type NumberField =
  "shippingCost" | "shippingMethodId" | "shippingZoneMethodId" | "shippingLatitude" | "shippingLongitude";
type TextField = (typeof RECIPIENT_FIELDS)[number] | (typeof TRACKING_FIELDS)[number];

export type OrderShipmentInput = Partial<Record<NumberField, LooseNumber> & Record<TextField, LooseText>>;
export type OrderShipment = Partial<Record<NumberField, number> & Record<TextField, string>>;

export interface ShipmentOptions {
  convertAmount?: ConvertAmount;
  includeZeroShippingCost?: boolean;
}

/**
 * Unusable texts stay in the result as undefined; `withoutAbsent` removes those keys afterwards.
 */
const readTexts = <F extends string>(fields: readonly F[], record: Partial<Record<F, LooseText>>) =>
  Object.fromEntries(fields.map((field) => [field, readText(record[field])])) as Partial<Record<F, string>>;

export function normalizeOrderShipment(
  shipment: OrderShipmentInput | null | undefined,
  { convertAmount, includeZeroShippingCost }: ShipmentOptions = {},
): OrderShipment | undefined {
  if (!shipment) return undefined;
  const cost = readAmount(shipment.shippingCost, convertAmount);
  // A cost of 0 is dropped unless the option is exactly true: with it, a shipment whose only value
  // is a cost of 0 survives, without it the result is undefined. Only the cost goes through
  // `convertAmount`, since coordinates are not money.
  const normalized: OrderShipment = withoutAbsent({
    shippingCost: cost || (includeZeroShippingCost === true ? cost : undefined),
    shippingMethodId: readId(shipment.shippingMethodId),
    shippingZoneMethodId: readId(shipment.shippingZoneMethodId),
    ...readTexts(RECIPIENT_FIELDS, shipment),
    shippingLatitude: readAmount(shipment.shippingLatitude) || undefined,
    shippingLongitude: readAmount(shipment.shippingLongitude) || undefined,
    ...readTexts(TRACKING_FIELDS, shipment),
  });
  return hasOrderShipmentData(normalized) ? normalized : undefined;
}

/**
 * Visits every field of the object, even those outside the type, so an `id` of 7 alone counts as
 * data. Among numbers, 0 counts only as a shipping cost.
 */
export function hasOrderShipmentData(record: OrderShipmentInput | null | undefined): boolean {
  return Object.entries(record ?? {}).some(([field, value]) =>
    typeof value === "number" ? value > 0 || (field === "shippingCost" && value === 0) : Boolean(value),
  );
}

export function buildOrderShipments({
  shipments,
  shipping,
  ...options
}: ShipmentOptions & {
  shipments?: readonly OrderShipmentInput[] | null;
  shipping?: OrderShipmentInput | null;
}): OrderShipment[] {
  // The single shipment comes last, and nothing removes duplicates. The empty array makes
  // `flatMap` skip a shipment without data: [A, {}] with no `shipping` gives one entry.
  return [...(Array.isArray(shipments) ? shipments : []), shipping].flatMap(
    (shipment) => normalizeOrderShipment(shipment, options) ?? [],
  );
}
