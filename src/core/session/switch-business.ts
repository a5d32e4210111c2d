import { useAccessStore } from "../access/access-store";
import { useSetupModeStore } from "../access/setup-mode-store";
import { type BusinessSummary, sessionBusiness, useBusinessStore } from "./business-store";
import { shopStartSession } from "./shop-start-session";
import { getStoredAuthToken } from "./token-storage";

/** Switches to another business, on the server first. Returns false if that failed. */
export async function switchToBusiness(businessId: string): Promise<boolean> {
  const store = useBusinessStore.getState;
  const token = await getStoredAuthToken();
  if (!token) return false;
  if (!store().getBusinessById(businessId)) await store().loadBusinesses(token);
  if (!(await store().selectBusiness(businessId, token))) return false;
  await store().loadBusinesses(token);
  const membership = store().getBusinessById(businessId);
  if (membership) store().setCurrentBusiness(membership.business, store().currentRole);
  return true;
}

/** Switches the app to the business that is already selected in the server's session. */
export async function adoptSessionBusiness(
  businessId: string,
  fallbackBusiness: BusinessSummary | null = null,
): Promise<boolean> {
  const store = useBusinessStore.getState;
  const token = await getStoredAuthToken();
  if (!token) return false;
  await store().loadBusinesses(token);
  // If the user has signed out in the meantime, the next user must not get this business.
  if ((await getStoredAuthToken()) !== token) return false;
  const membership = store().getBusinessById(businessId);
  const business = membership?.business ?? fallbackBusiness;
  if (!business) return false;
  store().setCurrentBusiness(business, membership?.role ?? store().currentRole);
  shopStartSession.markSure();
  await Promise.all([
    useAccessStore.getState().refresh(businessId),
    useSetupModeStore.getState().refresh(businessId),
  ]);
  return true;
}

/**
 * Switches to the business of the server's session if the stored one differs. A phone with full storage cannot store a
 * new choice and starts with the previous business, but the server would save everything in the newly chosen business.
 */
export async function followSessionBusiness() {
  const current = () => useBusinessStore.getState().currentBusinessId;
  const kept = current();
  const token = await getStoredAuthToken();
  if (!kept || !token) return;
  const there = await sessionBusiness(token).catch(() => null);
  if (there && there.id !== kept && current() === kept) await adoptSessionBusiness(there.id, there);
}
