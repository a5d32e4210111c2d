import { isAuthenticatedNow } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { knownLanding } from "@/features/shop-start/landing-decision";

/** Returns the path at which the app should start, or null if only the server can tell. */
export function knownPlace(): string | null {
  if (!isAuthenticatedNow()) return "/onboarding";
  const { isLoaded, currentBusinessId } = useBusinessStore.getState();
  return isLoaded && currentBusinessId && knownLanding() ? "/dashboard" : null;
}
