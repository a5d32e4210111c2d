import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { type ApiResult, api } from "@/core/http/api";
import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import {
  type OpenBalanceKind,
  type OpenBalanceRow,
  openBalanceKeys,
  queryRoots,
  withApiDays,
} from "@/domain/orders/open-balance";
import type { MethodAmount } from "../deposits/api";
import { orderKeys } from "../order-keys";
import { readServiceReply } from "../service-reply";
import { useAttemptKey } from "../use-attempt-key";
import { useServiceChange } from "../use-service-change";

type Id = number | string;

/** The most rows that one request asks for; the totals tell when there are more. */
export const OPEN_BALANCE_LIST_LIMIT = 500;

export type OpenBalanceFilters = {
  overdueOnly?: boolean;
  search?: string;
  customerId?: number;
  branchId?: number;
};

type OpenBalanceListOptions = { kinds?: readonly OpenBalanceKind[]; enabled?: boolean; staleTime?: number };

type Totals = { count: number; remaining: number; overdueCount: number };

export type OpenBalanceList = {
  items: OpenBalanceRow[];
  totals: Totals & { byKind: Record<OpenBalanceKind, Totals> };
};

export class OpenBalanceRequestError extends Error {
  override readonly name = "OpenBalanceRequestError";

  constructor(
    message: string,
    readonly code: string | null,
  ) {
    super(message);
  }
}

export function openBalanceErrorCode(error: unknown): string | null {
  return error instanceof OpenBalanceRequestError ? error.code : null;
}

const unwrap = (result: ApiResult<unknown>, fallback: string) =>
  readServiceReply(result, fallback, OpenBalanceRequestError);

const service = api.v0["open-balances"];

export function useOpenBalances(
  filters: OpenBalanceFilters = {},
  { kinds = [], enabled = true, staleTime }: OpenBalanceListOptions = {},
) {
  const kind = kinds.join(",");
  return useQuery({
    queryKey: [...openBalanceKeys.list(filters), kind || "all"],
    queryFn: async () => {
      const query = {
        limit: OPEN_BALANCE_LIST_LIMIT,
        kind: kind || undefined,
        overdueOnly: filters.overdueOnly || undefined,
        search: filters.search?.trim() || undefined,
        customerId: filters.customerId || undefined,
        branchId: filters.branchId || undefined,
      };
      const { payload } = unwrap(await service.get({ query }), "دریافت مانده‌های فروش ناموفق بود");
      const list = payload as OpenBalanceList;
      return { ...list, items: list.items.map(withApiDays) };
    },
    enabled,
    // Handed on even when it is not given: the list is then asked for anew on every visit.
    staleTime,
    placeholderData: keepPreviousData,
  });
}

const CHANGED_KEYS = [
  openBalanceKeys.all,
  queryRoots.customerDeposits,
  orderKeys.lists(),
  orderKeys.details(),
  queryRoots.salesDocuments,
  queryRoots.installments,
];
const changedKeys = () => CHANGED_KEYS;
const withKey = (key: string) => ({ headers: { "idempotency-key": key } });

export type CompleteDepositOrderInput = {
  salesOrderId: Id;
  /** "CREDIT" leaves what the rows do not cover on the customer's account. */
  settlementTerms: "CASH" | "CREDIT";
  dueDate: string | null;
  rows: MethodAmount[];
  creditOverrideReason?: string;
};

/** Hands the goods of a deposit order over: its invoice is issued, and the rest is paid or owed. */
export function useCompleteDepositOrder() {
  const attempt = useAttemptKey();
  // However often an order is tried, and with whatever input, it becomes one and the same invoice.
  const [invoiceIds] = useState(() => new Map<Id, string>());
  return useServiceChange<CompleteDepositOrderInput>({
    send: async ({ salesOrderId, settlementTerms, dueDate, rows, creditOverrideReason }) => {
      const invoiceId = invoiceIds.get(salesOrderId) ?? newStockDocumentId();
      invoiceIds.set(salesOrderId, invoiceId);
      const reason = creditOverrideReason?.trim();
      const body = {
        invoiceId,
        settlementTerms,
        ...(settlementTerms === "CREDIT" && dueDate && { dueDate }),
        ...(rows.length > 0 && { rows }),
        ...(reason && { creditOverrideReason: reason }),
      };
      const key = attempt.keyFor(JSON.stringify([salesOrderId, body]));
      const order = service["deposit-orders"]({ id: salesOrderId });
      const result = await order.complete.post(body, withKey(key));
      const reply = unwrap(result, "تکمیل سفارش بیعانه‌ای ناموفق بود");
      invoiceIds.delete(salesOrderId);
      attempt.done(key);
      return reply;
    },
    changedKeys,
    doneText: "سفارش تحویل شد",
  });
}

export function useCollectInvoice() {
  const attempt = useAttemptKey();
  return useServiceChange<{ invoiceId: Id; rows: MethodAmount[] }>({
    send: async ({ invoiceId, rows }) => {
      const key = attempt.keyFor(JSON.stringify([invoiceId, rows]));
      const result = await service.invoices({ id: invoiceId }).collect.post({ rows }, withKey(key));
      const reply = unwrap(result, "ثبت دریافت ناموفق بود");
      attempt.done(key);
      return reply;
    },
    changedKeys,
    doneText: "دریافت ثبت شد",
  });
}
