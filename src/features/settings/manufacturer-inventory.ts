/*
 * Reads one setting of the current business through a cached query, which waits until a business
 * is selected.
 */
import { useQuery } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { readPayload } from "@/core/http/read-payload";
import { useBusinessStore } from "@/core/session/business-store";

/**
 * The business ID is part of the key, so switching shops can't show the previous shop's cached
 * answer.
 */
export const manufacturerInventorySettingsKey = (businessId: string | null) =>
  ["manufacturer-inventory-settings", businessId] as const;

/** Whether the business may sell what it makes without counting it. */
export function useManufacturerInventorySettings({ enabled = true, staleTime = 300_000 } = {}) {
  const businessId = useBusinessStore((state) => state.currentBusinessId);
  return useQuery({
    queryKey: manufacturerInventorySettingsKey(businessId),
    queryFn: async ({ signal }) => {
      const result = await api.v0.settings["manufacturer-inventory"].get({ fetch: { signal } });
      const payload = readPayload(result, "دریافت تنظیمات موجودی تولیدکننده انجام نشد");
      // Anything but a literal `true`, including a missing field, counts as off. By default the
      // answer stays fresh for 300,000 ms, or five minutes.
      return { enabled: asRecord(payload)?.enabled === true };
    },
    enabled: enabled && businessId !== null,
    staleTime,
  });
}
