import { toLatinDigits } from "@/domain/text/digits";

type Named = { firstName?: string | null; lastName?: string | null; mobile?: string | null } | null;

export type OrderBuyer = {
  customer?: Named;
  user?: Named;
  shippingFirstName?: string | null;
  shippingLastName?: string | null;
  shippingMobile?: string | null;
};

export const joinNames = (...names: (string | null | undefined)[]) => names.filter(Boolean).join(" ").trim();

/** The same for "+98 912 …" and "۰۹۱۲…". */
const lineOf = (mobile?: string | null) =>
  toLatinDigits(mobile ?? "")
    .replace(/\D/g, "")
    .slice(-10);

/** Whom an order is for, as far as it says. */
export function orderCustomerName(order: OrderBuyer): string {
  const customer = order.customer ?? order.user;
  const mobile = customer?.mobile;
  // Whoever gets the parcel may not be the buyer.
  const isForOther = order.shippingMobile && lineOf(mobile) !== lineOf(order.shippingMobile);
  return (
    joinNames(customer?.firstName, customer?.lastName) ||
    (isForOther && mobile) ||
    joinNames(order.shippingFirstName, order.shippingLastName) ||
    order.shippingMobile ||
    "مشتری مهمان"
  );
}
