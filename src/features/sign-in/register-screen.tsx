import CircleCheck from "lucide-react-native/icons/circle-check";
import User from "lucide-react-native/icons/user";
import UserPlus from "lucide-react-native/icons/user-plus";
import Users from "lucide-react-native/icons/users";
import { AppButton } from "@/ui/app-button";
import { FormField } from "@/ui/form/form-field";
import { Text } from "@/ui/text";
import { PasswordField, UsernameField } from "./credential-fields";
import { OnboardingHeading, OnboardingPage } from "./onboarding-page";
import { useProfileCompletion } from "./use-profile-completion";

/** Lets users complete their account after signing in: their name and, if needed, a username and a new password. */
export function Register() {
  const { needsUsername, needsPassword, welcomeName, field, canSubmit, isSubmitting, submit } =
    useProfileCompletion();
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
        disabled={!canSubmit}
        onPress={submit}
      />
      <Text className="text-[12px] text-center text-muted-foreground">
        {needsUsername || needsPassword
          ? "از این پس با نام کاربری و رمز عبور، یا با کد موبایل وارد می‌شوید."
          : "این اطلاعات برای شخصی‌سازی تجربه شما استفاده می‌شود"}
      </Text>
    </OnboardingPage>
  );
}
