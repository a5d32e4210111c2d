type StartupRecord = { label: string; ttiMs: number; measuredAt: string };
declare global {
  var __PARMEL_STARTUP_METRICS__: StartupRecord[] | undefined;
}

const now = () => globalThis.performance?.now?.() ?? Date.now();
const startedAt = now();
let measured = false;

/** Records how long the app took to start, once per start, in a global variable for debugging. */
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
