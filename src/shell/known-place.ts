import { isAuthenticatedNow } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { knownLanding } from "@/features/shop-start/landing-decision";

/** Where the user belongs at a start, if the phone can tell without asking the server. */
export function knownPlace(): string | null {
  if (!isAuthenticatedNow()) return "/onboarding";
  const { isLoaded, currentBusinessId } = useBusinessStore.getState();
  return isLoaded && currentBusinessId && knownLanding() ? "/dashboard" : null;
}
