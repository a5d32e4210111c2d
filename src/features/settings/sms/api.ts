import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { attentionKeys, storeGuideKeys } from "@/core/http/query-keys";
import { readReply } from "@/core/http/reply";
import { amount, anything, nullable, record, rows } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { useBusinessId, useBusinessStore } from "@/core/session/business-store";
import { showFailure } from "@/ui/toast";

export type SmsEventSetting = {
  key: string;
  title: string;
  description: string;
  enabled: boolean;
  /** "customer" for text messages to the shop's customers. */
  group: string;
};

export type SmsCreditStatus = {
  /** The number of SMS segments left. Carriers split a long message into several segments. */
  balance: number;
  lowBalance: boolean;
  /** Whether sending is blocked. If null or undefined, sending is blocked once the balance is used up. */
  blocked?: boolean | null;
};

export type SmsNotificationSettings = { events: SmsEventSetting[]; credit: SmsCreditStatus | null };

/** The changed events by their keys. The other events keep their setting. */
export type SmsSettingsUpdate = { events: Record<string, { enabled: boolean }> };

export const smsSettingsKeys = {
  all: ["settings", "sms-notifications"] as const,
  settings: (businessId: string | null) => ["settings", "sms-notifications", businessId] as const,
};

export const BUSINESS_CHANGED = "کسب‌وکار فعال تغییر کرده است. دوباره تلاش کنید.";
const SAVE_FAILED = "ذخیره تنظیمات پیامک انجام نشد";

const readSettings = record<SmsNotificationSettings>({
  events: rows(),
  credit: nullable(record<SmsCreditStatus>({ balance: amount })),
});

/**
 * Throws if the user has switched to another business. Called before a request is sent and again before its reply is
 * used, so that neither the request nor the reply is applied to the wrong business.
 */
export function requireCurrentBusiness(businessId: string | null): string {
  if (!businessId || useBusinessStore.getState().currentBusinessId !== businessId)
    throw new Error(BUSINESS_CHANGED);
  return businessId;
}

export function useSmsSettings({ enabled = true } = {}) {
  const businessId = useBusinessId();
  return useQuery({
    queryKey: smsSettingsKeys.settings(businessId),
    queryFn: async () => {
      requireCurrentBusiness(businessId);
      const result = await api.v0.settings["sms-notifications"].get();
      requireCurrentBusiness(businessId);
      return readReply(result, "دریافت تنظیمات پیامک انجام نشد", readSettings).payload;
    },
    enabled: enabled && businessId !== null,
    staleTime: 0,
  });
}

export function useUpdateSmsSettings() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (update: SmsSettingsUpdate) =>
      readReply(await api.v0.settings["sms-notifications"].put(update), SAVE_FAILED, anything),
    onSuccess: () =>
      refreshed(
        [smsSettingsKeys.all, attentionKeys.attention(), storeGuideKeys.setup()].map((queryKey) =>
          client.refetchQueries({ queryKey }),
        ),
      ),
    onError: showFailure,
  });
}

export const isSmsSendingBlocked = ({ blocked, balance }: SmsCreditStatus): boolean =>
  blocked ?? balance <= 0;
