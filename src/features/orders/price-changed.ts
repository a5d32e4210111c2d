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
const MAX_DEPTH = 4;

/** Whether the service refused because the price that the phone relied on no longer holds. */
export function isSalePriceChangedFailure(failure: unknown): boolean {
  const texts = textsOf(failure, 0);
  if (texts.some((text) => PRICE_CHANGE_CODES.includes(text.trim()))) return true;
  const message = texts.join(" ").replaceAll("\u200c", "");
  return message.includes("PRICE_CHANGED") || PRICE_CHANGE_SENTENCES.some((pattern) => pattern.test(message));
}

function textsOf(failure: unknown, depth: number): string[] {
  if (depth > MAX_DEPTH) return [];
  if (typeof failure === "string") return [failure];
  if (typeof failure !== "object" || failure === null) return [];
  const { error, code, message, value, body, data, payload } = failure as Record<string, unknown>;
  if (failure instanceof Error) return [message, code].filter(isText);
  const nested = [error, value, body, data, payload];
  return [
    ...[error, code, message].filter(isText),
    ...nested.flatMap((member) => textsOf(member, depth + 1)),
  ];
}

function isText(value: unknown): value is string {
  return typeof value === "string";
}
