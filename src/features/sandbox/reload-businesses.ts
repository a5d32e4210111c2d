import { replaceWithLanding } from "@/core/navigation/landing";
import { useBusinessStore } from "@/core/session/business-store";
import { currentBusiness } from "@/core/session/current-business";
import { switchToBusiness } from "@/core/session/switch-business";
import { getStoredAuthToken } from "@/core/session/token-storage";
import { enterableSandboxOf, liveBusinessIdOf } from "@/domain/sandbox/businesses";

/** Asks anew for the user's businesses, so that the current one knows its practice copy. */
export async function reloadBusinesses() {
  const token = await getStoredAuthToken();
  if (!token) return;
  await useBusinessStore.getState().loadBusinesses(token);
  const { currentBusinessId, currentRole, getBusinessById, setCurrentBusiness } = useBusinessStore.getState();
  const membership = currentBusinessId && getBusinessById(currentBusinessId);
  if (membership) setCurrentBusiness(membership.business, currentRole);
}

/** Takes the user out of a practice copy that is gone, or into the one that has replaced it. */
export async function followSandboxChange({
  wasInside,
  liveBusinessId,
}: {
  wasInside: boolean;
  liveBusinessId: string | null;
}) {
  // Whoever has gone to another shop meanwhile stays there.
  const isInside = wasInside && liveBusinessIdOf(currentBusiness()) === liveBusinessId;
  if (!isInside || !liveBusinessId) return reloadBusinesses();
  await reloadBusinesses();
  const live = useBusinessStore.getState().getBusinessById(liveBusinessId)?.business;
  const target = enterableSandboxOf(live)?.id ?? liveBusinessId;
  if (await switchToBusiness(target)) replaceWithLanding();
  // Nobody knows where the server stands: the user chooses anew.
  else if (useBusinessStore.getState().currentBusinessId === target)
    useBusinessStore.getState().clearCurrentBusiness();
}
