import { useBusinessStore } from "./business-store";

/**
 * For operations with several requests. The server applies each request to the business that is current at that moment,
 * so the operation must stop if the user has switched to another business.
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
