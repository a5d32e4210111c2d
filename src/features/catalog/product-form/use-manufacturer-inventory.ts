import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { useManufacturerInventorySettings } from "@/records/products/manufacturer-inventory";
import type { ManufacturerInventoryState } from "./manufacturer-inventory-notice";

/** Whether the business may sell products with unlimited stock, and how to open the setting that allows it. */
export function useManufacturerInventory() {
  const { data, isError, refetch } = useManufacturerInventorySettings();
  const setSettingsEditor = useUiOverlayStore((store) => store.setSettingsEditor);
  const known: ManufacturerInventoryState = data?.enabled ? "enabled" : "disabled";
  return {
    allowInfiniteInventory: data?.enabled === true,
    manufacturerInventoryState: data ? known : isError ? ("error" as const) : ("loading" as const),
    onOpenManufacturerInventorySettings: () => setSettingsEditor("manufacturer_inventory"),
    onRetryManufacturerInventory: () => void refetch(),
  };
}
