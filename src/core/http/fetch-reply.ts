import { NetworkRequestError } from "../errors";

export type ServerReply = {
  ok: boolean;
  status: number;
  body: unknown;
  /** When it was sent, by the clock of the service. */
  date?: string | null;
};

/**
 * Sends a request and waits for the whole reply, to its last byte, at most this long. Without one it fails with a
 * `NetworkRequestError`, unless the caller has called it off.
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

/** A reply that was cut short stays text, which no caller takes for a record. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
