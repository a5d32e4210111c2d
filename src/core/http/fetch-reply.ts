import { NetworkRequestError } from "../errors";

export type ServerReply = {
  ok: boolean;
  status: number;
  body: unknown;
  /** The `Date` header: when the reply was sent, by the service's clock. */
  date?: string | null;
};

/**
 * Sends a request and waits for the complete reply, body included, for at most `limitMs`. If none arrives, throws a
 * `NetworkRequestError`, or the original error if the caller aborted the request.
 */
export async function fetchReply(
  url: string,
  { signal, ...init }: RequestInit,
  limitMs?: number,
): Promise<ServerReply> {
  const controller = new AbortController();
  const abort = () => controller.abort();
  if (signal?.aborted) abort();
  else signal?.addEventListener("abort", abort);
  let isLate = false;
  const giveUp = () => {
    isLate = true;
    abort();
  };
  const timer = limitMs === undefined ? undefined : setTimeout(giveUp, limitMs);

  try {
    const response = await fetch(url, { ...init, signal: controller.signal });
    const { ok, status } = response;
    const text = await response.text();
    const isJson = response.headers.get("Content-Type")?.includes("application/json");
    return { ok, status, body: isJson ? parseJson(text) : text, date: response.headers.get("Date") };
  } catch (cause) {
    if (!isLate && signal?.aborted) throw cause;
    throw new NetworkRequestError(isLate ? "timeout" : "offline", { cause });
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener("abort", abort);
  }
}

/** Returns invalid JSON, such as a truncated reply, as text. Callers that expect a record treat text as a failure. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
