import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";

/** For codes scanned into a number. Who scans by hand is on the way to the next goods. */
export function refuseCode() {
  haptic.warning();
  Toast.show({ type: "warning", text1: "این کالا به سند اضافه نشد؛ آن را در جستجو دوباره اسکن کنید." });
}
