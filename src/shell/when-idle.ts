/** Do not wait longer than this, because an animation can keep a slow phone from ever being idle. */
const LONGEST_WAIT_MS = 1000;

/** Calls `run` once the app is idle. Returns a function that cancels this. */
export function whenIdle(run: () => void): () => void {
  if (typeof globalThis.requestIdleCallback === "function") {
    const request = globalThis.requestIdleCallback(run, { timeout: LONGEST_WAIT_MS });
    return () => globalThis.cancelIdleCallback(request);
  }
  const timer = setTimeout(run, 1);
  return () => clearTimeout(timer);
}
