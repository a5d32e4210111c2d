export const CUSTOMER_GROUP_NAME_MAX_LENGTH = 120;
export const CUSTOMER_GROUP_DESCRIPTION_MAX_LENGTH = 500;
/** The maximum number of group prices in one bulk change. */
export const CUSTOMER_GROUP_BULK_PRICE_MAX_ITEMS = 500;
export const CUSTOMER_GROUP_PRICE_MAX = Number.MAX_SAFE_INTEGER;

export const CUSTOMER_GROUP_ORDER_CHANGED_ERROR = "CUSTOMER_GROUP_ORDER_CHANGED";
export const CUSTOMER_GROUP_PRICE_WARNING_CODES = ["NO_ACTIVE_BASE_PRICE", "ABOVE_BASE_PRICE"] as const;

export const CUSTOMER_GROUP_ORDER_REVISION_PREFIX = "cg-order-v1:";
export const CUSTOMER_GROUP_ORDER_REVISION_PATTERN = "^cg-order-v1:(?:[1-9]\\d*(?:,[1-9]\\d*)*)?$";
export const CUSTOMER_GROUP_ORDER_REVISION_MAX_LENGTH = 65_536;

/** Returns a string that identifies the sequence of the groups, to detect changes based on an outdated sequence. */
export function createCustomerGroupOrderRevision(ids: readonly number[]): string {
  if (!ids.every((id) => Number.isSafeInteger(id) && id > 0))
    throw new RangeError("Customer Group order revisions require positive safe integer IDs");
  return CUSTOMER_GROUP_ORDER_REVISION_PREFIX + ids.join(",");
}
