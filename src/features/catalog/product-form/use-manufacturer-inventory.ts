import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { useManufacturerInventorySettings } from "@/records/products/manufacturer-inventory";
import type { ManufacturerInventoryState } from "./manufacturer-inventory-notice";

/** Returns the setting that allows selling with unlimited stock, and functions to open its editor and to refetch it. */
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
