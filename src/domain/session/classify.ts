export const ADMIN_CLIENT_HEADER = "x-parmel-client";
export const ADMIN_CLIENT_MOBILE = "mobile";
export const ADMIN_INSTALL_HEADER = "x-parmel-install";

/** The server's error codes that make the app sign out or ask the user to select a business. */
export const ADMIN_SESSION_ERROR_CODES = {
  unauthorized: "UNAUTHORIZED",
  invalidToken: "INVALID_TOKEN",
  businessSelectionRequired: "BUSINESS_SELECTION_REQUIRED",
  mobileAccessDenied: "MOBILE_ACCESS_DENIED",
} as const;

export type AdminSessionReaction = "logout" | "select-business" | null;

const SELECT_BUSINESS_MESSAGES = ["کسب‌وکار انتخاب کنید"];
const LOGOUT_MESSAGES = [
  "توکن احراز هویت یافت نشد",
  "نشست نامعتبر است",
  "لطفاً ابتدا وارد شوید",
  "مجدداً وارد شوید",
];

/** Returns how the app must react to a reply that rejects its session, or null for any other reply. */
export function classifyAdminSessionResponse(reply: {
  status: number;
  body: unknown;
  sentAuthorization: boolean;
}): AdminSessionReaction {
  if (!reply.sentAuthorization) return null;
  if (reply.status === 401) return "logout";
  if (reply.status !== 403) return null;

  const { code, message } = readRefusal(reply.body);
  const codes = ADMIN_SESSION_ERROR_CODES;
  if (code === codes.businessSelectionRequired || code === codes.mobileAccessDenied) return "select-business";
  if (code === codes.unauthorized || code === codes.invalidToken) return "logout";
  if (containsAny(message, SELECT_BUSINESS_MESSAGES)) return "select-business";
  if (containsAny(message, LOGOUT_MESSAGES)) return "logout";
  return null;
}

function readRefusal(body: unknown): { code?: string; message?: string } {
  if (typeof body !== "object" || body === null || Array.isArray(body)) return {};
  const { error, code, message } = body as Record<string, unknown>;
  return { code: filledText(error) ?? filledText(code), message: filledText(message) };
}

function filledText(value: unknown): string | undefined {
  return typeof value === "string" ? value.trim() || undefined : undefined;
}

/** Ignores zero-width non-joiners, because the server's messages do not always contain them. */
function containsAny(message: string | undefined, sentences: string[]): boolean {
  const plain = (text: string) => text.replaceAll("\u200c", "");
  return message !== undefined && sentences.some((sentence) => plain(message).includes(plain(sentence)));
}
