import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import { asRecord } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import { parseApiError } from "@/core/http/dashboard-payload";
import { attentionKeys, storeGuideKeys } from "@/core/http/query-keys";
import { useBusinessStore } from "@/core/session/business-store";
import { requireCurrentBusiness, smsSettingsKeys } from "./api";
import type {
  SmsCheckoutReply,
  SmsCreditPurchase,
  SmsLedgerEntry,
  SmsPurchaseOptions,
  SmsSendRecord,
} from "./credit-records";

export const smsCreditKeys = {
  business: (businessId: string | null) => ["sms-credit", businessId] as const,
};

const useBusinessId = () => useBusinessStore((state) => state.currentBusinessId);

/** A reply without a payload says nothing about the money, and so counts as a failure. */
async function payload(
  businessId: string | null,
  send: () => Promise<ApiResult<unknown>>,
  fallback: string,
): Promise<unknown> {
  requireCurrentBusiness(businessId);
  const { data, error } = await send();
  requireCurrentBusiness(businessId);
  if (error) throw new Error(parseApiError(error, fallback));
  const reply = asRecord(data);
  if (reply?.success === true && reply.payload != null) return reply.payload;
  throw new Error(typeof reply?.message === "string" && reply.message ? reply.message : fallback);
}

function useCreditQuery<T>(
  name: string,
  enabled: boolean,
  send: () => Promise<ApiResult<unknown>>,
  fallback: string,
) {
  const businessId = useBusinessId();
  return useQuery({
    queryKey: [...smsCreditKeys.business(businessId), name],
    queryFn: async () => (await payload(businessId, send, fallback)) as T,
    enabled: enabled && businessId !== null,
    staleTime: 0,
  });
}

const settings = api.v0.settings["sms-notifications"];
const purchases = api.v0["sms-credit-purchases"];

export const useSmsPurchaseOptions = (enabled: boolean) =>
  useCreditQuery<SmsPurchaseOptions>(
    "options",
    enabled,
    () => settings["purchase-options"].get(),
    "دریافت بسته‌های پیامک انجام نشد",
  );

export const useSmsCreditTransactions = (enabled: boolean) =>
  useCreditQuery<{ items: SmsLedgerEntry[] }>(
    "transactions",
    enabled,
    () => settings.transactions.get({ query: { limit: "100" } }),
    "دریافت گردش اعتبار انجام نشد",
  );

export const useSmsCreditPurchases = (enabled: boolean) =>
  useCreditQuery<{ items: SmsCreditPurchase[] }>(
    "purchases",
    enabled,
    () => purchases.get({ query: { limit: "20" } }),
    "دریافت خریدهای اعتبار انجام نشد",
  );

export const usePendingSmsCreditPurchases = (enabled: boolean) =>
  useCreditQuery<{ items: SmsCreditPurchase[] }>(
    "pending",
    enabled,
    () => purchases.pending.get({ query: { limit: "100" } }),
    "دریافت پرداخت‌های در انتظار انجام نشد",
  );

export const useSmsSendHistory = (enabled: boolean) =>
  useCreditQuery<SmsSendRecord[]>(
    "sends",
    enabled,
    () => settings.history.get(),
    "دریافت تاریخچه ارسال انجام نشد",
  );

/** Brings everything up to date that the credit touches. Never fails; does nothing for another business. */
export function useRefreshSmsCredit() {
  const client = useQueryClient();
  const businessId = useBusinessId();
  return useCallback(async () => {
    if (!businessId || useBusinessStore.getState().currentBusinessId !== businessId) return;
    const touched = [
      smsCreditKeys.business(businessId),
      smsSettingsKeys.all,
      attentionKeys.attention(),
      storeGuideKeys.setup(),
    ];
    await Promise.allSettled(touched.map((queryKey) => client.refetchQueries({ queryKey })));
  }, [client, businessId]);
}

export function useSmsCreditCheckout() {
  const businessId = useBusinessId();
  const refresh = useRefreshSmsCredit();
  return useMutation({
    mutationFn: async (order: { segments: number; idempotencyKey: string }) =>
      (await payload(
        businessId,
        () => purchases.checkout.post(order),
        "شروع پرداخت اعتبار پیامک انجام نشد",
      )) as SmsCheckoutReply,
    onSuccess: refresh,
  });
}

/** Has the server ask the bank again; what came of it shows in the lists. */
export function useReconcileSmsCreditPurchase() {
  const businessId = useBusinessId();
  return useMutation({
    mutationFn: async (purchaseId: SmsCreditPurchase["id"]) => {
      await payload(businessId, () => purchases({ purchaseId }).reconcile.post(), "بررسی پرداخت انجام نشد");
    },
  });
}
