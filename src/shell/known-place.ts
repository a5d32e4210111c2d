import { isAuthenticatedNow } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { knownLanding } from "@/features/shop-start/landing-decision";

/**
 * Returns the path at which the app should start. Null if the landing screen has to find out: the businesses have not
 * been loaded, none is selected, or the selected shop may still be in setup.
 */
export function knownPlace(): string | null {
  if (!isAuthenticatedNow()) return "/onboarding";
  const { isLoaded, currentBusinessId } = useBusinessStore.getState();
  return isLoaded && currentBusinessId && knownLanding() ? "/dashboard" : null;
}
