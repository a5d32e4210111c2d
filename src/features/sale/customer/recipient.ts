import type { Customer } from "@/records/customers/api";
import type { SaleShipping } from "../sale";

/** Nobody without a customer. */
export const recipientOf = (customer?: Customer) => ({
  shippingFirstName: customer?.firstName ?? "",
  shippingLastName: customer?.lastName ?? "",
  shippingMobile: customer?.mobile ?? "",
});

/** Whether the parcel goes to this customer, or to nobody yet. */
export function isRecipient(shipping: SaleShipping, customer?: Customer): boolean {
  const { shippingFirstName, shippingLastName, shippingMobile } = recipientOf(customer);
  return (
    shipping.shippingFirstName === shippingFirstName &&
    shipping.shippingLastName === shippingLastName &&
    shipping.shippingMobile === shippingMobile
  );
}
