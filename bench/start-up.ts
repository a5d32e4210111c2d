import { type Browser, chromium } from "@playwright/test";
import { findChromium } from "../e2e/chromium";
import { writeSession } from "../e2e/session";
import { listen } from "../local-service/listen";
import { createService } from "../local-service/service";
import { emptyAppBuild, webBuild } from "./builds";
import type { Figure } from "./figure";

const ROUNDS = 15;
const PRODUCT = "قابلمه";

type Start = {
  folder: string;
  isSignedOut?: boolean;
  path?: string;
  text?: string;
  kept?: Record<string, string>;
};

async function openPage(browser: Browser, { folder, kept = {}, isSignedOut }: Start) {
  const service = createService();
  const { port, close } = await listen(service, 0, folder);
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  const session = service.enter("sample shop");
  if (!isSignedOut) await writeSession(page, { ...session, local: { ...kept, ...session.local } });
  const leave = async () => {
    await context.close();
    await close();
  };
  return { page, address: `http://localhost:${port}`, leave };
}

/** Returns what the app has stored by the end of its first start. A user's later starts begin with this data. */
async function keptByFirstStart(browser: Browser, folder: string) {
  const { page, address, leave } = await openPage(browser, { folder });
  await page.goto(address, { waitUntil: "networkidle" });
  await page.getByRole("tab").first().waitFor();
  const kept = await page.evaluate(() => ({ ...localStorage }));
  await leave();
  return kept;
}

/** Returns the milliseconds from navigation until there is a button or tab, or one with `start.text` if that is set. */
async function startOnce(browser: Browser, start: Start) {
  const { page, address, leave } = await openPage(browser, start);
  await page.addInitScript((wanted) => {
    new MutationObserver((_, observer) => {
      const buttons = [...document.querySelectorAll("[role=tab], [role=button], button")];
      if (!buttons.some((button) => button.textContent.includes(wanted))) return;
      observer.disconnect();
      console.log("usable", performance.now());
    }).observe(document, { childList: true, subtree: true });
  }, start.text ?? "");
  const usable = page.waitForEvent("console", (message) => message.text().startsWith("usable"));
  await page.goto(`${address}${start.path ?? "/"}`);
  const milliseconds = Number((await usable).text().split(" ")[1]);
  await leave();
  return milliseconds;
}

/**
 * Measures all kinds of start in turn, several times. Only the fastest of each kind counts: the others were delayed by
 * other work on the machine.
 */
export async function startUp(): Promise<Figure[]> {
  const [app, empty] = [await webBuild(), await emptyAppBuild()];
  const browser = await chromium.launch({
    executablePath: findChromium(),
    // Without this flag, the debugger that controls the browser makes it parse the whole script a second time.
    args: ["--js-flags=--no-enable-lazy-source-positions"],
  });
  const kept = await keptByFirstStart(browser, app);
  const starts = {
    empty: { folder: empty },
    "signed out": { folder: app, isSignedOut: true },
    app: { folder: app, kept },
    "signed in just now": { folder: app },
    products: { folder: app, kept, path: "/manage", text: PRODUCT },
  };
  const times = new Map<string, number[]>(Object.keys(starts).map((name) => [name, []]));
  for (let round = 0; round < ROUNDS; round++)
    for (const [name, start] of Object.entries(starts))
      times.get(name)?.push(await startOnce(browser, start));
  await browser.close();

  const fastest = (name: keyof typeof starts) => Math.min(...(times.get(name) ?? []));
  const compared = (name: keyof typeof starts) => fastest(name) / fastest("empty");
  return [
    { name: "start to the sign-in", value: fastest("signed out"), unit: "ms" },
    { name: "start to the home tab", value: fastest("app"), unit: "ms" },
    { name: "the first start after signing in", value: fastest("signed in just now"), unit: "ms" },
    { name: "start to the first product rows", value: fastest("products"), unit: "ms" },
    { name: "start of an empty app", value: fastest("empty"), unit: "ms" },
    { name: "sign-in, compared with an empty app", value: compared("signed out"), unit: "times" },
    { name: "home tab, compared with it", value: compared("app"), unit: "times" },
    { name: "first product rows, compared with it", value: compared("products"), unit: "times" },
  ];
}
