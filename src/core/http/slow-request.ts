import { type ApiResult, asResult, noReply } from "./api";
import { getAuthHeaders } from "./authorized-fetch";
import { fetchReply } from "./fetch-reply";
import { API_URL } from "./server-address";

type SlowRequest = RequestInit & {
  /** Runs when the session has been read and nothing has left yet: throws when the request is no longer wanted. */
  beforeSend?: () => void;
  limitMs?: number;
};

/** Reading pictures and voice, and making pictures, takes long: here is no time limit but the caller's. */
export async function slowRequest(
  path: string,
  { beforeSend, limitMs, ...init }: SlowRequest,
): Promise<ApiResult<unknown>> {
  const headers = await getAuthHeaders();
  beforeSend?.();
  const type = typeof init.body === "string" ? { "Content-Type": "application/json" } : undefined;
  try {
    const request = { ...init, headers: { ...headers, ...type } };
    return asResult(await fetchReply(`${API_URL}${path}`, request, limitMs));
  } catch (failure) {
    if (init.signal?.aborted) throw failure;
    return noReply(failure);
  }
}
