/*
 * Checks the path of a site preview: how an address becomes a target, how a ticket is added to it,
 * how the page around the iframe talks to the app, and how the app's state reacts. The page's
 * script is run for real in the test's DOM, with fake timers and a stub for the native bridge that
 * records the type of each message.
 */
import { sitePreviewPage } from "./site-preview-page";
import {
  originOf,
  resolveSitePreview,
  STOREFRONT_BASE_URL,
  sitePreviewUrl,
  standaloneSitePreview,
  storefrontAssetUrl,
} from "./site-preview-target";
import { afterMessage, mayLoad, type SitePreview } from "./use-site-preview";

test("a local storefront is framed by a local page; what is no address has no preview", () => {
  // The URL keeps its spelling, while the origin is lowercased, since origins are later compared
  // as plain strings.
  expect(resolveSitePreview("HTTP://Shop.test:3000/p?x=1")).toEqual({
    url: "HTTP://Shop.test:3000/p?x=1",
    origin: "http://shop.test:3000",
    parentOrigin: "http://localhost",
  });
  expect(resolveSitePreview("preview")).toBeNull();
  expect(standaloneSitePreview()?.parentOrigin).toBe(originOf(STOREFRONT_BASE_URL));
  expect(["/a.png", "https://x.ir/a.png", "a.png", ""].map(storefrontAssetUrl)).toEqual([
    `${STOREFRONT_BASE_URL}/a.png`,
    "https://x.ir/a.png",
    null,
    null,
  ]);
});

/**
 * A ticket needs exactly 43 characters after its only dot. The rejected cases have an empty first
 * part, 44 characters, a "=" among the 43, and a second dot.
 */
const SECRET = "x".repeat(43);
test.each([
  [`a-_1.${SECRET}`, true],
  [`.${SECRET}`, false],
  [`a.${SECRET}x`, false],
  [`a.${SECRET.slice(1)}=`, false],
  [`a.b.${SECRET}`, false],
])("the ticket %s makes a link: %s", (ticket, isTicket) => {
  const target = { url: "https://s.ir/p", origin: "https://s.ir", parentOrigin: "https://p.ir" };
  expect(sitePreviewUrl(target, ticket)).toBe(isTicket ? `https://s.ir/p#ticket=${ticket}` : null);
});

describe("the page around the preview", () => {
  const ORIGIN = "https://s.ir";
  let told: string[];
  let frame: Window;

  beforeEach(() => {
    jest.useFakeTimers();
    told = [];
    Object.assign(window, {
      ReactNativeWebView: { postMessage: (text: string) => told.push(JSON.parse(text).type) },
    });
    const html = sitePreviewPage({ previewUrl: "about:blank#</script>", previewOrigin: ORIGIN });
    expect(html.match(/<\/script>/g)).toHaveLength(1);
    // The script looks up the iframe as soon as it runs, so the element must exist first.
    document.body.innerHTML = "<iframe></iframe>";
    new Function(html.split(/<\/?script>/)[1])();
    frame = document.querySelector("iframe")?.contentWindow as Window;
    frame.postMessage = jest.fn();
  });
  afterEach(() => jest.useRealTimers());

  // The defaults are evaluated on each call, so `frame` is the window made for the current test.
  const say = (type: string, { origin = ORIGIN, source = frame } = {}) =>
    window.dispatchEvent(new MessageEvent("message", { data: { type }, origin, source }));

  test("listens to the preview alone, and passes on what breaks after it was ready", () => {
    say("READY", { origin: "https://evil.ir" });
    say("READY", { source: window });
    expect(told).toEqual([]);
    // PONG already settles the page as READY, so the READY after it is dropped. PREVIEW_ERROR
    // still gets through, because it reopens the settled state.
    say("PONG");
    say("READY");
    say("PREVIEW_ERROR");
    expect(told).toEqual(["READY", "PREVIEW_ERROR"]);
  });

  test("gives up after a hundred questions", () => {
    // One ping every 300 ms makes 100 pings in 30 seconds, which is still within the limit. The
    // next tick reports TIMEOUT and stops the timer, so the count stays at 100.
    jest.advanceTimersByTime(30_000);
    expect(told).toEqual([]);
    jest.advanceTimersByTime(60_000);
    expect(told).toEqual(["TIMEOUT"]);
    expect(frame.postMessage).toHaveBeenCalledTimes(100);
  });
});

test("a shown site stays on its own pages, and fails when it says so", () => {
  const shown: SitePreview = {
    status: "frame",
    html: "",
    baseUrl: "https://p.ir",
    origin: "https://s.ir",
    ready: false,
  };
  const addresses = ["about:blank", "https://S.ir/cart", "https://p.ir/", "https://s.ir.evil.ir/", "tel:110"];
  expect(addresses.map((address) => mayLoad(shown, address))).toEqual([true, true, true, false, false]);
  expect(mayLoad({ status: "loading" }, "about:blank")).toBe(false);
  expect(afterMessage(shown, '{"type":"READY"}')).toEqual({ ...shown, ready: true });
  // `toBe` requires the same object, so a message that can't be read causes no state change.
  expect(afterMessage(shown, "no JSON")).toBe(shown);
  expect(afterMessage(shown, '{"type":"TIMEOUT"}').status).toBe("failed");
});
