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
    if (!isSame()) throw new Error("کسب‌وکار تغییر کرده است؛ این کار انجام نشد");
  };
  return { businessId, isSame, assertSame };
}
