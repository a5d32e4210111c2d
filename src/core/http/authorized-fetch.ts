import { ADMIN_CLIENT_HEADER, ADMIN_CLIENT_MOBILE, ADMIN_INSTALL_HEADER } from "@/domain/session/classify";
import { NetworkRequestError } from "../errors";
import { logWarning } from "../log";
import { getStoredAuthToken } from "../session/token-storage";
import { getInstallId } from "./install-id";
import { handleAdminSessionResponse } from "./session-reaction";

const REQUEST_TIMEOUT_MS = 90_000;

export const getStoredToken = getStoredAuthToken;

/** The session headers, for requests that cannot go through `authorizedFetch`. */
export async function getAuthHeaders(token?: string | null): Promise<Record<string, string>> {
  const bearer = token ?? (await getStoredToken());
  return bearer ? { Authorization: `Bearer ${bearer}`, [ADMIN_CLIENT_HEADER]: ADMIN_CLIENT_MOBILE } : {};
}

export type ServerReply = { ok: boolean; status: number; body: unknown };

/** Sends a request as the signed-in user. The time limit covers the whole reply, to its last byte. */
export async function authorizedFetch(url: string, init: RequestInit = {}): Promise<ServerReply> {
  const headers = await withSessionHeaders(init.headers);
  const callerSignal = init.signal;
  const controller = new AbortController();
  const abort = () => controller.abort();
  if (callerSignal?.aborted) abort();
  else callerSignal?.addEventListener("abort", abort);
  let timedOut = false;
  const timer = setTimeout(() => {
    timedOut = true;
    abort();
  }, REQUEST_TIMEOUT_MS);

  try {
    const response = await fetch(url, { ...init, headers, signal: controller.signal });
    const { ok, status } = response;
    const text = await response.text();
    const body = response.headers.get("Content-Type")?.includes("application/json") ? parseJson(text) : text;
    if (status === 401 || status === 403) {
      const sentToken = headers.get("Authorization")?.replace("Bearer ", "") ?? null;
      handleAdminSessionResponse({ status, body }, sentToken).catch((error) =>
        logWarning("Reaction to a refused request failed:", error),
      );
    }
    return { ok, status, body };
  } catch (cause) {
    if (timedOut) throw new NetworkRequestError("timeout", { cause });
    if (callerSignal?.aborted) throw cause;
    throw new NetworkRequestError("offline", { cause });
  } finally {
    clearTimeout(timer);
    callerSignal?.removeEventListener("abort", abort);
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

/** Opens the connection ahead of the first request, where the platform can. */
authorizedFetch.preconnect = (...args: unknown[]) => {
  (fetch as { preconnect?: (...args: unknown[]) => void }).preconnect?.(...args);
};

async function withSessionHeaders(callerHeaders: RequestInit["headers"]): Promise<Headers> {
  const headers = new Headers(callerHeaders);
  if (!headers.has("Authorization")) {
    for (const [name, value] of Object.entries(await getAuthHeaders())) {
      if (!headers.has(name)) headers.set(name, value);
    }
  }
  headers.set(ADMIN_CLIENT_HEADER, ADMIN_CLIENT_MOBILE);
  const installId = await getInstallId();
  if (installId) headers.set(ADMIN_INSTALL_HEADER, installId);
  else headers.delete(ADMIN_INSTALL_HEADER);
  return headers;
}
