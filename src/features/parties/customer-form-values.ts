import type { Customer, NewCustomer } from "@/records/customers/api";
import type { QuickCustomer } from "@/records/customers/quick-customer";

export const customerTexts = (customer?: Customer): QuickCustomer => ({
  firstName: customer?.firstName ?? "",
  lastName: customer?.lastName ?? "",
  mobile: customer?.mobile ?? "",
  email: customer?.email ?? "",
});

export const hasSameGroups = (some: readonly number[], others: readonly number[]) =>
  some.length === others.length && some.every((id) => others.includes(id));

const FIELDS = ["firstName", "lastName", "mobile", "email"] as const;

/**
 * What saving an edited customer sends. A field that the user left as the form was filled keeps what the server has
 * by now: a colleague may have changed it meanwhile. An emptied one is sent empty, or it would stay.
 */
export function customerChanges(
  { customerGroupIds, ...typed }: NewCustomer,
  filled: Customer,
  latest: Customer,
): Partial<NewCustomer> {
  const filledTexts = customerTexts(filled);
  const latestTexts = customerTexts(latest);
  const changes: Partial<NewCustomer> = {};
  for (const field of FIELDS) {
    const text = typed[field] ?? "";
    const wanted = text === filledTexts[field].trim() ? latestTexts[field] : text;
    if (wanted || latestTexts[field]) changes[field] = wanted;
  }
  if (customerGroupIds) {
    const isUntouched = hasSameGroups(customerGroupIds, filled.customerGroupIds ?? []);
    changes.customerGroupIds = isUntouched ? (latest.customerGroupIds ?? []) : customerGroupIds;
  }
  return changes;
}
