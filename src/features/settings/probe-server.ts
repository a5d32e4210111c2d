const TIMEOUT_MS = 8000;

export type ProbeResult = { state: "ok"; ms: number } | { state: "failed"; reason: string };

/** Asks a server whether it is there: without the session, which belongs to another one. */
export async function probeServer(baseUrl: string): Promise<ProbeResult> {
  const startedAt = Date.now();
  const controller = new AbortController();
  const timer = setTimeout(() => controller.abort(), TIMEOUT_MS);
  try {
    const { ok, status } = await fetch(`${baseUrl}/health`, { signal: controller.signal });
    return ok ? { state: "ok", ms: Date.now() - startedAt } : { state: "failed", reason: `پاسخ ${status}` };
  } catch {
    return {
      state: "failed",
      reason: controller.signal.aborted ? "پاسخی نیامد" : "به این آدرس وصل نشد",
    };
  } finally {
    clearTimeout(timer);
  }
}
