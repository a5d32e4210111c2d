import ArrowRight from "lucide-react-native/icons/arrow-right";
import CircleCheck from "lucide-react-native/icons/circle-check";
import ShieldCheck from "lucide-react-native/icons/shield-check";
import { View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useDoubleTapGuard } from "@/ui/use-double-tap-guard";
import { CodeInput } from "./code-input";
import { CODE_LENGTH } from "./login-code-sms";
import { OnboardingHeading, OnboardingPage } from "./onboarding-page";
import { useCodeVerification } from "./use-code-verification";

export function OTPVerification() {
  const { shownNumber, code, setCode, complete, verify, isVerifying, resend, isResending, goBack } =
    useCodeVerification();
  return (
    <OnboardingPage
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
      <View pointerEvents={useDoubleTapGuard()}>
        <Text className="text-center text-muted-foreground">کد را دریافت نکردید؟</Text>
        <TextLink
          label={isResending ? "در حال ارسال" : "ارسال مجدد کد"}
          disabled={isResending || isVerifying}
          onPress={resend}
        />
        <TextLink label="بازگشت" icon={ArrowRight} tone="plain" onPress={goBack} />
      </View>
    </OnboardingPage>
  );
}
