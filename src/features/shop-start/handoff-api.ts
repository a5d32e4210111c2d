import { asResult, noReply } from "@/core/http/api";
import { fetchReply } from "@/core/http/fetch-reply";
import { getInstallId } from "@/core/http/install-id";
import { readReply } from "@/core/http/reply";
import { API_URL } from "@/core/http/server-address";
import type { Read } from "@/core/http/shape";
import { ADMIN_CLIENT_HEADER, ADMIN_CLIENT_MOBILE, ADMIN_INSTALL_HEADER } from "@/domain/session/classify";
import { readExchange, readPeek } from "./records";

export const HANDOFF_INVALID_CODE = "HANDOFF_INVALID";

/** Exchanges the web panel's one-time code for a session. */
export const exchangeHandoffCode = (code: string) =>
  publicHandoffPost("exchange", code, 20_000, readExchange);

/** Returns the user and the shop that the code belongs to. The code can still be used afterwards. */
export const peekHandoffCode = (code: string) => publicHandoffPost("peek", code, 10_000, readPeek);

/** Sends the request without the signed-in user's token, because the server identifies the user by the code. */
async function publicHandoffPost<T>(
  call: "exchange" | "peek",
  code: string,
  limitMs: number,
  read: Read<T>,
): Promise<T> {
  const installId = await getInstallId();
  const headers = {
    Accept: "application/json",
    "Content-Type": "application/json",
    [ADMIN_CLIENT_HEADER]: ADMIN_CLIENT_MOBILE,
    ...(installId && { [ADMIN_INSTALL_HEADER]: installId }),
  };
  const init = { method: "POST", headers, body: JSON.stringify({ code }) };
  const result = await fetchReply(`${API_URL}/v0/auth/handoff/${call}`, init, limitMs).then(
    asResult,
    noReply,
  );
  return readReply(result, "این کد دیگر کار نمی‌کند.", read).payload;
}
