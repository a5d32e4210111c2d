import { type ApiResult, asResult, noReply } from "./api";
import { getAuthHeaders } from "./authorized-fetch";
import { fetchReply } from "./fetch-reply";
import { API_URL } from "./server-address";

type SlowRequest = RequestInit & {
  /** Called after the session token is read, just before sending. Must throw if the request is no longer wanted. */
  beforeSend?: () => void;
  limitMs?: number;
};

/** For slow requests, such as analysing pictures or speech, or generating pictures. No timeout without `limitMs`. */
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
