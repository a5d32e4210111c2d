declare global {
  var openRequests: number;
  /** Opens another screen without reloading the app. */
  var goTo: (address: string) => void;
  /** Waits until the text on the screen no longer changes and no request is pending, but at most until `end`. */
  var untilRest: (end: number) => Promise<void>;
}

/** Runs in the page before the app starts, and defines the globals above for tests that visit many screens in a row. */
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
      // biome-ignore lint/performance/useDomNodeTextContent: `textContent` would include the hidden tabs
      const now = document.body.innerText;
      if (now !== text || globalThis.openRequests > 0) restsSince = performance.now();
      text = now;
    }
  };
}
