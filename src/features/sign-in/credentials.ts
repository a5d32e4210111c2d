import { isUsername } from "@/domain/session/username";
import { convertArabicNumberToEnglish } from "@/domain/text/digits";

export const MOBILE_LENGTH = 11;
export const MIN_PASSWORD_LENGTH = 8;

export const INVALID_MOBILE_MESSAGE = "لطفاً شماره موبایل معتبر وارد کنید";

/** What is typed or pasted into a field for digits, from whatever keyboard. */
export function keepDigits(text: string, length: number): string {
  return convertArabicNumberToEnglish(text).replace(/\D/g, "").slice(0, length);
}

export const isMobile = (mobile: string) => /^09\d{9}$/.test(mobile);

/** A name that is chosen now; older ones may be shorter or longer. */
export const isNewUsername = (username: string) =>
  isUsername(username) && username.length >= 3 && username.length <= 64;
