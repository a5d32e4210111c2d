import { useBusinessStore } from "./business-store";

/**
 * For work of several steps. The server acts on whichever business is current, so what began in one must stop when the
 * user has moved on to another.
 */
export function holdBusiness() {
  const current = () => useBusinessStore.getState().currentBusinessId;
  const businessId = current();
  const isSame = () => current() === businessId;
  const assertSame = () => {
    // Only the settings are still there to show it: other screens go with their business.
    if (!isSame()) throw new Error("کسب‌وکار تغییر کرده است؛ تنظیمات را دوباره باز کنید");
  };
  return { businessId, isSame, assertSame };
}
