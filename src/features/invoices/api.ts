import {
  type InfiniteData,
  keepPreviousData,
  useInfiniteQuery,
  useMutation,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { useState } from "react";
import { type ApiResult, api } from "@/core/http/api";
import { codeOf, isInDoubt, type Reply, readReply } from "@/core/http/reply";
import { amount, anything, list, orNull, type Read, record, text } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { holdBusiness } from "@/core/session/hold-business";
import { withoutRepeats } from "@/core/without-repeats";
import type {
  InvoiceInput,
  InvoiceItem,
  InvoiceListFilters,
  InvoiceListPage,
  InvoiceRecord,
} from "@/domain/invoices/records";
import { MadeOnce } from "@/records/made-once";
import { showFailure, Toast } from "@/ui/toast";
import { invoiceKeys } from "./keys";

const invoices = api.v0.invoices;
const SETTINGS_FRESH_MS = 300_000;
const PAGE_SIZE = 50;
const EMPTY_PAGE: InvoiceListPage = { items: [], total: 0, limit: 0, offset: 0, hasMore: false };

export type SavedInvoice = Pick<InvoiceRecord, "id"> & Partial<InvoiceRecord>;

const readInvoice = record<InvoiceRecord>({
  id: amount,
  total: orNull(amount),
  // The lines are validated because the form of a draft is filled from them.
  items: list(record<InvoiceItem>({ quantity: amount, unitPrice: amount })),
});
/** Checks only the id, because the invoice is refetched after every change. */
const readSaved = record<SavedInvoice>({ id: amount });
const readPage: Read<InvoiceListPage> = (payload) =>
  payload == null ? EMPTY_PAGE : record<InvoiceListPage>({ items: list(readInvoice) })(payload);

function listQuery(filters: InvoiceListFilters): Record<keyof InvoiceListFilters, string | undefined> {
  return {
    kind: filters.kind?.join(",") || undefined,
    status: filters.status?.join(",") || undefined,
    paymentType: filters.paymentType?.join(",") || undefined,
    customerId: filters.customerId ? String(filters.customerId) : undefined,
    search: filters.search || undefined,
    limit: String(filters.limit || PAGE_SIZE),
    offset: String(filters.offset || 0),
  };
}

async function fetchInvoices(filters: InvoiceListFilters): Promise<InvoiceListPage> {
  const result = await invoices.get({ query: listQuery(filters) });
  return readReply(result, "خطا در دریافت فهرست فاکتورها", readPage).payload;
}

async function fetchInvoice(id: number): Promise<InvoiceRecord> {
  return readReply(await invoices({ id }).get(), "فاکتور یافت نشد", readInvoice).payload;
}

const eachOnce = ({ pages }: InfiniteData<InvoiceListPage>): InvoiceRecord[] =>
  withoutRepeats(
    pages.flatMap(({ items }) => items),
    ({ id }) => id,
  );

export function useInvoiceList(filters: InvoiceListFilters = {}) {
  return useInfiniteQuery({
    queryKey: invoiceKeys.list(filters),
    queryFn: ({ pageParam }) => fetchInvoices({ ...filters, offset: pageParam }),
    initialPageParam: 0,
    getNextPageParam: ({ items, hasMore }, _pages, offset) =>
      hasMore && items.length > 0 ? offset + items.length : undefined,
    placeholderData: keepPreviousData,
    select: eachOnce,
  });
}

/** `latest` is for forms: it refetches the invoice on mount even if the cached copy is fresh. */
export function useInvoice(id?: number | null, { latest = false } = {}) {
  return useQuery({
    queryKey: invoiceKeys.detail(id ?? 0),
    queryFn: () => fetchInvoice(id ?? 0),
    enabled: Boolean(id),
    refetchOnMount: latest ? "always" : true,
  });
}

/** Loads the shop's invoice settings as stored. They may have any shape, so pass them to `resolveInvoiceSettings`. */
export function useInvoiceSettings() {
  return useQuery({
    queryKey: invoiceKeys.settings(),
    queryFn: async () => {
      const result = await api.v0.settings.invoice.get();
      return readReply(result, "خطا در دریافت تنظیمات فاکتور", anything).payload ?? null;
    },
    staleTime: SETTINGS_FRESH_MS,
  });
}

type InvoiceWrite<Input, Payload> = {
  send: (input: Input) => Promise<Reply<Payload>>;
  /** Returns the id of the invoice whose cached copy is stale after the change. */
  changedId?: (input: Input, payload: Payload) => number | undefined;
  /** The success message if the service sends none. Without `doneText`, the caller has to report the success. */
  doneText?: string;
};

/**
 * Returns a mutation that creates, changes, sends or deletes an invoice. After a success, it refetches the stale data,
 * then shows the success message if there is a `doneText`, and only then resolves.
 */
function useInvoiceWrite<Input, Payload = unknown>(write: InvoiceWrite<Input, Payload>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: write.send,
    onSuccess: async ({ message, payload }, input) => {
      const id = write.changedId?.(input, payload);
      const keys = [invoiceKeys.lists(), ...(id ? [invoiceKeys.detail(id)] : [])];
      await refreshed(keys.map((queryKey) => client.invalidateQueries({ queryKey })));
      if (write.doneText) Toast.show({ type: "success", text1: "موفق", text2: message || write.doneText });
    },
    onError: (error) => {
      // Cached invoices may be outdated: a colleague, an earlier attempt or even this one may have changed them.
      for (const queryKey of [invoiceKeys.lists(), invoiceKeys.details()])
        void client.invalidateQueries({ queryKey });
      showFailure(error);
    },
  });
}

const idOfPayload = (_input: unknown, payload: SavedInvoice) => payload.id;

type NewInvoice = InvoiceInput & { issue: boolean };

const updateInvoice = async (id: number, input: InvoiceInput) =>
  readReply(await invoices({ id }).put(input), "خطا در بروزرسانی فاکتور", readSaved);
const issueInvoice = async (id: number) =>
  readReply(await invoices({ id }).issue.post(), "خطا در صدور فاکتور", readSaved);

/** Finds recent invoices of the same kind and buyer whose lines have the same names, quantities and prices. */
async function findAlike({ kind, customerId, buyer, items }: NewInvoice): Promise<InvoiceRecord[]> {
  const wanted = items.map(lineText).join();
  const { items: newest } = await fetchInvoices({ customerId: customerId ?? undefined });
  return newest.filter(
    (one) =>
      one.kind === kind &&
      (customerId
        ? one.customer?.id === customerId
        : (one.buyerSnapshot?.name ?? "") === (buyer?.name ?? "")) &&
      one.items.map(lineText).join() === wanted,
  );
}

const lineText = ({ name, quantity, unitPrice }: Pick<InvoiceItem, "name" | "quantity" | "unitPrice">) =>
  JSON.stringify([name.trim(), quantity, unitPrice]);

/**
 * Creates an invoice only once, even if a reply is lost. The result's `message` is empty, or warns the user that an
 * earlier attempt has already issued the invoice, without the changes made since.
 */
export function useCreateInvoice() {
  const [once] = useState(
    () =>
      new MadeOnce({
        find: findAlike,
        send: async (input: NewInvoice) =>
          silent(readReply(await invoices.post(input), "خطا در ثبت فاکتور", readSaved)),
        change: async (made, { issue, ...input }, { issue: _issued, ...sent }) => {
          const isChanged = JSON.stringify(input) !== JSON.stringify(sent);
          if (made.status !== "DRAFT") return { ...replyOf(made), message: isChanged ? ISSUED_BEFORE : "" };
          const updated = await updateInvoice(made.id, input);
          return silent(issue ? await issueInvoice(made.id) : updated);
        },
      }),
  );
  return useInvoiceWrite({ send: (input: NewInvoice) => once.make(input), changedId: idOfPayload });
}

const silent = (reply: Reply<SavedInvoice>) => ({ ...reply, message: "" });
const replyOf = (payload: SavedInvoice): Reply<SavedInvoice> => ({ payload, message: "", sent: {} });

const ISSUED_BEFORE = "این فاکتور بار قبل صادر شده بود؛ تغییرهای بعدی شما در آن نیست.";

type DraftUpdate = {
  id: number;
  /** Returns the input to send. `fetchLatest` loads the draft as the service has it now. */
  inputOf: (fetchLatest: () => Promise<InvoiceRecord>) => Promise<InvoiceInput>;
};

export function useUpdateInvoice() {
  return useInvoiceWrite({
    send: async ({ id, inputOf }: DraftUpdate) => updateInvoice(id, await inputOf(() => fetchInvoice(id))),
    changedId: idOfPayload,
  });
}

const CHANGED_SINCE = "همکارتان این پیش‌نویس را تغییر داده است؛ آن را ببینید و دوباره بزنید.";

/** Returns the terms that the user must have seen before issuing the invoice, as a string to compare. */
const termsOf = ({ kind, paymentType, total, customer, buyerSnapshot, items }: InvoiceRecord) =>
  JSON.stringify([kind, paymentType, total, customer?.id, buyerSnapshot?.name, items.map(lineText)]);

/** `seen` is the draft as the user sees it. If a colleague has changed its terms since, it is not issued. */
export const useIssueInvoice = () =>
  useInvoiceWrite({
    send: async ({ id, seen }: { id: number; seen?: InvoiceRecord }) => {
      const business = holdBusiness();
      if (seen && termsOf(await fetchInvoice(id)) !== termsOf(seen)) throw new Error(CHANGED_SINCE);
      business.assertSame();
      return issueInvoice(id);
    },
    changedId: idOfPayload,
    doneText: "فاکتور صادر شد",
  });

export const useCancelInvoice = () =>
  useInvoiceWrite({
    send: async (id: number) =>
      readReply(await invoices({ id }).cancel.post(), "خطا در باطل کردن فاکتور", readSaved),
    changedId: idOfPayload,
    doneText: "فاکتور باطل شد",
  });

type Source = {
  id: number;
  items: readonly Pick<InvoiceItem, "variantId" | "quantity">[];
  kind?: InvoiceRecord["kind"];
};

type Making = {
  /**
   * Whether `one` may be an invoice that this request has created, judging by its kind and, for a copy, its status.
   * This helps to find the new invoice if the reply was lost.
   */
  isResult: (one: InvoiceRecord, source: Source) => boolean;
  request: (id: number) => Promise<ApiResult<unknown>>;
  failedText: string;
  doneText?: string;
};

/** Lets the service create an invoice from another one, or from an order, with the same products. */
function useMakeInvoice({ isResult, request, failedText, doneText }: Making) {
  const [once] = useState(
    () =>
      new MadeOnce({
        find: async (source: Source) => {
          const { items: newest } = await fetchInvoices({});
          return newest.filter(
            (one) =>
              isResult(one, source) &&
              source.items.every(({ variantId, quantity }) =>
                one.items.some((line) => line.variantId === variantId && line.quantity === quantity),
              ),
          );
        },
        send: async ({ id }) => readReply(await request(id), failedText, readSaved),
        change: async (made) => replyOf(made),
      }),
  );
  return useInvoiceWrite({ send: (source: Source) => once.make(source), changedId: idOfPayload, doneText });
}

export const useConvertProforma = () =>
  useMakeInvoice({
    isResult: ({ kind }) => kind === "INVOICE",
    request: (id) => invoices({ id }).convert.post(),
    failedText: "خطا در تبدیل پیش‌فاکتور",
    doneText: "پیش‌فاکتور به فاکتور تبدیل شد",
  });

export const useDuplicateInvoice = () =>
  useMakeInvoice({
    isResult: ({ kind, status }, source) => status === "DRAFT" && kind === source.kind,
    request: (id) => invoices({ id }).duplicate.post(),
    failedText: "خطا در کپی فاکتور",
    doneText: "کپی فاکتور ساخته شد",
  });

export const useCreateInvoiceFromOrder = () =>
  useMakeInvoice({
    isResult: ({ kind }) => kind === "INVOICE",
    request: (orderId) => invoices["from-order"]({ orderId }).post({}),
    failedText: "خطا در ساخت فاکتور از سفارش",
  });

export function useDeleteInvoice() {
  return useInvoiceWrite({
    send: async (id: number) => {
      const result = await invoices({ id }).delete();
      try {
        return readReply(result, "خطا در حذف فاکتور", anything);
      } catch (error) {
        // This 404 counts as a success: a colleague, or an earlier attempt whose reply was lost, has deleted the draft.
        if (result.status === 404 && codeOf(error)) return { payload: null, message: "", sent: {} };
        throw error;
      }
    },
    doneText: "پیش‌نویس حذف شد",
  });
}

export function useInvoiceShareLink() {
  return useInvoiceWrite({
    send: async ({ id, regenerate }: { id: number; regenerate?: true }) => {
      const result = await invoices({ id })["share-link"].post(regenerate ? { regenerate } : {});
      return readReply(result, "خطا در ایجاد لینک فاکتور", record({ shareUrl: text }));
    },
    changedId: ({ id }) => id,
  });
}

export function useRevokeInvoiceShareLink() {
  return useInvoiceWrite({
    send: async (id: number) =>
      readReply(await invoices({ id })["share-link"].delete(), "خطا در غیرفعال کردن لینک", anything),
    changedId: (id) => id,
    doneText: "لینک عمومی غیرفعال شد",
  });
}

const MAY_HAVE_GONE = "شاید پیامک رفته باشد؛ پیش از ارسال دوباره از مشتری بپرسید.";

export function useSendInvoiceSms() {
  return useInvoiceWrite({
    send: async ({ id, mobile }: { id: number; mobile: string }) => {
      const result = await invoices({ id })["send-sms"].post({ mobile });
      try {
        return readReply(result, "خطا در ارسال پیامک", anything);
      } catch (error) {
        throw isInDoubt(error) ? new Error(MAY_HAVE_GONE, { cause: error }) : error;
      }
    },
    changedId: ({ id }) => id,
    doneText: "پیامک فاکتور ارسال شد",
  });
}
