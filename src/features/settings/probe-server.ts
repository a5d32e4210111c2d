import { NetworkRequestError } from "@/core/errors";
import { fetchReply } from "@/core/http/fetch-reply";

const TIMEOUT_MS = 8000;

export type ProbeResult = { state: "ok"; ms: number } | { state: "failed"; reason: string };

/** Checks whether a server responds. Sends no session token, since another server may have issued it. */
export async function probeServer(baseUrl: string): Promise<ProbeResult> {
  const startedAt = Date.now();
  try {
    const { ok, status } = await fetchReply(`${baseUrl}/health`, {}, TIMEOUT_MS);
    return ok ? { state: "ok", ms: Date.now() - startedAt } : { state: "failed", reason: `پاسخ ${status}` };
  } catch (error) {
    const isLate = error instanceof NetworkRequestError && error.kind === "timeout";
    return { state: "failed", reason: isLate ? "پاسخی نیامد" : "به این آدرس وصل نشد" };
  }
}
