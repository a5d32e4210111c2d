import { codeOf } from "@/core/http/reply";

const PRICE_CHANGE_CODES = [
  "PRICE_CHANGED",
  "PRICE_PIN_NOT_FOUND",
  "PRICE_PIN_NOT_ENTITLED",
  "PRICE_PIN_INACTIVE",
  "GROUP_PRICE_CURRENCY_MISMATCH",
];
/**
 * The service's messages for the same errors, for replies without a code. Written without zero-width non-joiners, which
 * are removed before the comparison.
 */
const PRICE_CHANGE_SENTENCES = [
  /قیمت انتخابشده.*(یافت نشد|عضو|فعال)/,
  /مشتری عضو آن گروه نیست.*قیمت انتخابشده/,
  /قیمت.*تغییر کرده.*فعال نیست/,
];

/** Whether the service rejected a request because a price used by the app is no longer valid. */
export function isSalePriceChangedFailure(error: unknown): boolean {
  if (PRICE_CHANGE_CODES.includes(codeOf(error) ?? "")) return true;
  const message = error instanceof Error ? error.message.replaceAll("\u200c", "") : "";
  return PRICE_CHANGE_SENTENCES.some((pattern) => pattern.test(message));
}
