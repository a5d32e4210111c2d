import { useRouter } from "expo-router";
import CircleCheck from "lucide-react-native/icons/circle-check";
import User from "lucide-react-native/icons/user";
import UserPlus from "lucide-react-native/icons/user-plus";
import Users from "lucide-react-native/icons/users";
import { useEffect, useState } from "react";
import { logError } from "@/core/log";
import { assertSignedIn, useAuth } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { humanizeOnboardingError } from "@/core/session/onboarding-errors";
import { onboardingService, type RegisteredAdmin } from "@/core/session/onboarding-service";
import { getStoredAuthToken, getStoredTokenExpiresAt } from "@/core/session/token-storage";
import { AppButton } from "@/ui/app-button";
import { FormField } from "@/ui/form/form-field";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { Text } from "@/ui/text";
import { PasswordField, UsernameField } from "./credential-fields";
import { OnboardingHeading, OnboardingPage } from "./onboarding-page";
import {
  NAMES_ONLY,
  type ProfileErrors,
  type ProfileInput,
  profileErrors,
  profileRequirements,
} from "./profile-rules";
import { useNotices } from "./use-notices";

const SESSION_MS = 30 * 24 * 60 * 60 * 1000;
const NO_TOKEN_MESSAGE = "توکن معتبر یافت نشد. لطفاً دوباره تلاش کنید";
const FAILED_MESSAGE = "خطا در ثبت اطلاعات";

/** A confirmed user without a name, or a member of a shop without credentials, completes the account. */
export function Register() {
  const router = useRouter();
  const notices = useNotices();
  const { login } = useAuth();
  const [isLoading, setLoading] = useState(true);
  const [input, setInput] = useState<ProfileInput>({
    firstName: "",
    lastName: "",
    username: "",
    password: "",
  });
  const [errors, setErrors] = useState<ProfileErrors>({});
  const [{ needsUsername, needsPassword, welcomeName }, setRequirements] = useState(NAMES_ONLY);

  const returnToSignIn = () => {
    notices.failed(NO_TOKEN_MESSAGE);
    router.replace("/onboarding");
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: read once, when the screen opens
  useEffect(() => {
    const loadToken = async () => {
      const token = await getStoredAuthToken();
      if (!token) return returnToSignIn();
      const { payload: profile } = await onboardingService.getProfile(token);
      if (!profile) return;
      setInput((typed) => ({
        ...typed,
        firstName: typed.firstName || profile.firstName || "",
        lastName: typed.lastName || profile.lastName || "",
      }));
      setRequirements(profileRequirements(profile));
    };
    loadToken()
      .catch((error) => logError("Error loading token:", error))
      .finally(() => setLoading(false));
  }, []);

  const enter = async (token: string, { id, firstName, lastName, mobile }: RegisteredAdmin) => {
    const expiresAt = (await getStoredTokenExpiresAt()) ?? Date.now() + SESSION_MS;
    await login(token, expiresAt, { id, firstName, lastName, mobile, role: "ADMIN" });
    assertSignedIn(token);
    const { setCurrentBusiness, loadBusinesses } = useBusinessStore.getState();
    setCurrentBusiness(null, null);
    await loadBusinesses(token);
  };

  const { submit: handleRegister, isSubmitting } = useScreenSubmit(async () => {
    const found = profileErrors(input, { needsUsername, needsPassword });
    setErrors(found);
    if (Object.keys(found).length > 0) return;
    const token = await getStoredAuthToken();
    if (!token) return returnToSignIn();
    try {
      const { success, payload, message } = await onboardingService.register(token, {
        firstName: input.firstName.trim(),
        lastName: input.lastName.trim(),
        username: needsUsername ? input.username.trim() : undefined,
        password: needsPassword ? input.password : undefined,
      });
      if (success && payload?.admin) {
        await enter(token, payload.admin);
        notices.done(message || "اطلاعات با موفقیت ثبت شد");
        router.replace("/onboarding/select-business");
      } else if (needsUsername && message?.includes("نام کاربری")) {
        setErrors({ username: message });
      } else {
        notices.failed(message || FAILED_MESSAGE);
      }
    } catch (failure) {
      logError("Register error:", failure);
      notices.failed(humanizeOnboardingError(failure, FAILED_MESSAGE));
    }
  });

  const field = (name: keyof ProfileInput) => ({
    required: true,
    value: input[name],
    error: errors[name],
    onChangeText: (text: string) => {
      setInput((typed) => ({ ...typed, [name]: text }));
      setErrors((shown) => ({ ...shown, [name]: undefined }));
    },
  });
  const isFilled =
    input.firstName.trim() !== "" &&
    input.lastName.trim() !== "" &&
    (!needsUsername || input.username.trim() !== "") &&
    (!needsPassword || input.password !== "");

  return (
    <OnboardingPage>
      <OnboardingHeading
        icon={UserPlus}
        title={welcomeName ? `به «${welcomeName}» خوش آمدید` : "تکمیل اطلاعات"}
        line={welcomeName ? "برای شروع کار، مشخصات خود را کامل کنید." : "با چه اسمی صدایتان کنیم؟"}
      />
      <FormField label="نام" icon={User} autoCapitalize="words" autoCorrect={false} {...field("firstName")} />
      <FormField
        label="نام خانوادگی"
        icon={Users}
        autoCapitalize="words"
        autoCorrect={false}
        {...field("lastName")}
      />
      {needsUsername ? (
        <UsernameField
          placeholder="sara.ahmadi"
          hint="حروف انگلیسی، عدد، نقطه، خط تیره یا زیرخط"
          {...field("username")}
        />
      ) : null}
      {needsPassword ? <PasswordField isNew hint="دست‌کم ۸ نویسه" {...field("password")} /> : null}
      <AppButton
        size="lg"
        label="ثبت و ادامه"
        loadingLabel="در حال ثبت اطلاعات"
        icon={CircleCheck}
        loading={isSubmitting}
        disabled={!isFilled || isLoading}
        onPress={handleRegister}
      />
      <Text className="text-[12px] text-center text-muted-foreground">
        {needsUsername || needsPassword
          ? "از این پس با نام کاربری و رمز عبور، یا با کد موبایل وارد می‌شوید."
          : "این اطلاعات برای شخصی‌سازی تجربه شما استفاده می‌شود"}
      </Text>
    </OnboardingPage>
  );
}
