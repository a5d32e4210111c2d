import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import type { z } from "zod";
import { api } from "@/core/http/api";
import { ApiError, readReply } from "@/core/http/reply";
import { amount, id, list, record } from "@/core/http/shape";
import { useProductData } from "@/core/product-data-store";
import { refreshQuietly } from "@/core/query-client";
import type { paymentSchema } from "@/domain/documents/payment";
import type { SalesInvoiceWire } from "@/domain/documents/sales-invoice";
import { type CurrencyUnit, currencyPrecision } from "@/domain/money/currency";
import { queryRoots } from "@/domain/orders/open-balance";
import { useKnownCurrencySettings } from "@/money/currency-settings";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { refreshKeys } from "./refresh";

/**
 * Whether a sales document or a payment from the customer's credit is certainly not recorded, because the service has
 * rejected the request in a reply with a success status. If the rejection has an HTTP error status, the document or
 * payment may have been recorded nevertheless.
 */
export const isDocumentRefused = (error: unknown): error is ApiError =>
  error instanceof ApiError && error.kind === "refused" && error.status < 400;

export const salesDocumentKeys = {
  all: queryRoots.salesDocuments,
  invoice: (id: string) => [...queryRoots.salesDocuments, "invoice", id] as const,
};

export type SalesInvoiceRecord = {
  document: SalesInvoiceWire;
  party?: { id: string } | null;
  /** Only an "ISSUED" invoice can still be settled. */
  status?: string | null;
  openItem?: { residual: string | number } | null;
  /** The quantity that has already been returned, by line id. */
  returnedByLine?: Record<string, string | number> | null;
  /** The id of the invoice's order in the order list. */
  legacyId?: number | null;
  installmentPlan?: { id: number | string } | null;
};

type Id = number | string;

export type SaleQuote = { document: SalesInvoiceWire; issueDate: string };

const invoices = api.v0["sales-invoices"];

const readInvoice = record<SalesInvoiceRecord>({ document: record() });
const readQuote = record<SaleQuote>({ document: record() });
const readExchange = record<{ sale: { invoice: { id: Id } } }>({
  sale: record({ invoice: record({ id }) }),
});
const readCreditSpent = record<{ parts: { amount: number }[] }>({ parts: list(record({ amount })) });

export async function fetchSalesInvoice(invoiceId: Id): Promise<SalesInvoiceRecord> {
  const result = await invoices({ invoiceId }).get();
  return readReply(result, "دریافت فاکتور فروش ناموفق بود", readInvoice).payload;
}

export function useSalesInvoice(id: string | null | undefined, { enabled = true } = {}) {
  return useQuery({
    queryKey: salesDocumentKeys.invoice(id ?? ""),
    queryFn: () => fetchSalesInvoice(id as string),
    enabled: Boolean(id) && enabled,
  });
}

type QuoteRequest = {
  branchId: number;
  customerId: number | null;
  partyId?: string | null;
  items: readonly { variantId: number; quantity: number }[];
};

/** Asks the service for the prices of a sale that is not recorded yet. */
export async function fetchSaleQuote({
  branchId,
  customerId,
  partyId = null,
  items,
}: QuoteRequest): Promise<SaleQuote> {
  const result = await invoices.quote.post({
    kind: "SALE",
    branchId,
    customerId,
    partyId,
    items: items.map(({ variantId, quantity }) => ({ variantId, quantity })),
  });
  return readReply(result, "قیمت‌گذاری اقلام ناموفق بود", readQuote).payload;
}

type Exchange = {
  return: SalesInvoiceWire;
  sale: SalesInvoiceWire;
  payment?: z.input<typeof paymentSchema> | null;
  creditOverrideReason?: string | null;
};

/** The mutation for recording returned products and the products sold in exchange, in one request. */
export function useExchangeSales() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async ({ payment, creditOverrideReason, ...documents }: Exchange) => {
      const reason = creditOverrideReason?.trim();
      const result = await invoices.exchange.post({
        ...documents,
        ...(payment && { payment }),
        ...(reason && { creditOverrideReason: reason }),
      });
      return readReply(result, "ثبت تعویض ناموفق بود", readExchange).payload;
    },
    onSuccess: () => void refreshKeys(client),
    // Refresh the stock, because a colleague may have sold the last item.
    onError: () => refreshQuietly({ queryKey: posProductKeys.all }),
  });
}

/** Spends the customer's credit on a recorded sale, once for each invoice. Returns the amount that was spent. */
export async function applyDepositCredit(request: {
  salesInvoiceId: string | number;
  amount: number;
}): Promise<number> {
  const headers = { "idempotency-key": `deposit-apply:${request.salesInvoiceId}` };
  const result = await api.v0["customer-deposits"].apply.post(request, { headers });
  const { payload } = readReply(result, "پرداخت از اعتبار مشتری ناموفق بود", readCreditSpent);
  return payload.parts.reduce((sum, part) => sum + part.amount, 0);
}

/** The business currency. Null until the currency and its number of decimals are known. */
export function useBusinessCurrencyUnit(): CurrencyUnit | null {
  const { settings, ready } = useKnownCurrencySettings();
  const { currencies } = useProductData();
  const code = ready ? settings?.businessCurrencyCode : undefined;
  const precision = currencyPrecision(code, currencies);
  return useMemo(() => (code && precision !== undefined ? { code, precision } : null), [code, precision]);
}
