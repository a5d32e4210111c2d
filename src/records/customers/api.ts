/*
 * Reads customers page by page or one at a time, and creates, edits, deletes, restores and
 * (de)activates them. The reading hooks share the key tree in `customerKeys`, which lets a single
 * customer be shown from a cached list before its own request ends. The changes all run through
 * `useCustomerChange`: send, update the cache, then show the toast. They differ mainly in which
 * keys they touch and in whether the toast waits for the refetches.
 */
import {
  type InfiniteData,
  keepPreviousData,
  type QueryClient,
  useInfiniteQuery,
  useMutation,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { useState } from "react";
import { asRecord, GENERIC_ERROR_MESSAGE } from "@/core/errors";
import { api } from "@/core/http/api";
import { ApiError, type Reply, readReply } from "@/core/http/reply";
import { amount, anything, list, orNone, orNull, record, text } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { searchTextOf } from "@/domain/orders/order-number";
import { withoutAbsent } from "@/domain/orders/read-fields";
import { convertArabicNumberToEnglish } from "@/domain/text/digits";
import { showFailure, Toast } from "@/ui/toast";
import { MadeOnce, withEmptied } from "../made-once";
import { mergeIntoLatest } from "../merge-edits";
import { customerGroupKeys } from "./groups";

export type Customer = {
  id: number;
  firstName?: string | null;
  lastName?: string | null;
  mobile?: string | null;
  email?: string | null;
  legalName?: string | null;
  /** The first is the group of highest priority. */
  customerGroupIds?: number[];
  /** Only `false` marks a deactivated customer. */
  isActive?: boolean;
  archivedAt?: string | null;
};

export type CustomerPage = { items: Customer[]; total: number };

export type CustomerListFilters = {
  search?: string;
  groupId?: number;
  ungrouped?: boolean;
  hasMobile?: boolean;
  archived?: boolean;
  active?: boolean;
};

/**
 * The keys are nested by prefix: `lists()` matches the cached lists of all filters and page sizes,
 * but no detail entry.
 */
export const customerKeys = {
  all: ["customers"] as const,
  lists: () => ["customers", "list"] as const,
  list: (list: object) => ["customers", "list", list] as const,
  details: () => ["customers", "detail"] as const,
  detail: (id: number | null | undefined) => ["customers", "detail", id] as const,
};

const PAGE_SIZE = 30;

/** Turns equivalent filters into equal objects, so that they share a cache entry. */
function normalizeFilters({ search, ungrouped, archived, ...filters }: CustomerListFilters) {
  // A blank search and a false `ungrouped` or `archived` mean the same as leaving them out, so
  // they become undefined. `hasMobile` and `active` pass through as they are, because false is a
  // filter of its own there: `active: false` is not the same as no `active`.
  return withoutAbsent<CustomerListFilters>({
    search: searchTextOf(search ?? "") || undefined,
    ungrouped: ungrouped || undefined,
    archived: archived || undefined,
    ...filters,
  });
}

const readCustomer = record<Customer>({ id: amount, firstName: orNone(text) });
const readPage = record<CustomerPage>({ items: list(readCustomer), total: amount });

export async function fetchCustomerPage(
  filters: CustomerListFilters,
  limit: number,
  offset: number,
  signal?: AbortSignal,
): Promise<CustomerPage> {
  const { search: q, groupId, ungrouped, hasMobile, archived, active } = filters;
  // A `groupId` of 0 is sent as no group filter.
  const query = { limit, offset, q, groupId: groupId || undefined, ungrouped, hasMobile, archived, active };
  const result = await api.v0.customers.page.get({ query, fetch: { signal } });
  return readReply(result, "خطا در دریافت لیست مشتریان", readPage).payload;
}

export function useCustomerPages(
  filters: CustomerListFilters = {},
  { pageSize = PAGE_SIZE, enabled = true } = {},
) {
  const pages = normalizeFilters(filters);
  const list = useInfiniteQuery({
    queryKey: customerKeys.list({ pages, pageSize }),
    queryFn: ({ pageParam, signal }) => fetchCustomerPage(pages, pageSize, pageParam, signal),
    initialPageParam: 0,
    getNextPageParam: (last, all) => {
      // The next offset is the number of rows loaded so far. With a page size of 30 and a total of
      // 75, the offsets are 0, 30 and 60; the third page has 15 rows, which ends the list. With a
      // total of 60, the second page is full, but 60 < 60 is false, so no empty third page is
      // requested.
      const loaded = all.reduce((sum, { items }) => sum + items.length, 0);
      return last.items.length === pageSize && loaded < last.total ? loaded : undefined;
    },
    enabled,
    placeholderData: keepPreviousData,
  });
  const loaded = list.data?.pages ?? [];
  // `total` is what the first page reported, and 0 until that page is there.
  return { ...list, customers: loaded.flatMap(({ items }) => items), total: loaded[0]?.total ?? 0 };
}

async function fetchCustomer(id: number, signal?: AbortSignal): Promise<Customer> {
  const result = await api.v0.customers({ id }).get({ fetch: { signal } });
  return readReply(result, GENERIC_ERROR_MESSAGE, readCustomer).payload;
}

/** Until the record has loaded, returns the copy in a cached list, if any. Forms set `latest` to always refetch it. */
export function useCustomer(id: number | null | undefined, { latest = false } = {}) {
  const client = useQueryClient();
  return useQuery({
    queryKey: customerKeys.detail(id),
    // The cast holds because `enabled` keeps the query from running for null, undefined or 0.
    queryFn: ({ signal }) => fetchCustomer(id as number, signal),
    enabled: Boolean(id),
    // Placeholder data is shown but not stored in the cache, so the full record is still fetched.
    // `initialData` would count as a real result.
    placeholderData: () => (id ? findListedCustomer(client, id) : undefined),
    refetchOnMount: latest ? "always" : true,
  });
}

/**
 * Takes the first match from the cached lists, whatever their filters. It relies on entries under
 * `lists()` being infinite queries; one that has no data yet counts as empty.
 */
function findListedCustomer(client: QueryClient, id: number): Customer | undefined {
  return client
    .getQueriesData<InfiniteData<CustomerPage>>({ queryKey: customerKeys.lists() })
    .flatMap(([, list]) => list?.pages ?? [])
    .flatMap(({ items }) => items)
    .find((customer) => customer.id === id);
}

type CustomerChange<Input, Payload> = {
  send: (input: Input) => Promise<Reply<Payload>>;
  /** Updates the cache. The success toast waits for the returned promise, if any. */
  refresh: (client: QueryClient, input: Input, payload: Payload) => unknown;
  /**
   * Without it, the toast has a general success title.
   */
  doneTitle?: (payload: Payload) => string;
  /**
   * Used only if the reply has no message or an empty one.
   */
  doneText: (input: Input) => string;
  /** The caller reports the failure itself. */
  isSilentOnFailure?: boolean;
};

function useCustomerChange<Input, Payload = unknown>(change: CustomerChange<Input, Payload>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: change.send,
    onSuccess: async ({ payload, message }, input) => {
      // The cache comes before the toast. A `refresh` that returns a promise therefore delays both
      // the toast and the end of the mutation; one that returns undefined lets the refetches go on
      // in the background.
      await change.refresh(client, input, payload);
      Toast.show({
        type: "success",
        text1: change.doneTitle?.(payload) ?? "موفق",
        text2: message || change.doneText(input),
      });
    },
    onError: (error) => {
      if (!change.isSilentOnFailure) showFailure(error);
    },
  });
}

/**
 * Invalidating refetches the queries that are in use now and leaves the others stale until they
 * are next used. Callers either wait for the returned promises or drop them with `void`.
 */
const markStale = (client: QueryClient, ...keys: readonly (readonly unknown[])[]) =>
  keys.map((queryKey) => client.invalidateQueries({ queryKey }));

export type NewCustomer = {
  firstName: string;
  lastName?: string;
  mobile?: string;
  email?: string;
  customerGroupIds?: number[];
};

const CREATE_FAILED = "خطا در ایجاد مشتری";

/** Finds customers that an earlier attempt with this input may have created. */
async function findAlike(customer: NewCustomer): Promise<Customer[]> {
  const { firstName, lastName = "" } = customer;
  // The service stores phone numbers with Latin digits.
  const mobile = convertArabicNumberToEnglish(customer.mobile ?? "");
  // Searches by mobile if there is one, otherwise by full name. Only the first 30 matches are
  // looked at.
  const query = { limit: PAGE_SIZE, offset: 0, q: mobile || `${firstName} ${lastName}`.trim() };
  const { payload } = readReply(await api.v0.customers.page.get({ query }), CREATE_FAILED, readPage);
  // The search may return looser matches, so the three fields are compared exactly. A missing last
  // name or mobile equals an empty one.
  return payload.items.filter(
    (one) =>
      one.firstName === firstName && (one.lastName ?? "") === lastName && (one.mobile ?? "") === mobile,
  );
}

/** Returns null instead of throwing if the reply has no valid customer, because the customer was saved anyway. */
const readSaved = orNull(readCustomer);

const updateCustomer = async (id: number, changes: Partial<NewCustomer>) =>
  readReply(await api.v0.customers({ id }).patch(changes), "خطا در ویرایش مشتری", readSaved);

export function useCreateCustomer() {
  // The state initializer keeps one `MadeOnce` for as long as the component is mounted. A new one
  // per render would know nothing of an earlier attempt.
  const [once] = useState(
    () =>
      new MadeOnce({
        find: findAlike,
        send: async (customer) => readReply(await api.v0.customers.post(customer), CREATE_FAILED, readSaved),
        change: ({ id }, customer, sent) => updateCustomer(id, withEmptied(customer, sent)),
      }),
  );
  return useCustomerChange({
    send: (customer: NewCustomer) => once.make(customer),
    refresh: (client, _, customer) => {
      // An unreadable reply gives null: there is nothing to cache then, but the lists still become
      // stale, because the customer exists.
      if (customer) client.setQueryData(customerKeys.detail(customer.id), customer);
      void markStale(client, customerKeys.lists(), customerGroupKeys.all);
    },
    doneText: () => "مشتری با موفقیت ایجاد شد",
  });
}

/** `filled` is the customer that the form was initially filled with. */
export function useUpdateCustomer() {
  return useCustomerChange({
    // `filled` is split off so that it serves only as the basis for the merge. The latest record
    // is fetched through the callback, not taken from the cache.
    send: async ({ filled, ...typed }: NewCustomer & { filled: Customer }) =>
      updateCustomer(filled.id, await mergeIntoLatest(typed, filled, () => fetchCustomer(filled.id))),
    refresh: (client, { filled }) =>
      void markStale(client, customerKeys.lists(), customerKeys.detail(filled.id), customerGroupKeys.all),
    doneText: () => "مشتری با موفقیت ویرایش شد",
  });
}

const isArchived = (payload: unknown) => asRecord(payload)?.outcome === "archived";

/** If the customer already has orders, for example, the service archives the record instead of deleting it. */
export function useDeleteCustomer() {
  return useCustomerChange({
    send: async (id: number) =>
      readReply(await api.v0.customers({ id }).delete(), GENERIC_ERROR_MESSAGE, anything),
    // Waits for the refetches, so the toast comes after them. `refetchQueries` also reaches group
    // queries that no mounted screen is using, which invalidating would only mark as stale.
    refresh: (client, id, payload) =>
      refreshed([
        ...markStale(client, customerKeys.lists()),
        // A deleted customer is not refetched: the request could only fail.
        client.invalidateQueries({
          queryKey: customerKeys.detail(id),
          refetchType: isArchived(payload) ? "active" : "none",
        }),
        client.refetchQueries({ queryKey: customerGroupKeys.all }),
      ]),
    doneTitle: (payload) => (isArchived(payload) ? "بایگانی شد" : "حذف شد"),
    doneText: () => "مشتری با موفقیت حذف شد",
  });
}

export function useRestoreCustomer() {
  return useCustomerChange({
    send: async (id: number) =>
      readReply(await api.v0.customers({ id }).restore.post(), "خطا در بازگردانی مشتری", anything),
    refresh: (client, id) =>
      refreshed([
        ...markStale(client, customerKeys.lists()),
        client.refetchQueries({ queryKey: customerKeys.detail(id) }),
      ]),
    doneText: () => "مشتری از بایگانی بازگردانده شد",
  });
}

export function useSetCustomerActive() {
  return useCustomerChange({
    send: async ({ id, active }: { id: number; active: boolean }) => {
      const failedText = active ? "خطا در فعال‌کردن مشتری" : "خطا در غیرفعال‌کردن مشتری";
      // The flag picks the endpoint, so repeating the request asks for the same state again
      // instead of toggling it.
      const result = await api.v0.customers({ id })[active ? "activate" : "deactivate"].post();
      const reply = readReply(result, failedText, anything);
      // Unlike elsewhere, a reply without `success: true` is a failure here.
      if (reply.sent.success !== true) throw new ApiError(failedText, "unreadable", result.status);
      return reply;
    },
    refresh: (client, { id, active }) => {
      // Shows the new state at once, before the refetch below replaces the whole record. If no
      // record is cached, the updater returns undefined and the cache stays as it is.
      client.setQueryData<Customer>(
        customerKeys.detail(id),
        (customer) => customer && { ...customer, isActive: active },
      );
      void markStale(client, customerKeys.lists(), customerKeys.detail(id));
    },
    doneText: ({ active }) => (active ? "مشتری فعال شد" : "مشتری غیرفعال شد"),
    isSilentOnFailure: true,
  });
}
