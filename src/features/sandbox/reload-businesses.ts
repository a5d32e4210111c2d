import { replaceWithLanding } from "@/core/navigation/landing";
import { useBusinessStore } from "@/core/session/business-store";
import { currentBusiness } from "@/core/session/current-business";
import { switchToBusiness } from "@/core/session/switch-business";
import { getStoredAuthToken } from "@/core/session/token-storage";
import { enterableSandboxOf, liveBusinessIdOf } from "@/domain/sandbox/businesses";

/** Reloads the user's businesses, and with them the current business's data about its practice copy. */
export async function reloadBusinesses() {
  const token = await getStoredAuthToken();
  if (!token) return;
  await useBusinessStore.getState().loadBusinesses(token);
  const { currentBusinessId, currentRole, getBusinessById, setCurrentBusiness } = useBusinessStore.getState();
  const membership = currentBusinessId && getBusinessById(currentBusinessId);
  if (membership) setCurrentBusiness(membership.business, currentRole);
}

/**
 * Reloads the businesses after a change to the practice copy. Moves a user who was inside the copy to the shop's
 * current practice copy, or to the live shop if there is none.
 */
export async function followSandboxChange({
  wasInside,
  liveBusinessId,
}: {
  wasInside: boolean;
  liveBusinessId: string | null;
}) {
  // A user who has switched to another shop in the meantime stays there.
  const isInside = wasInside && liveBusinessIdOf(currentBusiness()) === liveBusinessId;
  if (!isInside || !liveBusinessId) return reloadBusinesses();
  await reloadBusinesses();
  const live = useBusinessStore.getState().getBusinessById(liveBusinessId)?.business;
  const target = enterableSandboxOf(live)?.id ?? liveBusinessId;
  if (await switchToBusiness(target)) replaceWithLanding();
  // The switch failed, but `target` was already the current business, so the app still shows it. The server's session
  // may be in another business and would save everything there, so the user must choose a business again.
  else if (useBusinessStore.getState().currentBusinessId === target)
    useBusinessStore.getState().clearCurrentBusiness();
}
