import { type QueryClient, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { getUserFacingErrorMessage } from "@/core/errors";
import { api } from "@/core/http/api";
import { attentionKeys, storeGuideKeys } from "@/core/http/query-keys";
import { readReply } from "@/core/http/reply";
import { anything } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { useBusinessId, useBusinessStore } from "@/core/session/business-store";
import { storeGuideQuery } from "@/core/store-guide";
import { Toast } from "@/ui/toast";
import {
  type CurrencySettings,
  currencySettingsStore,
  readCurrencySettings,
} from "./currency-settings-store";
import { forgetLedgerCurrency } from "./ledger-currency";
import { useScopeCurrency } from "./money-scope";

export const currencySettingsKeys = {
  all: ["currency-settings"] as const,
  settings: (businessId: string | null) => ["currency-settings", businessId, "settings"] as const,
  persisted: (businessId: string | null) => ["currency-settings", businessId, "persisted"] as const,
};

const FRESH_MS = 5 * 60_000;
const FETCH_FAILED = "دریافت واحد پول فروشگاه انجام نشد";
const SAVE_FAILED = "ذخیره واحد پول فروشگاه انجام نشد";

function readSettings(payload: unknown): CurrencySettings {
  const settings = readCurrencySettings(payload);
  if (!settings) throw new TypeError("no currency settings");
  return settings;
}

/** Fetches the business currency from the server, and stores it on the phone. */
export function useCurrencySettings({ enabled = true, staleTime = FRESH_MS } = {}) {
  const businessId = useBusinessId();
  return useQuery({
    queryKey: currencySettingsKeys.settings(businessId),
    queryFn: async ({ client }) => {
      const result = await api.v0.settings.currency.get();
      const settings = readReply(result, FETCH_FAILED, readSettings).payload;
      if (businessId) await keepSettings(client, businessId, settings);
      return settings;
    },
    enabled,
    staleTime,
  });
}

export function usePersistedCurrencySettings() {
  const businessId = useBusinessId();
  return useQuery({
    queryKey: currencySettingsKeys.persisted(businessId),
    queryFn: () => currencySettingsStore.read(businessId as string),
    enabled: businessId !== null,
    staleTime: Number.POSITIVE_INFINITY,
    // Reads local storage, so it must run offline too.
    networkMode: "always",
  });
}

async function keepSettings(client: QueryClient, businessId: string, settings: CurrencySettings) {
  const before = await currencySettingsStore.read(businessId);
  if (before && before.businessCurrencyCode !== settings.businessCurrencyCode) {
    // The currency of the accounting may have changed as well. Remove the stored one, so that the app fetches it again.
    forgetLedgerCurrency(businessId);
    void client.invalidateQueries({ refetchType: "none" });
  }
  void currencySettingsStore.write(businessId, settings);
  client.setQueryData(currencySettingsKeys.persisted(businessId), settings);
}

export type KnownCurrencySettings = {
  settings: CurrencySettings | null;
  /**
   * Whether the currency is known. Until then, money fields without `fixedCurrency` are disabled, because amounts typed
   * in an assumed currency could be off by a factor of ten.
   */
  ready: boolean;
};

/**
 * The settings from the server, else the phone's copy. `settings` is null if there is neither, and while the currency
 * of a surrounding `MoneyScope` is loading.
 */
export function useKnownCurrencySettings(): KnownCurrencySettings {
  const { data: answer } = useCurrencySettings();
  const { data: kept } = usePersistedCurrencySettings();
  const isAwaited = useScopeCurrency() === null;
  const settings = isAwaited ? null : (answer ?? kept ?? null);
  return { settings, ready: settings !== null };
}

export function useMoneyReady(): boolean {
  return useKnownCurrencySettings().ready;
}

/** `ready`: the business currency is known. `failed`: it could not be loaded. Neither is true while it is loading. */
export function useMoneyReadiness() {
  const { ready } = useKnownCurrencySettings();
  const { isError, isPaused, refetch } = useCurrencySettings();
  return { ready, failed: !ready && (isError || isPaused), retry: () => void refetch() };
}

export function useUpdateCurrencySettings() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (body: { businessCurrencyId: number }) => {
      // Read the id before the request, because the user may switch to another business before the reply arrives.
      const businessId = useBusinessStore.getState().currentBusinessId;
      const { payload } = readReply(await api.v0.settings.currency.put(body), SAVE_FAILED, anything);
      const settings = readCurrencySettings(payload);
      if (settings && businessId) {
        await keepSettings(client, businessId, settings);
        client.setQueryData(currencySettingsKeys.settings(businessId), settings);
      }
      return payload;
    },
    onSuccess: () =>
      refreshed(
        [currencySettingsKeys.all, attentionKeys.attention(), storeGuideKeys.setup()].map((queryKey) =>
          client.refetchQueries({ queryKey }),
        ),
      ),
    onError: (error) =>
      Toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(error, SAVE_FAILED) }),
  });
}

/** Returns the number of active prices (null if unknown), for the warning before the business currency is changed. */
export function usePricedVariantCount({ enabled = true } = {}) {
  const { data, isLoading, isError } = useQuery({
    ...storeGuideQuery("دریافت وضعیت فروشگاه انجام نشد"),
    enabled,
  });
  return { count: data?.counts?.activePrices ?? null, isLoading, isError };
}
