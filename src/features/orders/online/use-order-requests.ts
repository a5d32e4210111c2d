/*
 * Wraps two mutations for one online order, reserving its goods and checking its gateway payment,
 * in functions that report the outcome themselves. Both catch the errors of their request, so a
 * caller that does not await them gets no unhandled rejection from a refusal; the user learns of
 * it from the haptic and the toast.
 */
import { asRecord, getUserFacingErrorMessage } from "@/core/errors";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { useReserveOnlineOrder, useVerifyOnlinePayment } from "./api";

/** The two tasks that need no sheet. Each shows its result in a toast. */
export function useOrderRequests(orderId: string) {
  const reserving = useReserveOnlineOrder();
  const verifying = useVerifyOnlinePayment();

  const reserve = async () => {
    try {
      const { message } = await reserving.mutateAsync(orderId);
      haptic.success();
      Toast.show({ type: "success", text1: "انجام شد", text2: message || "کالا رزرو شد" });
    } catch (error) {
      haptic.error();
      const title = "رزرو انجام نشد";
      Toast.show({ type: "error", text1: title, text2: getUserFacingErrorMessage(error, title) });
    }
  };

  const verifyPayment = async () => {
    try {
      const { payload, message } = await verifying.mutateAsync(orderId);
      // A reply without an error can still leave the payment undecided. If the gateway payment can
      // be verified again, this returns early, so that no success toast follows the warning.
      if (asRecord(asRecord(payload)?.gatewayPayment)?.canVerify === true) {
        haptic.warning();
        const text2 = message || "نتیجهٔ پرداخت هنوز مشخص نیست؛ کمی بعد دوباره بررسی کنید.";
        Toast.show({ type: "warning", text1: "هنوز مشخص نیست", text2 });
        return;
      }
      haptic.success();
      Toast.show({ type: "success", text1: "بررسی شد", text2: message || "وضعیت پرداخت به‌روز شد" });
    } catch (error) {
      haptic.error();
      const text2 = getUserFacingErrorMessage(error, "بررسی پرداخت درگاه انجام نشد");
      Toast.show({ type: "error", text1: "بررسی انجام نشد", text2 });
    }
  };

  return { reserve, verifyPayment };
}
