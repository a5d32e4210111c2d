import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { attentionKeys, storeGuideKeys } from "@/core/http/query-keys";
import { readReply } from "@/core/http/reply";
import { anything, record } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { holdBusiness } from "@/core/session/hold-business";
import type { PaymentMethodAvailabilitySettings } from "@/domain/payments/payment-methods";
import { paymentMethodKeys, usePaymentMethods } from "@/records/payment-methods/api";
import { BANK_TRANSFER, toBankTransferDraft } from "./bank-transfer";

export const bankTransferConfigKey = (methodId?: number) =>
  [...paymentMethodKeys.all, "config", methodId ?? 0] as const;

export function useBankTransferMethod() {
  const { data = [], isLoading, error, refetch } = usePaymentMethods();
  const method = data.find(({ type }) => type === BANK_TRANSFER) ?? null;
  const details = asRecord(method?.panelDetails);
  const panelDetails = details?.type === BANK_TRANSFER ? details : null;
  return { method, panelDetails, isLoading, error, refetch };
}

export function useBankTransferConfig(methodId?: number) {
  return useQuery({
    queryKey: bankTransferConfigKey(methodId),
    queryFn: async () => {
      const result = await api.v0["payment-methods"]({ methodId: methodId as number }).config.get();
      return readReply(result, "دریافت تنظیمات کارت‌به‌کارت انجام نشد", (payload) =>
        toBankTransferDraft(record<{ config?: unknown }>()(payload).config),
      ).payload;
    },
    enabled: typeof methodId === "number",
  });
}

type BankTransferSave = {
  methodId: number;
  active: boolean;
  config: Record<string, unknown>;
  /** Null while its channels did not change. */
  availability: PaymentMethodAvailabilitySettings | null;
};

/** Saves the card first, then where it shows. Settles when the app shows what the server holds. */
export function useSaveBankTransfer() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async ({ methodId, active, config, availability }: BankTransferSave) => {
      const business = holdBusiness();
      const card = await api.v0["payment-methods"]({ methodId }).patch({ active, config });
      readReply(card, "ذخیره اطلاعات کارت‌به‌کارت انجام نشد", anything);
      if (!availability) return true;
      business.assertSame();
      const channels = await api.v0.settings["payment-methods"].put(availability);
      readReply(channels, "ذخیره کانال‌های نمایش کارت‌به‌کارت انجام نشد", anything);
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
