import { NetworkRequestError } from "@/core/errors";
import { asResult, noReply } from "@/core/http/api";
import { getAuthHeaders, parseJson } from "@/core/http/authorized-fetch";
import { type Reply, readReply } from "@/core/http/reply";
import { API_URL } from "@/core/http/server-address";
import type { Read } from "@/core/http/shape";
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

/** Sends a request for the business in which it began. Pictures take their time: there is no limit. */
export async function sendToStudio<T>(
  path: string,
  options: RequestInit,
  fallback: string,
  read: Read<T>,
): Promise<Reply<T>> {
  const failIfLeft = guardBusiness();
  const headers = await getAuthHeaders();
  failIfLeft();
  const type = typeof options.body === "string" ? { "Content-Type": "application/json" } : undefined;
  const send = async () => {
    const response = await fetch(`${API_URL}${path}`, { ...options, headers: { ...headers, ...type } });
    const { ok, status } = response;
    return asResult({ ok, status, body: parseJson(await response.text()) });
  };
  const result = await send().catch((cause) => noReply(new NetworkRequestError("offline", { cause })));
  failIfLeft();
  return readReply(result, fallback, read);
}

export const fetchStudio = async <T>(path: string, options: RequestInit, fallback: string, read: Read<T>) =>
  (await sendToStudio(path, options, fallback, read)).payload;
