/*
 * Reads the shop's barcode settings through a cached query that stays fresh for five minutes.
 */
import { useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { recordOrEmpty } from "@/core/http/shape";
import type { BarcodeSettings } from "@/domain/catalog/barcode";

/**
 * `settings` begins with the same element as `all`, so invalidating `all` reaches it too.
 */
export const barcodeSettingsKeys = {
  all: ["barcode-settings"] as const,
  settings: ["barcode-settings", "settings"] as const,
};

export function useBarcodeSettings() {
  return useQuery({
    queryKey: barcodeSettingsKeys.settings,
    // Passing `signal` on lets the query abort the request.
    queryFn: async ({ signal }) => {
      const result = await api.v0.settings.barcode.get({ fetch: { signal } });
      return readReply(result, "خطا در دریافت تنظیمات بارکد", recordOrEmpty<BarcodeSettings>()).payload;
    },
    staleTime: 300_000,
  });
}
