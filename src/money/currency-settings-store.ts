import AsyncStorage from "@react-native-async-storage/async-storage";
import { asRecord } from "@/core/errors";

/** The business currency, as the server sends it and as the phone stores it. */
export type CurrencySettings = {
  businessCurrencyCode: string;
  businessCurrencySymbol?: string | null;
  businessCurrencyId?: number;
  businessCurrencyPrecision?: number;
};

const VERSION = 1;
const MAX_PRECISION = 4;

export const currencySettingsStorageKey = (businessId: string) => `currency-settings:${businessId}`;

export function readCurrencySettings(value: unknown): CurrencySettings | null {
  const {
    businessCurrencyCode: code,
    businessCurrencySymbol: symbol,
    businessCurrencyId: id,
    businessCurrencyPrecision: precision,
  } = asRecord(value) ?? {};
  if (typeof code !== "string" || !code.trim()) return null;
  const settings: CurrencySettings = { businessCurrencyCode: code };
  if (symbol === null || typeof symbol === "string") settings.businessCurrencySymbol = symbol;
  if (isWhole(id) && id > 0) settings.businessCurrencyId = id;
  if (isWhole(precision) && precision >= 0 && precision <= MAX_PRECISION)
    settings.businessCurrencyPrecision = precision;
  return settings;
}

const isWhole = (value: unknown): value is number => Number.isInteger(value);

/**
 * Stores the last known currency of each business, so that amounts can be displayed and typed before the server
 * responds and while it is unreachable. Storage errors are never thrown: `read` then returns null, as if nothing was
 * stored.
 */
export function createCurrencySettingsStore(storage: Pick<typeof AsyncStorage, "getItem" | "setItem">) {
  return {
    async read(businessId: string): Promise<CurrencySettings | null> {
      try {
        const text = await storage.getItem(currencySettingsStorageKey(businessId));
        const kept = asRecord(JSON.parse(text || "null"));
        const isOurs = kept?.version === VERSION && kept.businessId === businessId;
        return isOurs ? readCurrencySettings(kept.settings) : null;
      } catch {
        return null;
      }
    },

    async write(businessId: string, value: CurrencySettings): Promise<void> {
      const settings = readCurrencySettings(value);
      if (!settings) return;
      const text = JSON.stringify({ version: VERSION, businessId, settings });
      await storage.setItem(currencySettingsStorageKey(businessId), text).catch(() => {});
    },
  };
}

export const currencySettingsStore = createCurrencySettingsStore(AsyncStorage);
