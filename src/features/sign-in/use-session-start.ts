import { useRouter } from "expo-router";
import { useAuth } from "@/core/session/auth-store";
import type { Challenge, SignInPayload } from "@/core/session/onboarding-service";
import { applyAuthenticatedOnboardingPayload, getOnboardingRoute } from "@/core/session/sign-in-outcome";
import { notices } from "./notices";

/** Signs in with what the server has confirmed, and leaves for the place where the user goes on. */
export function useSessionStart() {
  const { login } = useAuth();
  const router = useRouter();
  return async (payload: SignInPayload, notice: string) => {
    const outcome = await applyAuthenticatedOnboardingPayload({ payload, login });
    notices.done(notice);
    router.replace(getOnboardingRoute(outcome));
  };
}

/** The server may keep part of the number to itself. */
export const shownNumberOf = ({ mobile, mobileMasked }: Challenge) => mobile || mobileMasked || "";

export const codeScreenFor = (challenge: Challenge) =>
  ({
    pathname: "/onboarding/otp",
    params: { challengeId: challenge.challengeId, mobile: shownNumberOf(challenge) },
  }) as const;
