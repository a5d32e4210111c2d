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

/** The last ten digits, which are the same for "+98 912 …" and "۰۹۱۲…". */
const lastTenDigits = (mobile?: string | null) =>
  toLatinDigits(mobile ?? "")
    .replace(/\D/g, "")
    .slice(-10);

/**
 * Returns the buyer's name, else their mobile number if someone else gets the parcel, else the recipient's name or
 * number, else a label for guests.
 */
export function orderCustomerName(order: OrderBuyer): string {
  const customer = order.customer ?? order.user;
  const mobile = customer?.mobile;
  // The recipient may be another person, whose name must not appear as the buyer's.
  const isForOther = order.shippingMobile && lastTenDigits(mobile) !== lastTenDigits(order.shippingMobile);
  return (
    joinNames(customer?.firstName, customer?.lastName) ||
    (isForOther && mobile) ||
    joinNames(order.shippingFirstName, order.shippingLastName) ||
    order.shippingMobile ||
    "مشتری مهمان"
  );
}
