import { codeOf } from "@/core/http/reply";

const PRICE_CHANGE_CODES = [
  "PRICE_CHANGED",
  "PRICE_PIN_NOT_FOUND",
  "PRICE_PIN_NOT_ENTITLED",
  "PRICE_PIN_INACTIVE",
  "GROUP_PRICE_CURRENCY_MISMATCH",
];
/** The service's sentences for the same, for replies without a code. Written without non-joiners. */
const PRICE_CHANGE_SENTENCES = [
  /قیمت انتخابشده.*(یافت نشد|عضو|فعال)/,
  /مشتری عضو آن گروه نیست.*قیمت انتخابشده/,
  /قیمت.*تغییر کرده.*فعال نیست/,
];

/** Whether the service refused because the price that the phone relied on no longer holds. */
export function isSalePriceChangedFailure(error: unknown): boolean {
  if (PRICE_CHANGE_CODES.includes(codeOf(error) ?? "")) return true;
  const message = error instanceof Error ? error.message.replaceAll("\u200c", "") : "";
  return PRICE_CHANGE_SENTENCES.some((pattern) => pattern.test(message));
}
