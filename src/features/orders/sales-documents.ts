import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import type { z } from "zod";
import { asRecord } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import { useProductData } from "@/core/product-data-store";
import { refreshed } from "@/core/refreshed";
import type { paymentSchema } from "@/domain/documents/payment";
import type { SalesInvoiceWire } from "@/domain/documents/sales-invoice";
import { type CurrencyUnit, currencyPrecision } from "@/domain/money/currency";
import { toFiniteNumber } from "@/domain/orders/calculator";
import { queryRoots } from "@/domain/orders/open-balance";
import { useKnownCurrencySettings } from "@/money/currency-settings";
import { refetchOrderQueriesAfterSale } from "./refresh";

/**
 * A failed request for a sales document. It has a code only when the service refused it for certain; without one
 * the document may have been recorded.
 */
export class SalesDocumentError extends Error {
  override readonly name = "SalesDocumentError";

  constructor(
    message: string,
    readonly code: string | null,
  ) {
    super(message);
  }
}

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
  /** How much of each line has come back already. */
  returnedByLine?: Record<string, string | number> | null;
  /** The invoice's order in the order list. */
  legacyId?: number | null;
  installmentPlan?: { id: number | string } | null;
};

export type SaleQuote = { document: SalesInvoiceWire; issueDate: string };

function readDocument({ data, error }: ApiResult<unknown>, fallback: string): unknown {
  const reply = asRecord(data);
  const said = error ? asRecord(error.value)?.message : reply?.message;
  const message = typeof said === "string" && said ? said : fallback;
  if (error || !reply) throw new SalesDocumentError(message, null);
  if (reply.success !== false) return reply.payload;
  throw new SalesDocumentError(message, typeof reply.error === "string" ? reply.error : null);
}

const invoices = api.v0["sales-invoices"];

export async function fetchSalesInvoice(id: string): Promise<SalesInvoiceRecord> {
  return readDocument(await invoices({ id }).get(), "دریافت فاکتور فروش ناموفق بود") as SalesInvoiceRecord;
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

/** The service's price of a sale that is not recorded yet. */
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
  return readDocument(result, "قیمت‌گذاری اقلام ناموفق بود") as SaleQuote;
}

type Exchange = {
  return: SalesInvoiceWire;
  sale: SalesInvoiceWire;
  payment?: z.input<typeof paymentSchema> | null;
  creditOverrideReason?: string | null;
};

/** Goods back and other goods out, as one command. */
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
      return readDocument(result, "ثبت تعویض ناموفق بود") as { sale: { invoice: { id: string } } };
    },
    onSuccess: () =>
      refreshed([
        refetchOrderQueriesAfterSale(client),
        client.invalidateQueries({ queryKey: salesDocumentKeys.all }),
        client.invalidateQueries({ queryKey: queryRoots.customerDeposits }),
      ]),
  });
}

/** Spends the customer's credit on a recorded sale, once for each invoice; gives the amount that was spent. */
export async function applyDepositCredit(request: {
  salesInvoiceId: string;
  amount: number;
}): Promise<number> {
  const headers = { "idempotency-key": `deposit-apply:${request.salesInvoiceId}` };
  const result = await api.v0["customer-deposits"].apply.post(request, { headers });
  const payload = asRecord(readDocument(result, "پرداخت از اعتبار مشتری ناموفق بود"));
  const parts = Array.isArray(payload?.parts) ? payload.parts : [];
  return parts.reduce((sum: number, part: unknown) => sum + toFiniteNumber(asRecord(part)?.amount), 0);
}

/** Null until the currency is known for certain, with its decimals. */
export function useBusinessCurrencyUnit(): CurrencyUnit | null {
  const { settings, ready } = useKnownCurrencySettings();
  const { currencies } = useProductData();
  const code = ready ? settings?.businessCurrencyCode : undefined;
  const precision = currencyPrecision(code, currencies);
  return useMemo(() => (code && precision !== undefined ? { code, precision } : null), [code, precision]);
}
