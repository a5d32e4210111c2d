import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { attentionKeys, storeGuideKeys } from "@/core/http/query-keys";
import { readReply } from "@/core/http/reply";
import { anything, record } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { holdBusiness } from "@/core/session/hold-business";
import {
  fetchPaymentAvailability,
  fetchPaymentMethods,
  paymentMethodKeys,
  usePaymentMethods,
} from "@/records/payment-methods/api";
import {
  BANK_TRANSFER,
  type BankTransferChannels,
  type BankTransferDraft,
  buildAvailabilityUpdate,
  isTransferAccepted,
  readBankTransferChannels,
  toBankTransferConfigPayload,
  toBankTransferDraft,
} from "./bank-transfer";

export const bankTransferConfigKey = (methodId?: number) =>
  [...paymentMethodKeys.all, "config", methodId ?? 0] as const;

export function useBankTransferMethod() {
  const { data = [], isLoading, error, refetch } = usePaymentMethods();
  const method = data.find(({ type }) => type === BANK_TRANSFER) ?? null;
  const details = asRecord(method?.panelDetails);
  const panelDetails = details?.type === BANK_TRANSFER ? details : null;
  return { method, panelDetails, isLoading, error, refetch };
}

async function fetchConfig(methodId: number): Promise<BankTransferDraft> {
  const result = await api.v0["payment-methods"]({ methodId }).config.get();
  return readReply(result, "دریافت تنظیمات کارت‌به‌کارت انجام نشد", (payload) =>
    toBankTransferDraft(record<{ config?: unknown }>()(payload).config),
  ).payload;
}

export function useBankTransferConfig(methodId?: number) {
  return useQuery({
    queryKey: bankTransferConfigKey(methodId),
    queryFn: () => fetchConfig(methodId as number),
    enabled: typeof methodId === "number",
  });
}

type BankTransferSave = {
  methodId: number;
  /** True if the user has switched bank transfers on, false if off, null if the user has not used the switch. */
  choice: boolean | null;
  /** `details` and `channels` contain only what the user has changed. */
  details: Partial<BankTransferDraft>;
  channels: Partial<BankTransferChannels>;
};

/**
 * Saves the bank details and then, if the user has changed them, the sales channels that offer bank transfers. Each
 * request replaces all stored values, so the values that the user left unchanged are fetched again first: otherwise an
 * old card number would overwrite the one that a colleague has just saved. The mutation settles once the app has
 * refetched the settings, or when that takes too long.
 */
export function useSaveBankTransfer() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async ({ methodId, choice, details, channels }: BankTransferSave) => {
      const business = holdBusiness();
      const [saved, methods] = await Promise.all([fetchConfig(methodId), fetchPaymentMethods()]);
      const current = { ...saved, ...details };
      const isActive = methods.some(({ id, active }) => id === methodId && active);
      const active = isTransferAccepted({ current, saved, isActive, choice });
      const config = toBankTransferConfigPayload(current);
      business.assertSame();
      const card = await api.v0["payment-methods"]({ methodId }).patch({ active, config });
      readReply(card, "ذخیره اطلاعات کارت‌به‌کارت انجام نشد", anything);
      if (Object.keys(channels).length === 0) return true;
      business.assertSame();
      const present = await fetchPaymentAvailability();
      business.assertSame();
      const shown = { ...readBankTransferChannels(present), ...channels };
      const result = await api.v0.settings["payment-methods"].put(buildAvailabilityUpdate(present, shown));
      readReply(result, "ذخیره کانال‌های نمایش کارت‌به‌کارت انجام نشد", anything);
      return true;
    },
    onSettled: () =>
      refreshed(
        [paymentMethodKeys.all, attentionKeys.attention(), storeGuideKeys.setup()].map((queryKey) =>
          client.invalidateQueries({ queryKey }),
        ),
      ),
  });
}

export function useRefreshBankTransferSources() {
  const client = useQueryClient();
  return () => void client.invalidateQueries({ queryKey: paymentMethodKeys.all });
}
