import { chromium, type Page } from "@playwright/test";
import { findChromium } from "../e2e/chromium";
import { writeSession } from "../e2e/session";
import { listen } from "../local-service/listen";
import { createService } from "../local-service/service";
import { webBuild } from "./builds";
import { type Figure, median } from "./figure";

const SEARCHES = ["چای", "قابلمه", "برنج", "زعفران", "بشقاب", "ماش", "سینی"];

/** Scrolls to the last product, far faster than a thumb can, and counts the frames in which a row was missing. */
function scrollToTheEnd(page: Page) {
  return page.evaluate(async () => {
    const [STEP, GAP, FOOTER] = [200, 12, 64];
    const cards = () => [...document.querySelectorAll("button")].filter((one) => one.offsetHeight > 70);
    let list: HTMLElement = cards()[0];
    while (list.scrollHeight === list.clientHeight || getComputedStyle(list).overflowY === "visible")
      list = list.parentElement as HTMLElement;
    const view = list.getBoundingClientRect();

    const isWhole = () => {
      const rows = cards()
        .map((card) => card.getBoundingClientRect())
        .sort((one, other) => one.top - other.top);
      let covered = view.top;
      for (const { top, bottom } of rows) if (top - covered <= GAP) covered = Math.max(covered, bottom);
      return view.bottom - covered <= GAP;
    };

    let [blankFrames, waits] = [0, 0];
    while (waits < 60) {
      const isAtEnd = list.scrollHeight - list.clientHeight - list.scrollTop < STEP + FOOTER;
      // At the end, the next page may still be loading: stop only if none has appeared within 60 frames.
      waits = isAtEnd ? waits + 1 : 0;
      if (!isAtEnd) list.scrollTop += STEP;
      await new Promise<void>((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
      if (!isWhole()) blankFrames++;
    }
    list.scrollTop = 0;
    return blankFrames;
  });
}

/** Searches once, and returns the milliseconds from the end of the server's reply until its products are shown. */
async function searchOnce(page: Page, words: string) {
  const time = page.evaluate(async (text) => {
    const isDrawn = () =>
      [...document.querySelectorAll("button")]
        .find((one) => one.offsetHeight > 70)
        ?.textContent.includes(text);
    while (!isDrawn()) await new Promise(requestAnimationFrame);
    const drawn = performance.now();
    const replies = performance.getEntriesByType("resource") as PerformanceResourceTiming[];
    const reply = replies.find(({ name }) => new URL(name).searchParams.get("q") === text);
    return drawn - (reply?.responseEnd ?? Number.NaN);
  }, words);
  await page.getByPlaceholder("جستجو در محصولات").fill(words);
  return time;
}

export async function productList(): Promise<Figure[]> {
  const service = createService();
  const { port, close } = await listen(service, 0, await webBuild());
  const browser = await chromium.launch({ executablePath: findChromium() });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await writeSession(page, service.enter("many products"));
  // tsx wraps named functions in the helper `__name`, which does not exist in the page unless it is defined here.
  await page.addInitScript("globalThis.__name = (named) => named");
  await page.addInitScript("performance.setResourceTimingBufferSize(100_000)");
  await page.goto(`http://localhost:${port}/manage`);
  await page.getByRole("button", { name: "قابلمه" }).first().waitFor();
  const blankFrames = await scrollToTheEnd(page);

  await page.getByRole("button", { name: "جستجو در محصولات" }).click();
  const times: number[] = [];
  for (const words of SEARCHES) times.push(await searchOnce(page, words));
  await browser.close();
  await close();
  return [
    { name: "blank frames, scrolling 5000 products", value: blankFrames, unit: "frames" },
    { name: "a search's reply on the screen", value: median(times), unit: "ms" },
    { name: "the slowest of them", value: Math.max(...times), unit: "ms" },
  ];
}
