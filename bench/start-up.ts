import { type Browser, chromium } from "@playwright/test";
import { findChromium } from "../e2e/chromium";
import { writeSession } from "../e2e/session";
import { listen } from "../local-service/listen";
import { createService } from "../local-service/service";
import { emptyAppBuild, webBuild } from "./builds";
import { type Figure, median } from "./figure";

const ROUNDS = 9;

/** Milliseconds from navigation until there is something to press. */
async function startOnce(browser: Browser, folder: string) {
  const service = createService();
  const { port, close } = await listen(service, 0, folder);
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  await writeSession(page, service.enter("sample shop"));
  await page.addInitScript(() => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector("[role=tab], [role=button], button")) return;
      observer.disconnect();
      performance.mark("usable");
    }).observe(document, { childList: true, subtree: true });
  });
  await page.goto(`http://localhost:${port}/`);
  const usable = await page.waitForFunction(() => performance.getEntriesByName("usable")[0]?.startTime);
  const milliseconds = await usable.jsonValue();
  await context.close();
  await close();
  return milliseconds ?? Number.NaN;
}

/** The app and an empty one take turns, so that a busy machine slows both. */
export async function startUp(): Promise<Figure[]> {
  const [app, empty] = [await webBuild(), await emptyAppBuild()];
  const browser = await chromium.launch({ executablePath: findChromium() });
  const times = { app: [] as number[], empty: [] as number[] };
  for (let round = 0; round < ROUNDS; round++) {
    times.app.push(await startOnce(browser, app));
    times.empty.push(await startOnce(browser, empty));
  }
  await browser.close();
  const [own, least] = [median(times.app), median(times.empty)];
  return [
    { name: "start to the first usable screen", value: own, unit: "ms" },
    { name: "the same, of an empty app", value: least, unit: "ms" },
    { name: "start, compared with an empty app", value: own / least, unit: "times" },
  ];
}
