import { truncateForSeo } from "../storefront/truncate-for-seo";
import {
  SMS_EVENTS,
  SMS_PLACEHOLDER_PATTERN,
  SMS_PLACEHOLDER_TOKENS,
  SMS_SUPERSEDED_TEMPLATES,
  SMS_TEMPLATE_STRIP_PATTERN,
  SMS_TOKENS,
  type SmsEventKey,
  type SmsToken,
} from "./sms-events";

/** In characters. A segment has 140 bytes, and a text with Persian letters takes two bytes for every character. */
export const SMS_SINGLE_SEGMENT_LENGTH = 70;
/** Less than in a single-segment SMS, because each segment of a longer SMS also contains its own number. */
const JOINED_SEGMENT_LENGTH = 67;

export function countSmsSegments(text: string): number {
  return text.length <= SMS_SINGLE_SEGMENT_LENGTH ? 1 : Math.ceil(text.length / JOINED_SEGMENT_LENGTH);
}

type SmsVariables = { [Token in SmsToken]?: string | number | null };

/** The text that a customer gets: the shop's name, then the template with its placeholders filled. */
export function renderNotificationSms(
  event: SmsEventKey,
  template: string,
  variables: SmsVariables = {},
): string {
  const isSuperseded = SMS_SUPERSEDED_TEMPLATES[event]?.includes(template);
  const chosen = isSuperseded ? SMS_EVENTS[event].defaultTemplate : template;
  const stripped = chosen.replace(SMS_TEMPLATE_STRIP_PATTERN, "");
  const body = (stripped.trim() ? stripped : chosen)
    .replace(SMS_PLACEHOLDER_PATTERN, (placeholder, name: string) => {
      const token = SMS_PLACEHOLDER_TOKENS.get(name.trim());
      return token ? String(variables[token] ?? "") : placeholder;
    })
    .replace(/[ \t]+(?=\r?\n)/g, "")
    .trim();
  const store = String(variables.store_name ?? SMS_TOKENS.store_name.sample);
  return body ? `${store}\n${body}` : store;
}

export function validateSmsTemplate(event: SmsEventKey, template: string) {
  const allowed: readonly SmsToken[] = SMS_EVENTS[event].tokens;
  const unknownTokens: string[] = [];
  const unavailableTokens: SmsToken[] = [];
  for (const [, placeholder] of template.matchAll(SMS_PLACEHOLDER_PATTERN)) {
    const name = placeholder.trim();
    const token = SMS_PLACEHOLDER_TOKENS.get(name);
    if (!token) unknownTokens.push(name);
    else if (!allowed.includes(token) && !unavailableTokens.includes(token)) unavailableTokens.push(token);
  }
  const ok = template.trim() !== "" && unknownTokens.length === 0 && unavailableTokens.length === 0;
  return { ok, unknownTokens, unavailableTokens };
}

const MIN_BRAND_LENGTH = 8;

type LoginCodeSms = { code: string | number; label?: string | null; brand: string; webOtpHost?: string };

/** Fits the SMS into one segment if possible: first drops the warning, then shortens the brand, never the code. */
export function renderLoginCodeSms({ code, label, brand, webOtpHost }: LoginCodeSms): string {
  const codeLine = `${label ?? "کد ورود"}: ${code}`;
  // With this last line, the browser can fill in the code, but only on the shop's own site.
  const origin = webOtpHost ? [`@${webOtpHost} #${code}`] : [];
  const full = [brand, codeLine, "این کد را به کسی ندهید.", ...origin].join("\n");
  if (countSmsSegments(full) <= 1) return full;
  const short = (name: string) => [name, codeLine, ...origin].join("\n");
  if (countSmsSegments(short(brand)) <= 1) return short(brand);
  const room = SMS_SINGLE_SEGMENT_LENGTH - [...short("")].length;
  return short(truncateForSeo(brand, Math.max(room, MIN_BRAND_LENGTH)));
}
