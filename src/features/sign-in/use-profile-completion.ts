import { useRouter } from "expo-router";
import { useEffect, useState } from "react";
import { logError } from "@/core/log";
import { assertSignedIn, useAuth } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { humanizeOnboardingError } from "@/core/session/onboarding-errors";
import { onboardingService, type RegisteredAdmin } from "@/core/session/onboarding-service";
import { getAuthExpiresAtMs } from "@/core/session/sign-in-outcome";
import { getStoredAuthToken, getStoredTokenExpiresAt } from "@/core/session/token-storage";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { notices } from "./notices";
import {
  NAMES_ONLY,
  type ProfileErrors,
  type ProfileInput,
  profileErrors,
  profileRequirements,
} from "./profile-rules";

const NO_TOKEN_MESSAGE = "توکن معتبر یافت نشد. لطفاً دوباره تلاش کنید";
const FAILED_MESSAGE = "خطا در ثبت اطلاعات";
const EMPTY: ProfileInput = { firstName: "", lastName: "", username: "", password: "" };

/** The form that completes an authenticated user's account: its fields, errors and submission. */
export function useProfileCompletion() {
  const router = useRouter();
  const { login } = useAuth();
  const [isLoading, setLoading] = useState(true);
  const [input, setInput] = useState(EMPTY);
  const [errors, setErrors] = useState<ProfileErrors>({});
  const [requirements, setRequirements] = useState(NAMES_ONLY);
  const { needsUsername, needsPassword } = requirements;

  const returnToSignIn = () => {
    notices.failed(NO_TOKEN_MESSAGE);
    router.replace("/onboarding");
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: read once, when the screen opens
  useEffect(() => {
    const loadProfile = async () => {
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
    loadProfile()
      .catch((error) => logError("Error loading token:", error))
      .finally(() => setLoading(false));
  }, []);

  const enter = async (token: string, { id, firstName, lastName, mobile }: RegisteredAdmin) => {
    const expiresAt = getAuthExpiresAtMs(await getStoredTokenExpiresAt());
    await login(token, expiresAt, { id, firstName, lastName, mobile, role: "ADMIN" });
    assertSignedIn(token);
    const { setCurrentBusiness, loadBusinesses } = useBusinessStore.getState();
    setCurrentBusiness(null, null);
    await loadBusinesses(token);
  };

  const { submit, isSubmitting } = useScreenSubmit(async () => {
    const found = profileErrors(input, requirements);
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

  return { ...requirements, field, canSubmit: isFilled && !isLoading, isSubmitting, submit };
}
