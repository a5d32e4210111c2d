import { INVALID_USERNAME_MESSAGE } from "@/domain/session/username";
import { asRecord } from "../errors";

const USERNAME_PATTERN_TEXT = "^[a-zA-Z0-9._-]+$";

/**
 * Returns the error's message for the user. The server reports an invalid username with a regular expression or in
 * English, so the user gets a Persian message instead.
 */
export function humanizeOnboardingError(failure: unknown, fallback = "خطا در ارتباط با سرور"): string {
  if (failure instanceof Error && failure.message) {
    return concernsUsername(failure.message) ? INVALID_USERNAME_MESSAGE : failure.message;
  }
  if (Array.isArray(failure)) return fallback;
  const record = asRecord(failure);
  const valueError = asRecord(record?.valueError);
  const texts = [
    asRecord(record?.data)?.message,
    record?.message,
    asRecord(record?.error)?.message,
    valueError?.message,
  ];
  const text = texts.find((candidate): candidate is string => typeof candidate === "string") ?? "";
  return valueError?.path === "/username" || concernsUsername(text)
    ? INVALID_USERNAME_MESSAGE
    : text || fallback;
}

function concernsUsername(text: string): boolean {
  return text.includes(USERNAME_PATTERN_TEXT) || text.toLowerCase().includes("username");
}
