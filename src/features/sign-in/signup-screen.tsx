import { useRouter } from "expo-router";
import ArrowRight from "lucide-react-native/icons/arrow-right";
import CircleCheck from "lucide-react-native/icons/circle-check";
import UserPlus from "lucide-react-native/icons/user-plus";
import { useRef, useState } from "react";
import { View } from "react-native";
import { isInDoubt } from "@/core/http/reply";
import { humanizeOnboardingError } from "@/core/session/onboarding-errors";
import { onboardingService } from "@/core/session/onboarding-service";
import { INVALID_USERNAME_MESSAGE, isUsername } from "@/domain/session/username";
import { AppButton } from "@/ui/app-button";
import { FormField } from "@/ui/form/form-field";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { TextLink } from "@/ui/text-link";
import { Toast } from "@/ui/toast";
import { useSafeBack } from "@/ui/use-safe-back";
import { MobileField, PasswordField, UsernameField } from "./credential-fields";
import { INVALID_MOBILE_MESSAGE, isMobile, MIN_PASSWORD_LENGTH } from "./credentials";
import { notices } from "./notices";
import { OnboardingHeading, OnboardingPage } from "./onboarding-page";
import { codeScreenFor } from "./use-session-start";

const EMPTY = { username: "", password: "", mobile: "", email: "", firstName: "", lastName: "" };

export function Signup() {
  const router = useRouter();
  const goBack = useSafeBack("/onboarding");
  const [input, setInput] = useState(EMPTY);

  /** The mobile number of the account that was created, or may have been created if the reply was lost. */
  const madeFor = useRef("");

  /** If an earlier attempt created the account, requests a new code and opens the code screen. Else returns false. */
  const openMadeAccount = async () => {
    if (madeFor.current !== input.mobile) return false;
    const { payload } = await onboardingService.loginWithMobile(input);
    if (payload?.challenge) router.push(codeScreenFor(payload.challenge));
    return Boolean(payload?.challenge);
  };

  const { submit: handleSubmit, isSubmitting: isBusy } = useScreenSubmit(async () => {
    const problem = signupProblem(input);
    if (problem) return notices.failed(problem);
    try {
      const { success, payload, message } = await onboardingService.registerOwner({
        username: input.username.trim(),
        password: input.password,
        mobile: input.mobile,
        email: input.email.trim() || undefined,
        firstName: input.firstName.trim() || undefined,
        lastName: input.lastName.trim() || undefined,
      });
      if (!success || !payload?.challenge) {
        if (!(await openMadeAccount())) notices.failed(message || "ایجاد حساب انجام نشد");
        return;
      }
      madeFor.current = input.mobile;
      Toast.show({ type: "success", text1: "کد تایید", text2: message });
      router.push(codeScreenFor(payload.challenge));
    } catch (failure) {
      if (isInDoubt(failure)) madeFor.current = input.mobile;
      else if (await openMadeAccount().catch(() => false)) return;
      notices.failed(humanizeOnboardingError(failure, "خطا در ایجاد حساب"));
    }
  });

  const field = (name: keyof typeof EMPTY) => ({
    value: input[name],
    onChangeText: (text: string) => setInput((typed) => ({ ...typed, [name]: text })),
  });
  const isFilled =
    input.username.trim() !== "" && input.password.length >= MIN_PASSWORD_LENGTH && isMobile(input.mobile);

  return (
    <OnboardingPage>
      <OnboardingHeading
        icon={UserPlus}
        shape="square"
        title="ایجاد حساب مدیر"
        line="حساب مدیر اصلی را بسازید و سپس موبایل را تایید کنید"
      />
      <UsernameField {...field("username")} />
      <PasswordField isNew hint="دست‌کم ۸ نویسه" {...field("password")} />
      <MobileField {...field("mobile")} />
      <FormField
        label="ایمیل"
        script="latin"
        placeholder="sara@example.com"
        keyboardType="email-address"
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="email"
        textContentType="emailAddress"
        {...field("email")}
      />
      <View className="flex-row-reverse gap-3">
        <FormField className="flex-1" label="نام" placeholder="نام" {...field("firstName")} />
        <FormField
          className="flex-1"
          label="نام خانوادگی"
          placeholder="نام خانوادگی"
          {...field("lastName")}
        />
      </View>
      <AppButton
        size="lg"
        label="ایجاد حساب"
        loadingLabel="در حال ایجاد حساب"
        icon={CircleCheck}
        loading={isBusy}
        disabled={!isFilled}
        onPress={handleSubmit}
      />
      <TextLink label="بازگشت به ورود" icon={ArrowRight} tone="plain" disabled={isBusy} onPress={goBack} />
    </OnboardingPage>
  );
}

function signupProblem({ username, password, mobile }: typeof EMPTY): string | undefined {
  if (!username.trim() || !password || !mobile) return "نام کاربری، رمز عبور و موبایل الزامی است";
  if (!isUsername(username.trim())) return INVALID_USERNAME_MESSAGE;
  if (password.length < MIN_PASSWORD_LENGTH) return "رمز عبور باید حداقل ۸ کاراکتر باشد";
  if (!isMobile(mobile)) return INVALID_MOBILE_MESSAGE;
}
