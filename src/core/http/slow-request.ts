import { NetworkRequestError } from "../errors";
import { type ApiResult, asResult, noReply } from "./api";
import { getAuthHeaders, parseJson } from "./authorized-fetch";
import { API_URL } from "./server-address";

type SlowRequest = RequestInit & {
  /** Runs when the session has been read and nothing has left yet: throws when the request is no longer wanted. */
  beforeSend?: () => void;
};

/** Reading pictures and voice, and making pictures, takes longer than the usual limit: here there is none. */
export async function slowRequest(
  path: string,
  { beforeSend, ...init }: SlowRequest,
): Promise<ApiResult<unknown>> {
  const headers = await getAuthHeaders();
  beforeSend?.();
  const type = typeof init.body === "string" ? { "Content-Type": "application/json" } : undefined;
  try {
    const response = await fetch(`${API_URL}${path}`, { ...init, headers: { ...headers, ...type } });
    const { ok, status } = response;
    return asResult({ ok, status, body: parseJson(await response.text()) });
  } catch (cause) {
    if (init.signal?.aborted) throw cause;
    return noReply(new NetworkRequestError("offline", { cause }));
  }
}
