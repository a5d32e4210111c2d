/*
 * Reads and buys the SMS credit of the current business. Each read goes through useCreditQuery and
 * each write through a mutation, and both send their request by way of `payload`, which checks the
 * business before and after the request. The query keys all begin with the same business prefix,
 * so useRefreshSmsCredit can refetch them together. A checkout runs that refresh when it succeeds,
 * whereas a reconcile leaves refetching to its caller.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import { type ApiResult, api } from "@/core/http/api";
import { attentionKeys, storeGuideKeys } from "@/core/http/query-keys";
import { readReply } from "@/core/http/reply";
import { anything, listOrEmpty, type Read, record, rows } from "@/core/http/shape";
import { useBusinessId, useBusinessStore } from "@/core/session/business-store";
import { requireCurrentBusiness, smsSettingsKeys } from "./api";
import type {
  SmsCheckoutReply,
  SmsCreditPurchase,
  SmsLedgerEntry,
  SmsPurchaseOptions,
  SmsSendRecord,
} from "./credit-records";

/**
 * The shared prefix of the credit queries. Refetching by ["sms-credit", id] also matches longer
 * keys such as ["sms-credit", id, "pending"].
 */
export const smsCreditKeys = {
  business: (businessId: string | null) => ["sms-credit", businessId] as const,
};

/**
 * Sends a request and returns the payload of its reply. Throws if the request fails, if the user has switched to
 * another business, or if `read` rejects the payload. For example, a checkout reply without a purchase is an error.
 */
async function payload<T>(
  businessId: string | null,
  send: () => Promise<ApiResult<unknown>>,
  fallback: string,
  read: Read<T>,
): Promise<T> {
  // `send` is a function rather than a promise so that this check can stop the request before it
  // starts.
  requireCurrentBusiness(businessId);
  const result = await send();
  // The user may have switched while the request was under way, so the check is repeated before
  // the reply is read.
  requireCurrentBusiness(businessId);
  return readReply(result, fallback, read).payload;
}

function useCreditQuery<T>(
  name: string,
  enabled: boolean,
  send: () => Promise<ApiResult<unknown>>,
  fallback: string,
  read: Read<T>,
) {
  // The id is fixed at render and goes into both the key and the checks, so a reply can't be
  // cached under another business's key.
  const businessId = useBusinessId();
  return useQuery({
    queryKey: [...smsCreditKeys.business(businessId), name],
    queryFn: () => payload(businessId, send, fallback, read),
    enabled: enabled && businessId !== null,
    staleTime: 0,
  });
}

const settings = api.v0.settings["sms-notifications"];
const purchases = api.v0["sms-credit-purchases"];
/**
 * Shared by the recent and the pending purchases, whose replies have the same form.
 */
const readPurchases = record<{ items: SmsCreditPurchase[] }>({ items: rows() });

export const useSmsPurchaseOptions = (enabled: boolean) =>
  useCreditQuery(
    "options",
    enabled,
    () => settings["purchase-options"].get(),
    "دریافت بسته‌های پیامک انجام نشد",
    record<SmsPurchaseOptions>({ packages: listOrEmpty(record()) }),
  );

export const useSmsCreditTransactions = (enabled: boolean) =>
  useCreditQuery(
    "transactions",
    enabled,
    () => settings.transactions.get({ query: { limit: "100" } }),
    "دریافت گردش اعتبار انجام نشد",
    record<{ items: SmsLedgerEntry[] }>({ items: rows() }),
  );

export const useSmsCreditPurchases = (enabled: boolean) =>
  useCreditQuery(
    "purchases",
    enabled,
    () => purchases.get({ query: { limit: "20" } }),
    "دریافت خریدهای اعتبار انجام نشد",
    readPurchases,
  );

export const usePendingSmsCreditPurchases = (enabled: boolean) =>
  useCreditQuery(
    "pending",
    enabled,
    () => purchases.pending.get({ query: { limit: "100" } }),
    "دریافت پرداخت‌های در انتظار انجام نشد",
    readPurchases,
  );

export const useSmsSendHistory = (enabled: boolean) =>
  useCreditQuery(
    "sends",
    enabled,
    () => settings.history.get(),
    "دریافت تاریخچه ارسال انجام نشد",
    rows<SmsSendRecord>(),
  );

/**
 * Returns a function that refetches the enabled queries that depend on the SMS credit. The function never throws, and
 * does nothing after a switch to another business.
 */
export function useRefreshSmsCredit() {
  const client = useQueryClient();
  const businessId = useBusinessId();
  return useCallback(async () => {
    // The callback keeps the id it was created with, while getState reads the present one. They
    // differ if the switch happened during a payment, for instance.
    if (!businessId || useBusinessStore.getState().currentBusinessId !== businessId) return;
    const touched = [
      smsCreditKeys.business(businessId),
      smsSettingsKeys.all,
      attentionKeys.attention(),
      storeGuideKeys.setup(),
    ];
    // The four groups are refetched side by side, and allSettled lets one fail without rejecting
    // the whole or cutting the others short.
    await Promise.allSettled(touched.map((queryKey) => client.refetchQueries({ queryKey })));
  }, [client, businessId]);
}

export function useSmsCreditCheckout() {
  const businessId = useBusinessId();
  const refresh = useRefreshSmsCredit();
  return useMutation({
    // The caller must supply the idempotency key and reuse it when it retries, or the retry would
    // count as a new purchase.
    mutationFn: (order: { segments: number; idempotencyKey: string }) =>
      payload(
        businessId,
        () => purchases.checkout.post(order),
        "شروع پرداخت اعتبار پیامک انجام نشد",
        record<SmsCheckoutReply>({ purchase: record<SmsCreditPurchase>() }),
      ),
    onSuccess: refresh,
  });
}

/** Makes the server check the payment of a purchase again. Refetch the purchases to see the result. */
export function useReconcileSmsCreditPurchase() {
  const businessId = useBusinessId();
  return useMutation({
    mutationFn: async (purchaseId: SmsCreditPurchase["id"]) => {
      // The id fills a segment of the request path. The reply's content is not used, so `anything`
      // is enough to read it.
      const send = () => purchases({ purchaseId }).reconcile.post();
      await payload(businessId, send, "بررسی پرداخت انجام نشد", anything);
    },
  });
}
