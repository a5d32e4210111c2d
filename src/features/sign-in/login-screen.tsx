/*
 * Signs a user in with a mobile number or with a username and password. The chosen mode selects
 * the fields, the local check and the service call, but both calls return the same envelope, which
 * one handler turns into the next step. That step is a started session, the code screen or an
 * error toast. Local problems stop the submit before a request is sent, and thrown errors become a
 * readable message. The inputs of both modes are kept in state, so switching tabs does not clear
 * them.
 */
import { useRouter } from "expo-router";
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import Lock from "lucide-react-native/icons/lock";
import MessageCircle from "lucide-react-native/icons/message-circle";
import Phone from "lucide-react-native/icons/phone";
import User from "lucide-react-native/icons/user";
import { useRef, useState } from "react";
import { Pressable, type TextInput, View } from "react-native";
import { API_URL, DEFAULT_API_URL } from "@/core/http/server-address";
import { humanizeOnboardingError } from "@/core/session/onboarding-errors";
import { type Envelope, onboardingService, type SignInPayload } from "@/core/session/onboarding-service";
import { INVALID_USERNAME_MESSAGE, isUsername } from "@/domain/session/username";
import { AppButton } from "@/ui/app-button";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { ParmelLogotype } from "@/ui/logotype";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { MobileField, PasswordField, UsernameField } from "./credential-fields";
import { INVALID_MOBILE_MESSAGE, isMobile, MOBILE_LENGTH } from "./credentials";
import { type LoginMode, LoginModeSwitch } from "./login-mode-switch";
import { notices } from "./notices";
import { OnboardingPage } from "./onboarding-page";
import { useDeveloperMenuTaps } from "./use-developer-menu-taps";
import { codeScreenFor, useSessionStart } from "./use-session-start";

export function Onboarding() {
  const router = useRouter();
  const startSession = useSessionStart();
  const countTap = useDeveloperMenuTaps();
  const [mode, setMode] = useState<LoginMode>("mobile");
  const [mobile, setMobile] = useState("");
  const [typedUsername, setUsername] = useState("");
  const [password, setPassword] = useState("");
  // Lets the "next" key of the username field move the focus to the password field.
  const passwordInput = useRef<TextInput>(null);
  // The check and the request use the trimmed name, so " ali " is sent as "ali". The field keeps
  // showing the text as typed, and the password is not trimmed.
  const username = typedUsername.trim();

  // The order of the branches matters. An authenticated payload starts the session even if it also
  // carries a challenge, and a challenge opens the code screen whatever other status comes with
  // it. In each branch the server's message wins, and the fixed text replaces a missing or empty
  // one.
  const handleAuthResponse = async ({ success, payload, message }: Envelope<SignInPayload>) => {
    // Success without a payload counts as a failure too, because there is no status to act on.
    if (!success || !payload) {
      notices.failed(message || "ورود انجام نشد");
    } else if (payload.status === "AUTHENTICATED") {
      // Awaited so that the submit lasts until the session has started, and so that a rejection
      // reaches the catch in `handleLogin`.
      await startSession(payload, message || "ورود موفقیت‌آمیز بود");
    } else if (payload.challenge) {
      notices.codeSent(message || "کد تایید ارسال شد");
      // Pushed and not replaced, so going back from the code screen returns to this form.
      router.push(codeScreenFor(payload.challenge));
    } else if (payload.status === "NOT_REGISTERED") {
      notices.failed(message || "این شماره ثبت نشده است. لطفاً ابتدا ثبت‌نام کنید");
    } else {
      // Reached when the status is neither of the two above and there is no challenge to continue
      // with.
      notices.failed(message || "درخواست احراز هویت کامل نیست");
    }
  };

  const { submit: handleLogin, isSubmitting: isBusy } = useScreenSubmit(async () => {
    // Holds a message, or false when the input is valid. Only the active mode is checked, so
    // leftover text in the other mode's fields cannot block the login.
    const problem =
      mode === "mobile"
        ? !isMobile(mobile) && INVALID_MOBILE_MESSAGE
        : passwordLoginProblem(username, password);
    if (problem) return notices.failed(problem);
    try {
      await handleAuthResponse(
        mode === "mobile"
          ? await onboardingService.loginWithMobile({ mobile })
          : await onboardingService.login({ username, password }),
      );
    } catch (failure) {
      // Covers both the request and the handling of its response. The second argument is the
      // fallback text for the helper.
      notices.failed(humanizeOnboardingError(failure, "خطا در ورود"));
    }
  });

  const isMobileMode = mode === "mobile";
  // Only decides whether the button is enabled, so that it reacts while typing. It tests the
  // length and not the format: 12345678901 enables the button, and `isMobile` then rejects it on
  // submit because it does not start with 09.
  const isFilled = isMobileMode ? mobile.length === MOBILE_LENGTH : username !== "" && password !== "";
  return (
    <OnboardingPage>
      <View className="items-center gap-2 pt-14 pb-2">
        <Pressable accessible={false} tabIndex={-1} onPress={countTap}>
          <ParmelLogotype size={64} />
        </Pressable>
        {API_URL === DEFAULT_API_URL ? null : (
          <Text className="text-[12px] text-center text-warning-text">
            سرور تغییر داده شده: {API_URL.replace(/^https?:\/\//, "")}
          </Text>
        )}
        <Text className="mt-2 text-center text-muted-foreground">با رمز عبور یا کد موبایل وارد شوید</Text>
      </View>
      <LoginModeSwitch mode={mode} onChange={setMode} disabled={isBusy} />
      {isMobileMode ? (
        <MobileField icon={Phone} value={mobile} onChangeText={setMobile} />
      ) : (
        <>
          <UsernameField
            icon={User}
            value={typedUsername}
            onChangeText={setUsername}
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => passwordInput.current?.focus()}
          />
          <PasswordField
            ref={passwordInput}
            icon={Lock}
            value={password}
            onChangeText={setPassword}
            returnKeyType="go"
            onSubmitEditing={handleLogin}
          />
        </>
      )}
      <AppButton
        size="lg"
        label={isMobileMode ? "دریافت کد" : "ورود"}
        loadingLabel="در حال ورود"
        icon={isMobileMode ? MessageCircle : ArrowLeft}
        loading={isBusy}
        disabled={!isFilled}
        onPress={handleLogin}
      />
      <TextLink label="ثبت نام" disabled={isBusy} onPress={() => router.push("/onboarding/signup")} />
    </OnboardingPage>
  );
}

/**
 * Returns a message for the toast, or false when the request may be sent.
 */
function passwordLoginProblem(username: string, password: string): string | false {
  // Needed although the button is disabled for empty fields: the "go" key on the password field
  // calls `handleLogin` directly.
  if (!username || !password) return "نام کاربری و رمز عبور را وارد کنید";
  return !isUsername(username) && INVALID_USERNAME_MESSAGE;
}
