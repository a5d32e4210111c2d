import { type BusinessSummary, useBusinessStore } from "./business-store";

/** Prefers the record in the membership list, which is fresher than the one kept when the business was chosen. */
function select({
  businesses,
  currentBusiness,
  currentBusinessId,
}: ReturnType<typeof useBusinessStore.getState>): BusinessSummary | null {
  const membership = businesses.find((entry) => entry.businessId === currentBusinessId);
  return membership?.business ?? currentBusiness;
}

export function useCurrentBusiness(): BusinessSummary | null {
  return useBusinessStore(select);
}

/** For code outside screens: the business at the moment of the call. */
export function currentBusiness(): BusinessSummary | null {
  return select(useBusinessStore.getState());
}
