import { type Reply, readReply } from "@/core/http/reply";
import type { Read } from "@/core/http/shape";
import { slowRequest } from "@/core/http/slow-request";
import { useBusinessStore } from "@/core/session/business-store";

/** Remembers the current business. The returned function throws if the user has switched business since. */
export function guardBusiness(): () => void {
  const businessId = useBusinessStore.getState().currentBusinessId;
  return () => {
    if (useBusinessStore.getState().currentBusinessId !== businessId) {
      throw new Error("فروشگاه تغییر کرده است؛ دوباره تلاش کنید.");
    }
  };
}

/** Sends a request for the current business. Throws if the user switches business before the reply arrives. */
export async function sendToStudio<T>(
  path: string,
  options: RequestInit,
  fallback: string,
  read: Read<T>,
): Promise<Reply<T>> {
  const assertSameBusiness = guardBusiness();
  const result = await slowRequest(path, { ...options, beforeSend: assertSameBusiness });
  const reply = readReply(result, fallback, read);
  assertSameBusiness();
  return reply;
}

export const fetchStudio = async <T>(path: string, options: RequestInit, fallback: string, read: Read<T>) =>
  (await sendToStudio(path, options, fallback, read)).payload;
