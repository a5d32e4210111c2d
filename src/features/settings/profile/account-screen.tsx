/*
 * Loads the account profile and offers one form for the username, password and email, saved
 * together by the header button. `AccountScreen` owns the typed text, while `Sections` draws it
 * beside what the profile already holds and passes partial changes back up. On save,
 * `readCredentials` turns the form into either a problem to show or a change to send. A successful
 * save empties the form before the screen is left, and a failed one keeps the typed text.
 */
import { Stack } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import CircleCheck from "lucide-react-native/icons/circle-check";
import KeyRound from "lucide-react-native/icons/key-round";
import Lock from "lucide-react-native/icons/lock";
import Mail from "lucide-react-native/icons/mail";
import UserRound from "lucide-react-native/icons/user-round";
import { type ComponentProps, useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { getUserFacingErrorMessage } from "@/core/errors";
import { type AdminProfile, useAdminProfile, useUpdateCredentials } from "@/records/account/api";
import {
  type CredentialsForm,
  EMPTY_CREDENTIALS,
  hasTypedCredentials,
  readCredentials,
} from "@/records/account/credentials";
import { FormCard } from "@/ui/form/form-card";
import { FormField } from "@/ui/form/form-field";
import { FormPageHeader } from "@/ui/form/form-page-header";
import { useFormExit } from "@/ui/form/use-form-exit";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { haptic } from "@/ui/haptic";
import { MobileScreenHeaderCloseAction, MobileScreenHeaderPrimaryAction } from "@/ui/header/screen-header";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { KeyboardAwareScrollView } from "@/ui/keyboard";
import { ErrorState } from "@/ui/list/error-state";
import { SkeletonRows } from "@/ui/list/skeleton-rows";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";

const TITLE = "حساب کاربری";

/** The credentials for the shop's till and the web panel. Signing in with the mobile number always works. */
export function AccountScreen() {
  const { bottom } = useSafeAreaInsets();
  const profile = useAdminProfile();
  // The form starts empty, not filled from the profile. The current values appear in the lines
  // above the fields, so the fields hold just what the user has typed.
  const [form, setForm] = useState(EMPTY_CREDENTIALS);
  // `exit` is declared further down, yet this callback may use it, because it runs after a save,
  // when the render has long finished. Reading it during the render would throw, as a `const`
  // can't be read before its declaration. The order can't simply be swapped, since `useFormExit`
  // needs `isSaving` from this hook.
  const { save, isSaving } = useSave(form, profile.data, () => {
    // Drops the typed text, passwords included, once the request has succeeded. From the next
    // render on, `isUnsaved` is worked out from the empty form.
    setForm(EMPTY_CREDENTIALS);
    exit.finish();
  });
  const exit = useFormExit({
    isUnsaved: hasTypedCredentials(form),
    isBusy: isSaving,
    words: { confirmLabel: "خروج", cancelLabel: "انصراف" },
  });
  // The profile has three cases. `undefined` means that no data has arrived: an error with a
  // retry, or skeleton rows. `null` is a loaded answer without a profile; it is shown as `{}`, so
  // each section says that nothing is set and the form still works. Data is tested before the
  // error, so a failed refetch doesn't hide the form while data is held.
  return (
    <View className="flex-1 bg-background">
      <Stack.Screen options={{ title: TITLE }} />
      <FormPageHeader
        title={TITLE}
        primaryAction={
          <MobileScreenHeaderPrimaryAction
            label="ذخیره"
            accessibilityLabel="ذخیره اطلاعات حساب"
            disabled={isSaving || profile.data === undefined}
            loading={isSaving}
            onPress={() => void save()}
          />
        }
        secondaryAction={
          <MobileScreenHeaderCloseAction
            accessibilityLabel="بستن صفحه حساب کاربری"
            iconSize={18}
            disabled={isSaving}
            onPress={exit.close}
          />
        }
      />
      <KeyboardAwareScrollView
        bottomOffset={24}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ padding: 16, gap: 16, paddingBottom: bottom + 16 }}
      >
        {profile.data !== undefined ? (
          <Sections
            profile={profile.data ?? {}}
            form={form}
            onChange={(change) => setForm((typed) => ({ ...typed, ...change }))}
          />
        ) : profile.isError ? (
          <ErrorState
            title="دریافت اطلاعات کاربری انجام نشد"
            error={profile.error}
            onRetry={() => void profile.refetch()}
          />
        ) : (
          <SkeletonRows count={3} />
        )}
      </KeyboardAwareScrollView>
      {exit.question}
    </View>
  );
}

/**
 * Sends the form as one request and reports the outcome. `onSaved` runs after a success only; both
 * failure paths end in a toast and leave the form alone.
 */
function useSave(form: CredentialsForm, profile: AdminProfile | null | undefined, onSaved: () => void) {
  const { mutateAsync } = useUpdateCredentials();
  // Serves both kinds of failure: a problem found before anything is sent, and an error thrown by
  // the request. It returns nothing, so `return fail(...)` simply ends the submit.
  const fail = (text2: string) => {
    haptic.error();
    Toast.show({ type: "error", text1: "خطا", text2 });
  };
  const { submit, isSubmitting } = useScreenSubmit(async () => {
    // `=== true` turns a missing profile or a missing flag into `false`, so the form is then read
    // as for an account without a password. This matches `Sections`, which asks for the current
    // password only if one is set.
    const read = readCredentials(form, profile?.hasPassword === true);
    // `read` holds either `problem` or `change`. This check keeps a form with a problem from being
    // sent, and tells TypeScript that `read.change` exists below.
    if ("problem" in read) return fail(read.problem);
    try {
      // The `await` has to stay inside the `try`. Without it, a rejected request would skip the
      // `catch`, and the success toast would appear.
      await mutateAsync(read.change);
    } catch (error) {
      return fail(getUserFacingErrorMessage(error, "خطا در به‌روزرسانی اطلاعات حساب"));
    }
    haptic.success();
    Toast.show({ type: "success", text1: "موفق", text2: "اطلاعات حساب به‌روزرسانی شد" });
    onSaved();
  });
  return { save: submit, isSaving: isSubmitting };
}

type SectionsProps = {
  profile: AdminProfile;
  form: CredentialsForm;
  /**
   * Takes just the fields that changed. The screen merges them into the latest form, so `{ email:
   * "a" }` leaves the typed username and passwords as they were.
   */
  onChange: (change: Partial<CredentialsForm>) => void;
};

/**
 * A value that is already set changes the field's label to ask for a new one, and a set password
 * also adds the field for the current password. An empty username or email counts as not set,
 * since both are tested for truthiness.
 */
function Sections({ profile: { username, email, hasPassword }, form, onChange }: SectionsProps) {
  return (
    <>
      <FormCard>
        <StateLine
          isSet={Boolean(username)}
          label={username ? `نام کاربری فعلی: ${username}` : "نام کاربری تنظیم نشده"}
        />
        <FormField
          label={username ? "نام کاربری جدید" : "نام کاربری"}
          icon={UserRound}
          script="latin"
          placeholder="username"
          autoCapitalize="none"
          autoCorrect={false}
          keyboardType="visible-password"
          autoComplete="username"
          value={form.username}
          onChangeText={(text) => onChange({ username: text })}
        />
      </FormCard>
      <FormCard>
        <StateLine
          isSet={hasPassword === true}
          label={hasPassword ? "رمز عبور تنظیم شده" : "رمز عبور تنظیم نشده"}
        />
        {hasPassword ? (
          <PasswordField
            label="رمز عبور فعلی"
            icon={Lock}
            autoComplete="current-password"
            value={form.currentPassword}
            onChangeText={(currentPassword) => onChange({ currentPassword })}
          />
        ) : null}
        <PasswordField
          label={hasPassword ? "رمز عبور جدید" : "رمز عبور"}
          value={form.newPassword}
          onChangeText={(newPassword) => onChange({ newPassword })}
        />
        <PasswordField
          label="تکرار رمز عبور"
          value={form.repeatedPassword}
          onChangeText={(repeatedPassword) => onChange({ repeatedPassword })}
        />
      </FormCard>
      <FormCard>
        <StateLine isSet={Boolean(email)} label={email ? `ایمیل فعلی: ${email}` : "ایمیل تنظیم نشده"} />
        <FormField
          label={email ? "ایمیل جدید" : "ایمیل"}
          icon={Mail}
          script="latin"
          placeholder="name@example.com"
          autoCapitalize="none"
          autoCorrect={false}
          keyboardType="email-address"
          autoComplete="email"
          value={form.email}
          onChangeText={(text) => onChange({ email: text })}
        />
      </FormCard>
      <Text className="px-4 text-center text-[12px] text-muted-foreground">
        ورود با شماره موبایل همیشه فعال است. نام کاربری و رمز عبور برای ورود از صندوق فروش و پنل وب استفاده
        می‌شود.
      </Text>
    </>
  );
}

/**
 * `props` is spread last, so a caller can replace any default given here. The current-password
 * field does so with its own icon and `autoComplete`; the other two keep `new-password`, which
 * tells autofill not to treat them as the existing password.
 */
function PasswordField(props: ComponentProps<typeof FormField>) {
  return (
    <FormField
      icon={KeyRound}
      script="latin"
      placeholder="********"
      secureTextEntry
      autoCapitalize="none"
      autoCorrect={false}
      autoComplete="new-password"
      {...props}
    />
  );
}

/** Shows whether the username, password or email is already set. */
function StateLine({ label, isSet }: { label: string; isSet: boolean }) {
  // A missing value gets the alert icon and the link colour, a set one the check mark and the
  // muted colour. `min-w-0` with `flex-1` lets a long username or email shrink and be cut to one
  // line.
  return (
    <View className="flex-row-reverse items-center gap-2">
      <Icon
        as={isSet ? CircleCheck : CircleAlert}
        size={ICON_SIZE.sm}
        color={isSet ? "mutedForeground" : "link"}
      />
      <Text
        numberOfLines={1}
        className={
          isSet ? "min-w-0 flex-1 font-medium text-muted-foreground" : "min-w-0 flex-1 font-medium text-link"
        }
      >
        {label}
      </Text>
    </View>
  );
}
