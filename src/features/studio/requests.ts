import { type Reply, readReply } from "@/core/http/reply";
import type { Read } from "@/core/http/shape";
import { slowRequest } from "@/core/http/slow-request";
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

/** Sends a request for the business in which it began. */
export async function sendToStudio<T>(
  path: string,
  options: RequestInit,
  fallback: string,
  read: Read<T>,
): Promise<Reply<T>> {
  const failIfLeft = guardBusiness();
  const result = await slowRequest(path, { ...options, beforeSend: failIfLeft });
  const reply = readReply(result, fallback, read);
  failIfLeft();
  return reply;
}

export const fetchStudio = async <T>(path: string, options: RequestInit, fallback: string, read: Read<T>) =>
  (await sendToStudio(path, options, fallback, read)).payload;
