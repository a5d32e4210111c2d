declare global {
  var openRequests: number;
  /** Goes to another screen without loading the app anew. */
  var goTo: (address: string) => void;
  /** Waits until the words on the screen stay and nothing is asked for, or the time is over. */
  var untilRest: (end: number) => Promise<void>;
}

/** Runs in the page before the app does, for tests that look at one screen after the other. */
export function prepareWalk() {
  const REST_MS = 100;
  const send = globalThis.fetch;
  globalThis.openRequests = 0;
  globalThis.fetch = async (...request) => {
    globalThis.openRequests++;
    try {
      return await send(...request);
    } finally {
      globalThis.openRequests--;
    }
  };
  globalThis.goTo = (address) => {
    history.pushState(null, "", address);
    dispatchEvent(new PopStateEvent("popstate"));
  };
  globalThis.untilRest = async (end) => {
    let restsSince = performance.now();
    let text = "";
    while (performance.now() < Math.min(end, restsSince + REST_MS)) {
      await new Promise((done) => setTimeout(done, 20));
      // biome-ignore lint/performance/useDomNodeTextContent: other tabs stay in the page, out of sight
      const now = document.body.innerText;
      if (now !== text || globalThis.openRequests > 0) restsSince = performance.now();
      text = now;
    }
  };
}
