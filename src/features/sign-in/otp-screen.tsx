import { useLocalSearchParams } from "expo-router";
import ArrowRight from "lucide-react-native/icons/arrow-right";
import CircleCheck from "lucide-react-native/icons/circle-check";
import ShieldCheck from "lucide-react-native/icons/shield-check";
import { useEffect, useEffectEvent, useState } from "react";
import { Keyboard, View } from "react-native";
import { track } from "@/core/reports/analytics";
import { humanizeOnboardingError } from "@/core/session/onboarding-errors";
import { type Challenge, onboardingService } from "@/core/session/onboarding-service";
import { AppButton } from "@/ui/app-button";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useSafeBack } from "@/ui/use-safe-back";
import { CodeInput } from "./code-input";
import { CODE_LENGTH, listenForLoginCodeSms } from "./login-code-sms";
import { OnboardingHeading, OnboardingPage } from "./onboarding-page";
import { useNotices } from "./use-notices";
import { shownNumberOf, useSessionStart } from "./use-session-start";

export function OTPVerification() {
  const params = useLocalSearchParams<{ challengeId?: string; mobile?: string }>();
  const notices = useNotices();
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
      setCode("");
      if (!payload?.challenge) return notices.failed(message || "کد تایید اشتباه است");
      adoptChallenge(payload.challenge);
      notices.codeSent(message || "کد جدید ارسال شد");
    } catch (failure) {
      notices.failed(humanizeOnboardingError(failure, "خطا در تایید کد"));
    }
  });

  const { submit: handleResend, isSubmitting: isResending } = useScreenSubmit(async () => {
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

  /** The code as typed to its end, pasted or read from an SMS. The one already there was sent before. */
  const complete = (next: string) => {
    if (next === code) return;
    setCode(next);
    Keyboard.dismiss();
    if (next.length === CODE_LENGTH) void verify(next);
  };

  const onCodeSms = useEffectEvent(complete);
  useEffect(
    () => (challengeId ? listenForLoginCodeSms((found) => onCodeSms(found), CODE_LENGTH) : undefined),
    [challengeId],
  );

  return (
    <OnboardingPage
      keyboardGap={96}
      footer={
        <Text className="text-[12px] text-center text-muted-foreground">
          در صورت عدم دریافت کد، لطفاً چند دقیقه صبر کنید
        </Text>
      }
    >
      <View className="gap-1">
        <OnboardingHeading
          icon={ShieldCheck}
          shape="square"
          title="تایید شماره موبایل"
          line="کد ۶ رقمی ارسال‌شده را وارد کنید"
        />
        {shownNumber ? (
          <View className="flex-row-reverse justify-center gap-1">
            <Text className="text-muted-foreground">کد به شماره</Text>
            <Text className="font-num" style={{ writingDirection: "ltr" }}>
              {shownNumber}
            </Text>
            <Text className="text-muted-foreground">ارسال شد</Text>
          </View>
        ) : null}
      </View>
      <CodeInput code={code} onChange={setCode} onComplete={complete} />
      <AppButton
        size="lg"
        label="تایید و ادامه"
        loadingLabel="در حال تایید"
        icon={CircleCheck}
        loading={isVerifying}
        disabled={code.length < CODE_LENGTH}
        onPress={() => verify(code)}
      />
      <View>
        <Text className="text-center text-muted-foreground">کد را دریافت نکردید؟</Text>
        <TextLink
          label={isResending ? "در حال ارسال" : "ارسال مجدد کد"}
          disabled={isResending || isVerifying}
          onPress={handleResend}
        />
        <TextLink label="بازگشت" icon={ArrowRight} tone="plain" onPress={goBack} />
      </View>
    </OnboardingPage>
  );
}
