/*
 * Turns an order's loosely typed shipments into records and picks delivery details from the first
 * one, with the field lists deciding what is copied.
 */
import type { OrderShipmentRecord } from "@/domain/orders/records";
import { asSent, numberOf, orNull, recordsOf, type Sent } from "./sent-record";

export const CONTACT_FIELDS = [
  "shippingFirstName",
  "shippingLastName",
  "shippingMobile",
  "shippingEmail",
  "shippingState",
  "shippingCity",
  "shippingPostalCode",
  "shippingAddress",
] as const;
export const METHOD_FIELDS = ["shippingMethodId", "shippingZoneMethodId"] as const;
export const PLACE_FIELDS = ["shippingLatitude", "shippingLongitude"] as const;

export const DELIVERY_FIELDS = [
  ...CONTACT_FIELDS,
  ...METHOD_FIELDS,
  "trackingCode",
  "trackingUrl",
  "trackingProvider",
  "shippedAt",
] as const;

/**
 * Empty if `shipments` is not an array. An unreadable cost becomes undefined, while other missing
 * details become null.
 */
export function shipmentsOf(order: Sent): OrderShipmentRecord[] {
  return recordsOf(order.shipments).map((shipment) => ({
    ...asSent(shipment, "id"),
    shippingCost: numberOf(shipment.shippingCost),
    ...orNull(shipment, ...DELIVERY_FIELDS, ...PLACE_FIELDS),
  }));
}

/** The delivery details of the first shipment. Details that it lacks come from the order itself. */
export function firstDeliveryOf<Name extends string>(
  order: Sent,
  [first]: readonly OrderShipmentRecord[],
  names: readonly Name[],
) {
  const shipment: Sent = { ...first };
  // Chosen name by name, so the result can mix both sources. An empty string counts as present: a
  // shipment's city "" wins over the order's city, but null does not.
  const known = Object.fromEntries(names.map((name) => [name, shipment[name] ?? order[name]]));
  return { shipmentId: first?.id ?? null, ...orNull(known, ...names) };
}
