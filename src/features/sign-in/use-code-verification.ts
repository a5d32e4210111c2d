import { useLocalSearchParams } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";
import { Keyboard } from "react-native";
import { track } from "@/core/reports/analytics";
import { humanizeOnboardingError } from "@/core/session/onboarding-errors";
import { type Challenge, onboardingService } from "@/core/session/onboarding-service";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { useSafeBack } from "@/ui/use-safe-back";
import { CODE_LENGTH, listenForLoginCodeSms } from "./login-code-sms";
import { notices } from "./notices";
import { shownNumberOf, useSessionStart } from "./use-session-start";

/** Lets the user verify the code that was sent to their mobile number, or request a new one. */
export function useCodeVerification() {
  const params = useLocalSearchParams<{ challengeId?: string; mobile?: string }>();
  const startSession = useSessionStart();
  const goBack = useSafeBack("/onboarding");
  const [challengeId, setChallengeId] = useState(params.challengeId ?? "");
  const [shownNumber, setShownNumber] = useState(params.mobile ?? "");
  const [code, setCode] = useState("");

  const adoptChallenge = (challenge: Challenge) => {
    setChallengeId(challenge.challengeId);
    setShownNumber(shownNumberOf(challenge));
  };

  const leaveWithoutChallenge = () => {
    notices.failed("درخواست تایید یافت نشد");
    goBack();
  };

  const { submit: verify, isSubmitting: isVerifying } = useScreenSubmit(async (answer: string) => {
    if (!challengeId) return leaveWithoutChallenge();
    if (answer.length < CODE_LENGTH) return notices.failed("لطفاً کد ۶ رقمی را وارد کنید");
    try {
      const { success, payload, message } = await onboardingService.verifyChallenge({
        challengeId,
        code: answer,
      });
      const isRight = success && payload?.status === "AUTHENTICATED";
      track("onboarding_otp_submitted", { success: isRight });
      if (isRight) return await startSession(payload, message || "کد تایید شد");
      // Clear the rejected code, unless the user has corrected it meanwhile.
      setCode((typed) => (typed === answer ? "" : typed));
      if (!payload?.challenge) return notices.failed(message || "کد تایید اشتباه است");
      adoptChallenge(payload.challenge);
      notices.codeSent(message || "کد جدید ارسال شد");
    } catch (failure) {
      notices.failed(humanizeOnboardingError(failure, "خطا در تایید کد"));
    }
  });

  const { submit: resend, isSubmitting: isResending } = useScreenSubmit(async () => {
    if (!challengeId) return leaveWithoutChallenge();
    try {
      const { success, payload, message } = await onboardingService.resendChallenge(challengeId);
      if (!success || !payload?.challenge) return notices.failed(message || "خطا در ارسال مجدد کد");
      adoptChallenge(payload.challenge);
      setCode("");
      notices.done(message || "کد مجدد ارسال شد");
    } catch (failure) {
      notices.failed(humanizeOnboardingError(failure, "خطا در ارسال دوباره کد تایید"));
    }
  });

  /**
   * Verifies a code that was typed, pasted or read from an SMS. Ignores a code that is already in the field, because it
   * has already been submitted.
   */
  const complete = (next: string) => {
    if (next === code) return;
    setCode(next);
    Keyboard.dismiss();
    if (next.length === CODE_LENGTH) void verify(next);
  };

  const onCodeSms = useEffectEvent(complete);
  useEffect(
    () => (challengeId ? listenForLoginCodeSms((found) => onCodeSms(found)) : undefined),
    [challengeId],
  );

  return { shownNumber, code, setCode, complete, verify, isVerifying, resend, isResending, goBack };
}
