import type { Profile } from "@/core/session/onboarding-service";
import { isNewUsername, MIN_PASSWORD_LENGTH } from "./credentials";

export type ProfileInput = { firstName: string; lastName: string; username: string; password: string };
export type ProfileErrors = Partial<Record<keyof ProfileInput, string>>;

type Requirements = {
  needsUsername: boolean;
  needsPassword: boolean;
  /** The shop's name, to welcome a member who has no username yet; undefined for other users. */
  welcomeName?: string;
};

export const NAMES_ONLY: Requirements = { needsUsername: false, needsPassword: false };

/**
 * Returns whether the user must choose a username, a password or both. Members of a shop must choose what they do not
 * have yet; other users need neither. Any user may have to replace an existing password.
 */
export function profileRequirements(profile: Profile): Requirements {
  const [first] = profile.businesses ?? [];
  const needsUsername = Boolean(first) && !profile.username;
  return {
    needsUsername,
    needsPassword: profile.hasPassword ? profile.mustChangePassword === true : Boolean(first),
    welcomeName: needsUsername ? first.business?.name : undefined,
  };
}

export function profileErrors(
  { firstName, lastName, username, password }: ProfileInput,
  { needsUsername, needsPassword }: Requirements,
): ProfileErrors {
  const errors: ProfileErrors = {};
  if (!firstName.trim()) errors.firstName = "نام را وارد کنید";
  if (!lastName.trim()) errors.lastName = "نام خانوادگی را وارد کنید";
  if (needsUsername && !username.trim()) errors.username = "نام کاربری را وارد کنید";
  else if (needsUsername && !isNewUsername(username.trim())) {
    errors.username = "فقط حروف انگلیسی، عدد، نقطه، خط تیره یا زیرخط، دست‌کم ۳ نویسه";
  }
  if (needsPassword && password.length < MIN_PASSWORD_LENGTH) {
    errors.password = "رمز عبور باید دست‌کم ۸ نویسه باشد";
  }
  return errors;
}
