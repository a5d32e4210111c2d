import { useRouter } from "expo-router";
import { useAuth } from "@/core/session/auth-store";
import type { Challenge, SignInPayload } from "@/core/session/onboarding-service";
import { applyAuthenticatedOnboardingPayload, getOnboardingRoute } from "@/core/session/sign-in-outcome";
import { notices } from "./notices";

/** Returns a function that signs in with the server's reply, shows the notice and opens the next screen. */
export function useSessionStart() {
  const { login } = useAuth();
  const router = useRouter();
  return async (payload: SignInPayload, notice: string) => {
    const outcome = await applyAuthenticatedOnboardingPayload({ payload, login });
    notices.done(notice);
    router.replace(getOnboardingRoute(outcome));
  };
}

/** The server may send only a masked mobile number. */
export const shownNumberOf = ({ mobile, mobileMasked }: Challenge) => mobile || mobileMasked || "";

export const codeScreenFor = (challenge: Challenge) =>
  ({
    pathname: "/onboarding/otp",
    params: { challengeId: challenge.challengeId, mobile: shownNumberOf(challenge) },
  }) as const;
