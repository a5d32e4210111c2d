/*
 * Turns the account form into a change with only the filled fields, or into the first problem
 * found. `readCredentials` trims the user name and email and checks them before the passwords. An
 * emptied field is left out of the change, so it cannot remove a stored value.
 */
import { INVALID_USERNAME_MESSAGE, isUsername } from "@/domain/session/username";
import { isEmail } from "@/domain/text/email";

/** Fields that are left out stay unchanged. */
export type CredentialsChange = {
  username?: string;
  email?: string;
  newPassword?: string;
  currentPassword?: string;
};

/** The form's values as typed. Passwords are used exactly as typed, spaces included. */
export type CredentialsForm = {
  username: string;
  email: string;
  currentPassword: string;
  newPassword: string;
  repeatedPassword: string;
};

export const EMPTY_CREDENTIALS: CredentialsForm = {
  username: "",
  email: "",
  currentPassword: "",
  newPassword: "",
  repeatedPassword: "",
};

const MIN_USERNAME = 3;
const MIN_PASSWORD = 8;

/**
 * The passwords are not trimmed: one made of spaces counts as typed, while a user name of spaces
 * does not.
 */
export const hasTypedCredentials = ({ username, email, ...passwords }: CredentialsForm) =>
  [username.trim(), email.trim(), ...Object.values(passwords)].some(Boolean);

/** Returns the change to send, or the reason why the form is invalid. */
export function readCredentials(
  form: CredentialsForm,
  hasPassword: boolean,
): { change: CredentialsChange } | { problem: string } {
  const [username, email] = [form.username.trim(), form.email.trim()];
  const { newPassword, repeatedPassword, currentPassword } = form;
  // A current or repeated password alone changes nothing, so the form stops here.
  if (!username && !email && !newPassword) return { problem: "تغییری برای ثبت وجود ندارد" };
  if (username && username.length < MIN_USERNAME) return { problem: "نام کاربری باید حداقل ۳ کاراکتر باشد" };
  if (username && !isUsername(username)) return { problem: INVALID_USERNAME_MESSAGE };
  if (email && !isEmail(email)) return { problem: "ایمیل وارد شده معتبر نیست" };
  // A repeated password is enough to enter. Otherwise a form with a new user name and an empty new
  // password would save the name and silently ignore the password.
  if (newPassword || repeatedPassword) {
    if (newPassword.length < MIN_PASSWORD) return { problem: "رمز عبور باید حداقل ۸ کاراکتر باشد" };
    if (newPassword !== repeatedPassword) return { problem: "تکرار رمز عبور مطابقت ندارد" };
    // An account without a password has no current one to ask for.
    if (hasPassword && !currentPassword) return { problem: "رمز عبور فعلی را وارد کنید" };
  }
  // Spreading an empty string or false adds no members, so an empty field leaves no key behind.
  return {
    change: {
      ...(username && { username }),
      ...(email && { email }),
      ...(newPassword && { newPassword }),
      ...(newPassword && hasPassword && { currentPassword }),
    },
  };
}
