import { keepPreviousData, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { type ApiResult, api } from "@/core/http/api";
import { refreshed } from "@/core/refreshed";
import type {
  InvoiceInput,
  InvoiceListFilters,
  InvoiceListPage,
  InvoiceRecord,
} from "@/domain/invoices/records";
import { Toast } from "@/ui/toast";
import { invoiceKeys } from "./keys";
import { type InvoiceReply, showFailure, unwrap } from "./reply";

export type InvoiceMutationResult = InvoiceReply<InvoiceRecord>;
export type InvoiceShareLink = { shareUrl: string };

const invoices = api.v0.invoices;
const SETTINGS_FRESH_MS = 300_000;
const PAGE_SIZE = 50;
const EMPTY_PAGE: InvoiceListPage = { items: [], total: 0, limit: 0, offset: 0, hasMore: false };

function listQuery(filters: InvoiceListFilters) {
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

export function useInvoiceList(filters: InvoiceListFilters = {}) {
  return useQuery({
    queryKey: invoiceKeys.list(filters),
    queryFn: async () => {
      const result = await invoices.get({ query: listQuery(filters) });
      const { payload } = unwrap(result, "خطا در دریافت فهرست فاکتورها", { needsPayload: false });
      return (payload as InvoiceListPage | null) || EMPTY_PAGE;
    },
    placeholderData: keepPreviousData,
  });
}

/** Forms ask for the server's latest copy. */
export function useInvoice(id?: number | null, { latest = false } = {}) {
  return useQuery({
    queryKey: invoiceKeys.detail(id ?? 0),
    queryFn: async () =>
      unwrap(await invoices({ id: String(id) }).get(), "فاکتور یافت نشد").payload as InvoiceRecord,
    enabled: Boolean(id),
    refetchOnMount: latest ? "always" : true,
  });
}

/** The shop's settings as they were stored, of any shape. */
export function useInvoiceSettings() {
  return useQuery({
    queryKey: invoiceKeys.settings(),
    queryFn: async () => {
      const result = await api.v0.settings.invoice.get();
      return unwrap(result, "خطا در دریافت تنظیمات فاکتور", { needsPayload: false }).payload ?? null;
    },
    staleTime: SETTINGS_FRESH_MS,
  });
}

type InvoiceWrite<Input, Payload> = {
  send: (input: Input) => Promise<ApiResult<unknown>>;
  failedText: string;
  /** The service may answer without a payload. */
  isBare?: boolean;
  /** The invoice that the change made old. */
  changedId?: (input: Input, payload: Payload) => number | undefined;
  /** Without it the caller tells the user. */
  doneText?: string;
};

/** A change of an invoice. Whoever waits for it sees fresh data, then the toast, then the result. */
function useInvoiceWrite<Input, Payload = unknown>(write: InvoiceWrite<Input, Payload>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (input: Input) =>
      unwrap(await write.send(input), write.failedText, {
        needsPayload: !write.isBare,
      }) as InvoiceReply<Payload>,
    onSuccess: async ({ message, payload }, input) => {
      const id = write.changedId?.(input, payload);
      const keys = [invoiceKeys.lists(), ...(id ? [invoiceKeys.detail(id)] : [])];
      await refreshed(keys.map((queryKey) => client.invalidateQueries({ queryKey })));
      if (write.doneText) Toast.show({ type: "success", text1: "موفق", text2: message || write.doneText });
    },
    onError: (error) => showFailure(error, write.failedText),
  });
}

const idOfPayload = (_input: unknown, payload: InvoiceRecord) => payload.id;

export function useCreateInvoice() {
  return useInvoiceWrite<InvoiceInput & { issue: boolean }, InvoiceRecord>({
    send: (input) => invoices.post(input),
    failedText: "خطا در ثبت فاکتور",
    changedId: idOfPayload,
  });
}

export function useUpdateInvoice() {
  return useInvoiceWrite<InvoiceInput & { id: number }, InvoiceRecord>({
    send: ({ id, ...input }) => invoices({ id: String(id) }).put(input),
    failedText: "خطا در بروزرسانی فاکتور",
    changedId: idOfPayload,
  });
}

type InvoiceAction = "issue" | "cancel" | "convert" | "duplicate";

function useInvoiceAction(action: InvoiceAction, texts: { failedText: string; doneText: string }) {
  return useInvoiceWrite<number, InvoiceRecord>({
    send: (id) => invoices({ id: String(id) })[action].post(),
    changedId: idOfPayload,
    ...texts,
  });
}

export const useIssueInvoice = () =>
  useInvoiceAction("issue", { failedText: "خطا در صدور فاکتور", doneText: "فاکتور صادر شد" });

export const useCancelInvoice = () =>
  useInvoiceAction("cancel", { failedText: "خطا در باطل کردن فاکتور", doneText: "فاکتور باطل شد" });

export const useConvertProforma = () =>
  useInvoiceAction("convert", {
    failedText: "خطا در تبدیل پیش‌فاکتور",
    doneText: "پیش‌فاکتور به فاکتور تبدیل شد",
  });

export const useDuplicateInvoice = () =>
  useInvoiceAction("duplicate", { failedText: "خطا در کپی فاکتور", doneText: "کپی فاکتور ساخته شد" });

export function useCreateInvoiceFromOrder() {
  return useInvoiceWrite<number, InvoiceRecord>({
    send: (orderId) => invoices["from-order"]({ orderId: String(orderId) }).post({}),
    failedText: "خطا در ساخت فاکتور از سفارش",
    changedId: idOfPayload,
  });
}

export function useDeleteInvoice() {
  return useInvoiceWrite<number>({
    send: (id) => invoices({ id: String(id) }).delete(),
    failedText: "خطا در حذف فاکتور",
    isBare: true,
    doneText: "پیش‌نویس حذف شد",
  });
}

export function useInvoiceShareLink() {
  return useInvoiceWrite<{ id: number; regenerate?: true }, InvoiceShareLink>({
    send: ({ id, regenerate }) =>
      invoices({ id: String(id) })["share-link"].post(regenerate ? { regenerate } : {}),
    failedText: "خطا در ایجاد لینک فاکتور",
    changedId: ({ id }) => id,
  });
}

export function useRevokeInvoiceShareLink() {
  return useInvoiceWrite<number>({
    send: (id) => invoices({ id: String(id) })["share-link"].delete(),
    failedText: "خطا در غیرفعال کردن لینک",
    isBare: true,
    changedId: (id) => id,
    doneText: "لینک عمومی غیرفعال شد",
  });
}

export function useSendInvoiceSms() {
  return useInvoiceWrite<{ id: number; mobile: string }>({
    send: ({ id, mobile }) => invoices({ id: String(id) })["send-sms"].post({ mobile }),
    failedText: "خطا در ارسال پیامک",
    isBare: true,
    changedId: ({ id }) => id,
    doneText: "پیامک فاکتور ارسال شد",
  });
}
