/*
 * Loads the customer groups and works out what the screens show of a customer's membership. Items
 * of a reply are checked one by one before they are cached under the list key. The helpers for
 * badges, selections and summaries work on plain ids and names, and return new values instead of
 * changing their arguments.
 */
import { useQuery } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { list } from "@/core/http/shape";
import { faNumber } from "@/domain/text/fa-number";

/** A group of customers that can have its own prices. */
export type CustomerGroup = {
  id: number;
  name: string;
  description: string | null;
  priority: number;
  archivedAt: string | null;
  memberCount: number;
  priceCount: number;
};

/**
 * Both keys begin with the same element, so invalidating `all` also covers the list, because
 * TanStack Query matches keys by prefix.
 */
export const customerGroupKeys = {
  all: ["customer-groups"] as const,
  lists: () => ["customer-groups", "list"] as const,
};

/**
 * Five minutes, or 300,000 ms. During that time a component that mounts uses the cached list
 * without a request, unless the list has been invalidated.
 */
const FRESH_MS = 5 * 60_000;

export function useCustomerGroups({ enabled = true } = {}) {
  return useQuery({
    queryKey: customerGroupKeys.lists(),
    queryFn: async ({ signal }): Promise<CustomerGroup[]> => {
      // With the signal passed on, TanStack Query can abort the request when its result is no
      // longer needed.
      const result = await api.v0["customer-groups"].get({ fetch: { signal } });
      const groups = readReply(result, "خطا در دریافت گروه‌های مشتریان", list(toCustomerGroup)).payload;
      // Items that `toCustomerGroup` could not read are null. Dropping them here keeps the rest of
      // the list usable.
      return groups.filter((group) => group !== null);
    },
    enabled,
    staleTime: FRESH_MS,
  });
}

const textOrNull = (value: unknown) => (typeof value === "string" ? value : null);
const numberOrZero = (value: unknown) => (typeof value === "number" ? value : 0);

/**
 * Only `id` and `name` are required. Any other field with an unexpected type falls back to null or
 * 0, so a count of 0 can also mean that the service sent none.
 */
function toCustomerGroup(item: unknown): CustomerGroup | null {
  const group = asRecord(item);
  if (typeof group?.id !== "number" || typeof group.name !== "string") return null;
  return {
    id: group.id,
    name: group.name,
    description: textOrNull(group.description),
    priority: numberOrZero(group.priority),
    archivedAt: textOrNull(group.archivedAt),
    memberCount: numberOrZero(group.memberCount),
    priceCount: numberOrZero(group.priceCount),
  };
}

export const buildCustomerGroupNameMap = (groups: readonly Pick<CustomerGroup, "id" | "name">[]) =>
  new Map(groups.map(({ id, name }) => [id, name]));

/** The customer's first group, and how many others there are. The first is the one of highest priority. */
export function customerGroupBadge(
  groupIds: readonly number[] | null | undefined,
  names: ReadonlyMap<number, string>,
): { name: string; overflow: number } | null {
  // The order of the ids is taken as given, so the caller must pass them by priority. For null,
  // undefined or an empty list, `first` is undefined, no name is found and the result is null.
  const [first, ...others] = groupIds ?? [];
  const name = names.get(first);
  return name === undefined ? null : { name, overflow: others.length };
}

export function customerGroupBadgeAccessibilityLabel(name: string, overflow: number): string {
  const label = `عضویت با بالاترین اولویت: ${name}`;
  return overflow > 0 ? `${label} و ${faNumber(overflow)} گروه دیگر` : label;
}

export function toggleCustomerGroupSelection(selected: readonly number[], id: number): number[] {
  const ids = new Set(selected);
  // `delete` returns false if the id was not in the set, and only then is it added, at the end.
  // The order of the other ids is kept.
  if (!ids.delete(id)) ids.add(id);
  return [...ids];
}

/** Sorts the selected ids in the order of `listed`. Groups that are no longer listed go to the end. */
export function orderCustomerGroupSelection(
  selected: readonly number[],
  listed: readonly number[],
): number[] {
  return [...listed.filter((id) => selected.includes(id)), ...selected.filter((id) => !listed.includes(id))];
}

/** The text for the selected groups in a customer's form. `groups` is undefined if their names are not loaded. */
export function customerGroupSummary(
  selected: readonly number[],
  groups: readonly Pick<CustomerGroup, "id" | "name">[] | undefined,
  isLoading = false,
): string {
  if (selected.length === 0) return "بدون گروه";
  const nameById = buildCustomerGroupNameMap(groups ?? []);
  // Ids without a name are dropped before the cut, so an unknown group does not take one of the
  // two places.
  const names = selected.flatMap((id) => nameById.get(id) ?? []).slice(0, 2);
  if (names.length === 0) {
    return isLoading ? "در حال بارگذاری گروه‌ها…" : `${faNumber(selected.length)} گروه (نام‌ها بارگذاری نشد)`;
  }
  // Counted from all selected ids, so groups without a name are included: four selected and two
  // named leave 2 others.
  const others = selected.length - names.length;
  return names.join("، ") + (others > 0 ? ` و ${faNumber(others)} گروه دیگر` : "");
}
