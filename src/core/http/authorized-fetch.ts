import { ADMIN_CLIENT_HEADER, ADMIN_CLIENT_MOBILE, ADMIN_INSTALL_HEADER } from "@/domain/session/classify";
import { logWarning } from "../log";
import { getStoredAuthToken } from "../session/token-storage";
import { fetchReply, type ServerReply } from "./fetch-reply";
import { getInstallId } from "./install-id";
import { handleAdminSessionResponse } from "./session-reaction";

const REQUEST_TIMEOUT_MS = 90_000;

export const getStoredToken = getStoredAuthToken;

/** Returns the session headers, for requests that cannot go through `authorizedFetch`. */
export async function getAuthHeaders(token?: string | null): Promise<Record<string, string>> {
  const bearer = token ?? (await getStoredToken());
  return bearer ? { Authorization: `Bearer ${bearer}`, [ADMIN_CLIENT_HEADER]: ADMIN_CLIENT_MOBILE } : {};
}

/** Sends a request as the signed-in user, unless `init` has its own `Authorization` header. */
export async function authorizedFetch(url: string, init: RequestInit = {}): Promise<ServerReply> {
  const headers = await withSessionHeaders(init.headers);
  const reply = await fetchReply(url, { ...init, headers }, REQUEST_TIMEOUT_MS);
  if (reply.status === 401 || reply.status === 403) {
    const sentToken = headers.get("Authorization")?.replace("Bearer ", "") ?? null;
    handleAdminSessionResponse(reply, sentToken).catch((error) =>
      logWarning("Reaction to a refused request failed:", error),
    );
  }
  return reply;
}

/** Opens the connection before the first request, on platforms that support it. */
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
