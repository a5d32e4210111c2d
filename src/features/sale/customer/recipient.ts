import type { Customer } from "@/records/customers/api";
import type { SaleShipping } from "../sale";

/** Returns the shipping fields that name the customer as the recipient; without a customer, they are empty. */
export const recipientOf = (customer?: Customer) => ({
  shippingFirstName: customer?.firstName ?? "",
  shippingLastName: customer?.lastName ?? "",
  shippingMobile: customer?.mobile ?? "",
});

/** Whether the recipient is this customer or, if `customer` is omitted, whether no recipient is entered yet. */
export function isRecipient(shipping: SaleShipping, customer?: Customer): boolean {
  const { shippingFirstName, shippingLastName, shippingMobile } = recipientOf(customer);
  return (
    shipping.shippingFirstName === shippingFirstName &&
    shipping.shippingLastName === shippingLastName &&
    shipping.shippingMobile === shippingMobile
  );
}
