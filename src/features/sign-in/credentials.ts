import { isUsername } from "@/domain/session/username";
import { convertArabicNumberToEnglish } from "@/domain/text/digits";

export const MOBILE_LENGTH = 11;
export const MIN_PASSWORD_LENGTH = 8;

export const INVALID_MOBILE_MESSAGE = "لطفاً شماره موبایل معتبر وارد کنید";

/** Returns the first `length` digits of the text, with Persian and Arabic digits converted to Latin ones. */
export function keepDigits(text: string, length: number): string {
  return convertArabicNumberToEnglish(text).replace(/\D/g, "").slice(0, length);
}

export const isMobile = (mobile: string) => /^09\d{9}$/.test(mobile);

/** Checks the username that a member without one chooses after signing in. Sign-up and login accept any length. */
export const isNewUsername = (username: string) =>
  isUsername(username) && username.length >= 3 && username.length <= 64;
