/*
 * Presents customers and suppliers as one list of parties, so that the books can refer to both by
 * the same kind of id.
 */
import { customersOf } from "../sample/customers";
import { suppliersOf } from "../sample/suppliers";
import type { Place } from "../shop";

/** A customer or supplier, as a party in the shop's books. */
export interface Partner {
  id: string;
  displayName: string;
  mobile: string | null;
  roles: ("CUSTOMER" | "SUPPLIER")[];
}

export const partyOfCustomer = (customerId: number) => `party-${customerId}`;

/**
 * The list is built anew on each call, customers first. An empty mobile number becomes null, which
 * other code tests for.
 */
export const partnersOf = (place: Place): Partner[] => [
  ...customersOf(place).map((one) => ({
    id: partyOfCustomer(one.id),
    displayName: `${one.firstName} ${one.lastName}`.trim(),
    mobile: one.mobile || null,
    roles: ["CUSTOMER" as const],
  })),
  ...suppliersOf(place).map((one) => ({
    id: one.partyId,
    displayName: one.name,
    mobile: one.mobile || null,
    roles: ["SUPPLIER" as const],
  })),
];

export const isSupplier = ({ roles }: Partner) => roles.includes("SUPPLIER");
