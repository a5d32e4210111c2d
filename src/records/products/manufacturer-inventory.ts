import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { getUserFacingErrorMessage } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { record } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { useBusinessId } from "@/core/session/business-store";
import { Toast } from "@/ui/toast";

export type ManufacturerInventorySettings = { enabled: boolean };

const SAVE_FAILED = "ذخیره تنظیمات موجودی تولیدکننده انجام نشد";

export const manufacturerInventorySettingsKey = (businessId: string | null) =>
  ["manufacturer-inventory-settings", businessId] as const;

/** Throws if the reply has no payload, because a missing payload must not be read as "off". */
const readSettings = record<ManufacturerInventorySettings>({ enabled: (enabled) => enabled === true });

/** Whether products that the business makes itself may be sold with unlimited stock. */
export function useManufacturerInventorySettings({ enabled = true, staleTime = 300_000 } = {}) {
  const businessId = useBusinessId();
  return useQuery({
    queryKey: manufacturerInventorySettingsKey(businessId),
    queryFn: async ({ signal }): Promise<ManufacturerInventorySettings> => {
      const result = await api.v0.settings["manufacturer-inventory"].get({ fetch: { signal } });
      return readReply(result, "دریافت تنظیمات موجودی تولیدکننده انجام نشد", readSettings).payload;
    },
    enabled: enabled && businessId !== null,
    staleTime,
  });
}

/** The mutation also waits for a refetch of the setting, because product forms use it too. */
export function useUpdateManufacturerInventorySettings() {
  const client = useQueryClient();
  const businessId = useBusinessId();
  return useMutation({
    mutationFn: async (settings: ManufacturerInventorySettings) =>
      readReply(await api.v0.settings["manufacturer-inventory"].put(settings), SAVE_FAILED, readSettings)
        .payload,
    onSuccess: () =>
      refreshed([client.refetchQueries({ queryKey: manufacturerInventorySettingsKey(businessId) })]),
    onError: (error) => {
      const text2 = getUserFacingErrorMessage(error, SAVE_FAILED);
      Toast.show({ type: "error", text1: "خطا", text2 });
    },
  });
}
