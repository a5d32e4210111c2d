import { asRecord } from "@/core/errors";
import { getAuthHeaders } from "@/core/http/authorized-fetch";
import { API_URL } from "@/core/http/server-address";
import { useBusinessStore } from "@/core/session/business-store";

/** Remembers the business that a request is for; the function fails once the user has left it. */
export function guardBusiness(): () => void {
  const businessId = useBusinessStore.getState().currentBusinessId;
  return () => {
    if (useBusinessStore.getState().currentBusinessId !== businessId) {
      throw new Error("فروشگاه تغییر کرده است؛ دوباره تلاش کنید.");
    }
  };
}

export function parseResponseMessage(body: unknown, fallback: string): string {
  const { message, error } = asRecord(body) ?? {};
  const told = [message, error].find((text) => typeof text === "string" && text.trim() !== "");
  return (told as string | undefined) ?? fallback;
}

async function request(path: string, options: RequestInit) {
  const failIfLeft = guardBusiness();
  const headers = await getAuthHeaders();
  failIfLeft();
  const type = typeof options.body === "string" ? { "Content-Type": "application/json" } : undefined;
  const response = await fetch(`${API_URL}${path}`, { ...options, headers: { ...headers, ...type } });
  const body: unknown = await response.json().catch(() => null);
  return { isOk: response.ok, body, failIfLeft };
}

/** The payload of a studio reply. Every failure carries the sentence to show. */
export async function fetchStudioPayload(
  path: string,
  options: RequestInit,
  fallback: string,
): Promise<unknown> {
  const { isOk, body, failIfLeft } = await request(path, options);
  const reply = asRecord(body);
  if (!isOk || !reply || reply.success === false || reply.payload === undefined) {
    throw new Error(parseResponseMessage(body, fallback));
  }
  failIfLeft();
  return reply.payload;
}

/** The whole body of a reply, for callers that look for their data in it themselves. */
export async function fetchStudioJson(
  path: string,
  options: RequestInit,
  fallback: string,
): Promise<unknown> {
  const { isOk, body, failIfLeft } = await request(path, options);
  failIfLeft();
  if (!isOk || asRecord(body)?.success === false) throw new Error(parseResponseMessage(body, fallback));
  return body;
}
