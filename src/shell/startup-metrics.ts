type StartupRecord = { label: string; ttiMs: number; measuredAt: string };
declare global {
  var __PARMEL_STARTUP_METRICS__: StartupRecord[] | undefined;
}

const now = () => globalThis.performance?.now?.() ?? Date.now();
const startedAt = now();
let measured = false;

/** One record a start, for whoever inspects the running app. */
export function markStartupInteractive(label: string) {
  if (measured) return;
  const record = {
    label,
    ttiMs: Math.max(0, Math.round(now() - startedAt)),
    measuredAt: new Date().toISOString(),
  };
  globalThis.__PARMEL_STARTUP_METRICS__ = [...(globalThis.__PARMEL_STARTUP_METRICS__ ?? []), record];
  measured = true;
}

/** Something that moves on the screen can keep a slow phone from ever being idle. */
const LONGEST_WAIT_MS = 1000;

/** Runs this once the app is idle; gives the way to call it off. */
export function whenIdle(run: () => void): () => void {
  if (typeof globalThis.requestIdleCallback === "function") {
    const request = globalThis.requestIdleCallback(run, { timeout: LONGEST_WAIT_MS });
    return () => globalThis.cancelIdleCallback(request);
  }
  const timer = setTimeout(run, 1);
  return () => clearTimeout(timer);
}
