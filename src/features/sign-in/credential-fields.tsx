/*
 * Supplies the username, password and mobile inputs as preset form fields with their labels,
 * keyboards and autofill hints. Caller props are spread last, so a screen can override a preset.
 */
import type { ComponentProps } from "react";
import { FormField } from "@/ui/form/form-field";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { keepDigits, MOBILE_LENGTH } from "./credentials";

type FieldProps = Partial<ComponentProps<typeof FormField>>;

export const UsernameField = (props: FieldProps) => (
  <FormField
    required
    label="نام کاربری"
    script="latin"
    placeholder="username"
    autoCapitalize="none"
    autoCorrect={false}
    keyboardType="visible-password"
    autoComplete="username"
    textContentType="username"
    {...props}
  />
);

/** With `isNew`, phones suggest a new password, otherwise the stored one. */
export const PasswordField = ({ isNew = false, ...props }: FieldProps & { isNew?: boolean }) => (
  <FormField
    required
    label="رمز عبور"
    script="latin"
    placeholder="********"
    secureTextEntry
    autoCapitalize="none"
    autoComplete={isNew ? "new-password" : "current-password"}
    textContentType={isNew ? "newPassword" : "password"}
    {...props}
  />
);

/**
 * `onChangeText` is taken out of the props so that the final spread cannot replace the clean-up
 * below. Pasting "+98 912 345 6789" leaves 989123456789, which becomes 09123456789. The first cut
 * allows 14 digits because 0098 plus ten digits is that long; cutting to 11 at once would lose the
 * end of the number.
 */
export const MobileField = ({ onChangeText, ...props }: FieldProps) => (
  <FormField
    required
    label="شماره موبایل"
    script="digits"
    placeholder="09123456789"
    {...NUMERIC_KEYBOARD_DONE_PROPS}
    keyboardType="phone-pad"
    autoComplete="tel"
    // Autofill may insert the number with the country code, +98 or 0098. Replace it with the leading 0.
    onChangeText={(text) =>
      onChangeText?.(
        keepDigits(text, 14)
          .replace(/^(00)?98/, "0")
          .slice(0, MOBILE_LENGTH),
      )
    }
    {...props}
  />
);
