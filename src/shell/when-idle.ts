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
