import { useAccessStore } from "../access/access-store";
import { useSetupModeStore } from "../access/setup-mode-store";
import { type BusinessSummary, sessionBusiness, useBusinessStore } from "./business-store";
import { shopStartSession } from "./shop-start-session";
import { getStoredAuthToken } from "./token-storage";

/** Makes another business current, on the server first. False when it could not be done. */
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

/** Follows the server to the business that its session already works on. */
export async function adoptSessionBusiness(
  businessId: string,
  fallbackBusiness: BusinessSummary | null = null,
): Promise<boolean> {
  const store = useBusinessStore.getState;
  const token = await getStoredAuthToken();
  if (!token) return false;
  await store().loadBusinesses(token);
  // Whoever has signed out meanwhile must not leave their business to the next user.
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
 * A full phone cannot store the choice of a business, and begins with the former one again, while the server's session
 * has moved: what is saved would land there.
 */
export async function followSessionBusiness() {
  const current = () => useBusinessStore.getState().currentBusinessId;
  const kept = current();
  const token = await getStoredAuthToken();
  if (!kept || !token) return;
  const there = await sessionBusiness(token).catch(() => null);
  if (there && there.id !== kept && current() === kept) await adoptSessionBusiness(there.id, there);
}
