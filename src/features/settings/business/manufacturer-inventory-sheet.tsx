/*
 * Shows one switch for the manufacturer inventory setting and saves it as soon as it is pressed,
 * without a save button. The switch takes its position from the query and keeps no copy of its
 * own. Users without the permission can see the state but not change it.
 */
import Warehouse from "lucide-react-native/icons/warehouse";
import { useCan } from "@/core/access/permission-checks";
import {
  useManufacturerInventorySettings,
  useUpdateManufacturerInventorySettings,
} from "@/records/products/manufacturer-inventory";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { LockedNote } from "@/ui/locked-note";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Toast } from "@/ui/toast";
import { SettingsCard, SwitchRow } from "../kit/card";
import { LoadFailure, SheetLoading } from "../kit/sheet-states";

type ManufacturerInventorySettingsSheetProps = { isOpen: boolean; onClose: () => void };

/** Lets the user set whether products that the business makes itself may be sold with unlimited stock. */
export function ManufacturerInventorySettingsSheet({
  isOpen,
  onClose,
}: ManufacturerInventorySettingsSheetProps) {
  const mayChange = useCan("settings.inventory");
  // Nothing is fetched while the sheet is closed. With a stale time of zero, opening it fetches
  // again even if a cached value can already be shown.
  const query = useManufacturerInventorySettings({ enabled: isOpen, staleTime: 0 });
  const { mutateAsync, isPending } = useUpdateManufacturerInventorySettings();

  const change = async (enabled: boolean) => {
    // Ignores a second press while the first change is still being saved.
    if (isPending) return;
    haptic.selection();
    try {
      // A failure rejects here. It is caught because the caller does not wait for the promise, and
      // the return keeps the success message from appearing.
      await mutateAsync({ enabled });
    } catch {
      haptic.error();
      return;
    }
    haptic.success();
    Toast.show({
      type: "success",
      text1: enabled ? "موجودی تولیدکننده فعال شد" : "موجودی تولیدکننده غیرفعال شد",
    });
  };

  // Data is checked before the error, so a failed refetch leaves the known setting on screen. The
  // failure view appears only if nothing was ever loaded.
  return (
    <AppSheet isOpen={isOpen} onClose={onClose} title="موجودی تولیدکننده">
      {query.data ? (
        <>
          <SettingsCard>
            <SwitchRow
              icon={<Icon as={Warehouse} color="link" />}
              label="فعال‌سازی موجودی تولیدکننده"
              note="برای محصولات تولیدی، فروش بدون محدودیت موجودی را روی محصول یا هر تنوع فعال کنید."
              isOn={query.data.enabled}
              disabled={!mayChange || isPending}
              busy={isPending}
              onChange={(enabled) => void change(enabled)}
            />
          </SettingsCard>
          {mayChange ? null : <LockedNote text="دسترسی تنظیمات انبار ندارید؛ وضعیت فقط نمایش داده می‌شود." />}
        </>
      ) : query.isError ? (
        <LoadFailure
          message="دریافت تنظیمات موجودی تولیدکننده انجام نشد."
          retryAccessibilityLabel="تلاش دوباره برای دریافت تنظیمات موجودی تولیدکننده"
          isRetrying={query.isFetching}
          onRetry={() => void query.refetch()}
        />
      ) : query.isLoading ? (
        <SheetLoading label="در حال دریافت تنظیمات موجودی تولیدکننده" />
      ) : null}
    </AppSheet>
  );
}
