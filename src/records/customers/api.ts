import {
  type InfiniteData,
  keepPreviousData,
  type QueryClient,
  useInfiniteQuery,
  useMutation,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { asRecord, getUserFacingErrorMessage } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import { failIfRefused, readPayload } from "@/core/http/read-payload";
import { refreshed } from "@/core/refreshed";
import { withoutAbsent } from "@/domain/orders/read-fields";
import { Toast } from "@/ui/toast";
import { customerGroupKeys } from "./groups";

export type Customer = {
  id: number;
  firstName: string;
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

export const customerKeys = {
  all: ["customers"] as const,
  lists: () => ["customers", "list"] as const,
  list: (list: object) => ["customers", "list", list] as const,
  details: () => ["customers", "detail"] as const,
  detail: (id: number | null | undefined) => ["customers", "detail", id] as const,
};

const PAGE_SIZE = 30;

/** Filters that ask for the same read the same, and share a cache entry. */
function normalizeFilters({ search, ungrouped, archived, ...filters }: CustomerListFilters) {
  return withoutAbsent<CustomerListFilters>({
    search: search?.trim() || undefined,
    ungrouped: ungrouped || undefined,
    archived: archived || undefined,
    ...filters,
  });
}

export async function fetchCustomerPage(
  filters: CustomerListFilters,
  limit: number,
  offset: number,
  signal?: AbortSignal,
): Promise<CustomerPage> {
  const { search: q, groupId, ungrouped, hasMobile, archived, active } = filters;
  const query = { limit, offset, q, groupId: groupId || undefined, ungrouped, hasMobile, archived, active };
  const result = await api.v0.customers.page.get({ query, fetch: { signal } });
  return readPayload(result, "خطا در دریافت لیست مشتریان") as CustomerPage;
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
      const loaded = all.reduce((sum, { items }) => sum + items.length, 0);
      return last.items.length === pageSize && loaded < last.total ? loaded : undefined;
    },
    enabled,
    placeholderData: keepPreviousData,
  });
  const loaded = list.data?.pages ?? [];
  return { ...list, customers: loaded.flatMap(({ items }) => items), total: loaded[0]?.total ?? 0 };
}

/** Shows the row of a list at once, until the whole record has come. Forms ask for the server's latest copy. */
export function useCustomer(id: number | null | undefined, { latest = false } = {}) {
  const client = useQueryClient();
  return useQuery({
    queryKey: customerKeys.detail(id),
    queryFn: async ({ signal }) => {
      const result = await api.v0.customers({ id: id as number }).get({ fetch: { signal } });
      const reply = failIfRefused(result, "خطای نامشخص");
      return (reply?.payload ?? reply) as Customer;
    },
    enabled: Boolean(id),
    placeholderData: () => (id ? findListedCustomer(client, id) : undefined),
    refetchOnMount: latest ? "always" : true,
  });
}

function findListedCustomer(client: QueryClient, id: number): Customer | undefined {
  return client
    .getQueriesData<InfiniteData<CustomerPage>>({ queryKey: customerKeys.lists() })
    .flatMap(([, list]) => list?.pages ?? [])
    .flatMap(({ items }) => items)
    .find((customer) => customer.id === id);
}

type Reply = Record<string, unknown> | undefined;

type CustomerChange<Input> = {
  send: (input: Input) => Promise<ApiResult<unknown>>;
  failedText: (input: Input) => string;
  /** The toast waits for what it returns. */
  refresh: (client: QueryClient, input: Input, reply: Reply) => unknown;
  doneTitle?: (reply: Reply) => string;
  doneText: (input: Input) => string;
  /** A reply that does not say so is no success. */
  mustConfirm?: boolean;
  /** The caller reports the failure itself. */
  isSilentOnFailure?: boolean;
};

function useCustomerChange<Input>(change: CustomerChange<Input>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (input: Input) => {
      const reply = failIfRefused(await change.send(input), change.failedText(input));
      if (change.mustConfirm && reply?.success !== true) {
        throw new Error(getUserFacingErrorMessage(reply, change.failedText(input)));
      }
      return reply;
    },
    onSuccess: async (reply, input) => {
      await change.refresh(client, input, reply);
      const message = reply?.message;
      Toast.show({
        type: "success",
        text1: change.doneTitle?.(reply) ?? "موفق",
        text2: message == null ? change.doneText(input) : String(message),
      });
    },
    onError: (error) => {
      // The change may be recorded, and its reply lost.
      void markStale(client, customerKeys.all);
      if (!change.isSilentOnFailure) Toast.show({ type: "error", text1: "خطا", text2: error.message });
    },
  });
}

const markStale = (client: QueryClient, ...keys: readonly (readonly unknown[])[]) =>
  keys.map((queryKey) => client.invalidateQueries({ queryKey }));

export type NewCustomer = Pick<Customer, "firstName"> & {
  lastName?: string;
  mobile?: string;
  email?: string;
  customerGroupIds?: number[];
};

export function useCreateCustomer() {
  return useCustomerChange<NewCustomer>({
    send: (customer) => api.v0.customers.post(customer),
    failedText: () => "خطا در ایجاد مشتری",
    refresh: (client, _, reply) => {
      const customer = asRecord(reply?.payload);
      if (typeof customer?.id === "number") client.setQueryData(customerKeys.detail(customer.id), customer);
      void markStale(client, customerKeys.lists(), customerGroupKeys.all);
    },
    doneText: () => "مشتری با موفقیت ایجاد شد",
  });
}

export function useUpdateCustomer() {
  return useCustomerChange<{ id: number } & Partial<NewCustomer>>({
    send: ({ id, ...changes }) => api.v0.customers({ id }).patch(changes),
    failedText: () => "خطا در ویرایش مشتری",
    refresh: (client, { id }) =>
      void markStale(client, customerKeys.lists(), customerKeys.detail(id), customerGroupKeys.all),
    doneText: () => "مشتری با موفقیت ویرایش شد",
  });
}

const isArchived = (reply: Reply) => asRecord(reply?.payload)?.outcome === "archived";

/** A customer with a history is archived in place of being deleted. */
export function useDeleteCustomer() {
  return useCustomerChange<number>({
    send: (id) => api.v0.customers({ id }).delete(),
    failedText: () => "خطای نامشخص",
    refresh: (client, id, reply) =>
      refreshed([
        ...markStale(client, customerKeys.lists()),
        // There is nothing more to ask about a deleted customer.
        client.invalidateQueries({
          queryKey: customerKeys.detail(id),
          refetchType: isArchived(reply) ? "active" : "none",
        }),
        client.refetchQueries({ queryKey: customerGroupKeys.all }),
      ]),
    doneTitle: (reply) => (isArchived(reply) ? "بایگانی شد" : "حذف شد"),
    doneText: () => "مشتری با موفقیت حذف شد",
  });
}

export function useRestoreCustomer() {
  return useCustomerChange<number>({
    send: (id) => api.v0.customers({ id }).restore.post(),
    failedText: () => "خطا در بازگردانی مشتری",
    refresh: (client, id) =>
      refreshed([
        ...markStale(client, customerKeys.lists()),
        client.refetchQueries({ queryKey: customerKeys.detail(id) }),
      ]),
    doneText: () => "مشتری از بایگانی بازگردانده شد",
  });
}

export function useSetCustomerActive() {
  return useCustomerChange<{ id: number; active: boolean }>({
    send: ({ id, active }) => api.v0.customers({ id })[active ? "activate" : "deactivate"].post(),
    failedText: ({ active }) => (active ? "خطا در فعال‌کردن مشتری" : "خطا در غیرفعال‌کردن مشتری"),
    refresh: (client, { id, active }) => {
      client.setQueryData<Customer>(
        customerKeys.detail(id),
        (customer) => customer && { ...customer, isActive: active },
      );
      void markStale(client, customerKeys.lists(), customerKeys.detail(id));
    },
    doneText: ({ active }) => (active ? "مشتری فعال شد" : "مشتری غیرفعال شد"),
    mustConfirm: true,
    isSilentOnFailure: true,
  });
}
