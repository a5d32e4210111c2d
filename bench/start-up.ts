import { type Browser, chromium } from "@playwright/test";
import { findChromium } from "../e2e/chromium";
import { writeSession } from "../e2e/session";
import { listen } from "../local-service/listen";
import { createService } from "../local-service/service";
import { emptyAppBuild, webBuild } from "./builds";
import type { Figure } from "./figure";

const ROUNDS = 15;
const PRODUCT = "قابلمه";

/** Milliseconds from navigation until there is something to press, or something with this text on it. */
async function startOnce(browser: Browser, folder: string, path = "/", text = "") {
  const service = createService();
  const { port, close } = await listen(service, 0, folder);
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  await writeSession(page, service.enter("sample shop"));
  await page.addInitScript((wanted) => {
    new MutationObserver((_, observer) => {
      const buttons = [...document.querySelectorAll("[role=tab], [role=button], button")];
      if (!buttons.some((button) => button.textContent.includes(wanted))) return;
      observer.disconnect();
      console.log("usable", performance.now());
    }).observe(document, { childList: true, subtree: true });
  }, text);
  const usable = page.waitForEvent("console", (message) => message.text().startsWith("usable"));
  await page.goto(`http://localhost:${port}${path}`);
  const milliseconds = Number((await usable).text().split(" ")[1]);
  await context.close();
  await close();
  return milliseconds;
}

/** The apps take turns, and the fastest start of each counts: the others waited for the machine's other work. */
export async function startUp(): Promise<Figure[]> {
  const [app, empty] = [await webBuild(), await emptyAppBuild()];
  const browser = await chromium.launch({
    executablePath: findChromium(),
    // Else the debugger that drives the browser makes it read the whole script a second time.
    args: ["--js-flags=--no-enable-lazy-source-positions"],
  });
  const fastest = { app: Infinity, products: Infinity, empty: Infinity };
  for (let round = 0; round < ROUNDS; round++) {
    fastest.app = Math.min(fastest.app, await startOnce(browser, app));
    fastest.empty = Math.min(fastest.empty, await startOnce(browser, empty));
    fastest.products = Math.min(fastest.products, await startOnce(browser, app, "/manage", PRODUCT));
  }
  await browser.close();
  return [
    { name: "start to the first usable screen", value: fastest.app, unit: "ms" },
    { name: "start to the first product rows", value: fastest.products, unit: "ms" },
    { name: "start of an empty app", value: fastest.empty, unit: "ms" },
    { name: "start, compared with an empty app", value: fastest.app / fastest.empty, unit: "times" },
    { name: "first product rows, compared with it", value: fastest.products / fastest.empty, unit: "times" },
  ];
}
