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
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { codeOf, isRefused, type Reply, readReply } from "@/core/http/reply";
import { refreshed } from "@/core/refreshed";
import { useBusinessId, useBusinessStore } from "@/core/session/business-store";
import { searchTextOf } from "@/domain/orders/order-number";
import { withoutAbsent } from "@/domain/orders/read-fields";
import { showFailure, Toast } from "@/ui/toast";
import { MadeOnce, withEmptied } from "../made-once";
import { mergeIntoLatest } from "../merge-edits";
import { readSupplier, readSupplierPage, type Supplier, type SupplierPage } from "./supplier";

export type SupplierFilters = {
  search?: string;
  hasMobile?: boolean;
  hasAddress?: boolean;
  /** True lists only archived suppliers; otherwise they are left out. */
  archived?: boolean;
  active?: boolean;
};

type BusinessId = string | null;

export const supplierKeys = {
  all: ["suppliers"] as const,
  lists: ["suppliers", "list"] as const,
  list: (filters: { businessId: BusinessId }) => ["suppliers", "list", filters] as const,
  details: ["suppliers", "detail"] as const,
  detail: (id: string | undefined, businessId: BusinessId) =>
    ["suppliers", "detail", id, { businessId }] as const,
};

const PAGE_SIZE = 30;

export function useSupplierPages(
  { search, hasMobile, hasAddress, archived, active }: SupplierFilters = {},
  { pageSize = PAGE_SIZE, enabled = true } = {},
) {
  const businessId = useBusinessId();
  const filters = {
    q: searchTextOf(search ?? ""),
    hasMobile,
    hasAddress,
    archived: archived || undefined,
    active,
  };
  const list = useInfiniteQuery({
    queryKey: [...supplierKeys.list({ businessId }), "pages", { ...withoutAbsent(filters), pageSize }],
    queryFn: async ({ pageParam: offset, signal }) => {
      const query = { limit: pageSize, offset, ...filters, q: filters.q || undefined };
      const result = await api.v0.suppliers.page.get({ query, fetch: { signal } });
      return readReply(result, "خطا در دریافت تامین‌کنندگان", readSupplierPage).payload;
    },
    initialPageParam: 0,
    getNextPageParam: (last, all) => {
      const loaded = all.reduce((sum, { items }) => sum + items.length, 0);
      return last.items.length === pageSize && loaded < last.total ? loaded : undefined;
    },
    enabled: enabled && Boolean(businessId),
    placeholderData: keepPreviousData,
  });
  const loaded = list.data?.pages ?? [];
  return { ...list, suppliers: loaded.flatMap(({ items }) => items), total: loaded[0]?.total ?? 0 };
}

const ONE_FAILED = "خطا در دریافت تامین‌کننده";

async function fetchSupplier(id: string, signal?: AbortSignal): Promise<Supplier> {
  const result = await api.v0.suppliers({ id }).get({ fetch: { signal } });
  return readReply(result, ONE_FAILED, readSupplier).payload;
}

/** `id` is the party id, or the supplier's number in older records. Forms set `latest` to always refetch the record. */
export function useSupplier(id: string | undefined, { latest = false } = {}) {
  const client = useQueryClient();
  const businessId = useBusinessId();
  return useQuery({
    queryKey: supplierKeys.detail(id, businessId),
    queryFn: ({ signal }) => fetchSupplier(id as string, signal),
    enabled: Boolean(businessId && id),
    placeholderData: () => findListedSupplier(client, businessId, id),
    refetchOnMount: latest ? "always" : true,
  });
}

function findListedSupplier(client: QueryClient, businessId: BusinessId, partyId: string | undefined) {
  return client
    .getQueriesData<InfiniteData<SupplierPage>>({ queryKey: supplierKeys.list({ businessId }) })
    .flatMap(([, list]) => list?.pages ?? [])
    .flatMap(({ items }) => items)
    .find((supplier) => supplier.partyId === partyId);
}

/** For older records, which refer to their supplier by number. Returns null if there is no such supplier. */
export async function fetchSupplierByNumber(number: number): Promise<Supplier | null> {
  const result = await api.v0.suppliers({ id: number }).get();
  try {
    return readReply(result, ONE_FAILED, readSupplier).payload;
  } catch (error) {
    const isUnknown = isRefused(error) && [200, 404].includes(result.status);
    if (isUnknown) return null;
    throw error;
  }
}

const isCurrent = (businessId: BusinessId) =>
  Boolean(businessId) && businessId === useBusinessStore.getState().currentBusinessId;

type SupplierChange<Input, Result> = {
  verb: string;
  send: (input: Input) => Promise<Reply<Result>>;
  /** Updates the cache. The success toast waits for the returned promise, if any. */
  keep: (client: QueryClient, result: Result, businessId: BusinessId, input: Input) => unknown;
  doneTitle?: (result: Result) => string;
  doneText: (input: Input, result: Result) => string;
  /** The caller reports the failure itself. */
  isSilentOnFailure?: boolean;
};

/** A change belongs to the business it began in: after a switch to another, it updates no cache and shows no toast. */
function useSupplierChange<Input, Result>(change: SupplierChange<Input, Result>) {
  const client = useQueryClient();
  const businessId = useBusinessId();
  return useMutation({
    mutationKey: ["suppliers", change.verb, businessId],
    onMutate: () => ({ businessId }),
    mutationFn: async (input: Input) => {
      if (!isCurrent(businessId)) throw new Error("کسب‌وکار انتخاب‌شده تغییر کرده است");
      return change.send(input);
    },
    onSuccess: async ({ message, payload }, input, began) => {
      if (!isCurrent(began.businessId)) return;
      await refreshed([
        Promise.resolve(change.keep(client, payload, began.businessId, input)),
        client.invalidateQueries({ queryKey: supplierKeys.list(began) }),
      ]);
      if (!isCurrent(began.businessId)) return;
      Toast.show({
        type: "success",
        text1: change.doneTitle?.(payload) ?? "موفق",
        text2: message || change.doneText(input, payload),
      });
    },
    onError: (error, _, began) => {
      if (change.isSilentOnFailure || !began || !isCurrent(began.businessId)) return;
      showFailure(error);
    },
  });
}

const keepSupplier = (client: QueryClient, supplier: Supplier, businessId: BusinessId) =>
  client.setQueryData(supplierKeys.detail(supplier.partyId, businessId), supplier);

export type NewSupplier = { name: string; mobile?: string; email?: string; address?: string };

const CREATE_FAILED = "خطا در ایجاد تامین‌کننده";

/** Finds suppliers that an earlier attempt with this input may have created. */
async function findAlike({ name, mobile = "" }: NewSupplier) {
  const query = { limit: PAGE_SIZE, offset: 0, q: mobile || name };
  const { payload } = readReply(await api.v0.suppliers.page.get({ query }), CREATE_FAILED, readSupplierPage);
  return payload.items
    .filter((one) => one.name === name && (one.mobile ?? "") === mobile)
    .map((one) => ({ ...one, id: one.partyId }));
}

const updateSupplier = async (id: string, changes: Partial<NewSupplier>) =>
  readReply(await api.v0.suppliers({ id }).patch(changes), "خطا در ویرایش تامین‌کننده", readSupplier);

export function useCreateSupplier() {
  const [once] = useState(
    () =>
      new MadeOnce({
        find: findAlike,
        send: async (supplier) =>
          readReply(await api.v0.suppliers.post(supplier), CREATE_FAILED, readSupplier),
        change: ({ id }, supplier, sent) => updateSupplier(id, withEmptied(supplier, sent)),
      }),
  );
  return useSupplierChange({
    verb: "create",
    send: (supplier: NewSupplier) => once.make(supplier),
    keep: keepSupplier,
    doneText: () => "تامین‌کننده ثبت شد",
  });
}

/** `filled` is the supplier that the form was initially filled with, with normalized values. */
export function useUpdateSupplier() {
  return useSupplierChange({
    verb: "update",
    send: async ({ filled, ...typed }: NewSupplier & { filled: Supplier }) => {
      const { partyId } = filled;
      return updateSupplier(partyId, await mergeIntoLatest(typed, filled, () => fetchSupplier(partyId)));
    },
    keep: (client, supplier, businessId) => {
      keepSupplier(client, supplier, businessId);
      return client.refetchQueries({ queryKey: supplierKeys.detail(supplier.partyId, businessId) });
    },
    doneText: () => "تامین‌کننده ویرایش شد",
  });
}

const SUPPLIER_DELETE_TITLES = { archived: "بایگانی شد", deleted: "حذف شد" };
type DeleteOutcome = keyof typeof SUPPLIER_DELETE_TITLES;

const readOutcome = (payload: unknown): DeleteOutcome =>
  asRecord(payload)?.outcome === "archived" ? "archived" : "deleted";

/** If the supplier has documents or account entries, the service archives the record instead of deleting it. */
export function useDeleteSupplier() {
  return useSupplierChange({
    verb: "delete",
    send: async (id: string) => {
      const result = await api.v0.suppliers({ id }).delete();
      try {
        return readReply(result, "خطا در حذف تامین‌کننده", readOutcome);
      } catch (error) {
        // Already deleted, perhaps by an earlier attempt whose reply was lost.
        if (result.status === 404 && codeOf(error))
          return { payload: "deleted" as const, message: "", sent: {} };
        throw error;
      }
    },
    keep: (client, outcome, businessId, partyId) => {
      const queryKey = supplierKeys.detail(partyId, businessId);
      if (outcome === "archived") void client.invalidateQueries({ queryKey });
      else client.removeQueries({ queryKey });
    },
    doneTitle: (outcome) => SUPPLIER_DELETE_TITLES[outcome],
    doneText: (_, outcome) =>
      outcome === "archived" ? "تامین‌کننده سابقه دارد و بایگانی شد" : "تامین‌کننده حذف شد",
  });
}

export function useRestoreSupplier() {
  return useSupplierChange({
    verb: "restore",
    send: async (id: string) =>
      readReply(await api.v0.suppliers({ id }).restore.post(), "خطا در بازگردانی تامین‌کننده", readSupplier),
    keep: keepSupplier,
    doneText: () => "تامین‌کننده از بایگانی بازگردانده شد",
  });
}

export function useSetSupplierActive() {
  return useSupplierChange({
    verb: "set-active",
    send: async ({ partyId, active }: { partyId: string; active: boolean }) =>
      readReply(
        await api.v0.suppliers({ id: partyId })[active ? "activate" : "deactivate"].post(),
        active ? "خطا در فعال‌کردن تامین‌کننده" : "خطا در غیرفعال‌کردن تامین‌کننده",
        readSupplier,
      ),
    keep: keepSupplier,
    doneText: ({ active }) => (active ? "تامین‌کننده فعال شد" : "تامین‌کننده غیرفعال شد"),
    isSilentOnFailure: true,
  });
}
