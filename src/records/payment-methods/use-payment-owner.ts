import { useMemo } from "react";
import { currentAdminId } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { useGuideOwner } from "@/core/store-guide";

/** The business and user whose settings are on screen. Once either has changed, replies for them must not be used. */
export function usePaymentOwner() {
  const { businessId, adminId } = useGuideOwner();
  return useMemo(() => {
    const isCurrent = () =>
      businessId !== null &&
      adminId !== null &&
      useBusinessStore.getState().currentBusinessId === businessId &&
      currentAdminId() === adminId;
    const assertCurrent = () => {
      if (!isCurrent()) throw new Error("کسب‌وکار تغییر کرده است؛ تنظیمات را دوباره باز کنید");
    };
    return { businessId, adminId, isCurrent, assertCurrent };
  }, [businessId, adminId]);
}
