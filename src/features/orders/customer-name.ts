type Named = { firstName?: string | null; lastName?: string | null } | null;

export type OrderBuyer = {
  customer?: Named;
  user?: Named;
  shippingFirstName?: string | null;
  shippingLastName?: string | null;
  shippingMobile?: string | null;
};

export const joinNames = (...names: (string | null | undefined)[]) => names.filter(Boolean).join(" ").trim();

/** Whom an order is for, as far as it says. */
export function orderCustomerName(order: OrderBuyer): string {
  const customer = order.customer ?? order.user;
  return (
    joinNames(customer?.firstName, customer?.lastName) ||
    joinNames(order.shippingFirstName, order.shippingLastName) ||
    order.shippingMobile ||
    "مشتری مهمان"
  );
}
