import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";

/** Warns that a code scanned into a number field added no product, which users of a hand scanner might not notice. */
export function refuseCode() {
  haptic.warning();
  Toast.show({ type: "warning", text1: "این کالا به سند اضافه نشد؛ آن را در جستجو دوباره اسکن کنید." });
}
