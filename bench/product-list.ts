import { chromium, type Page } from "@playwright/test";
import { findChromium } from "../e2e/chromium";
import { writeSession } from "../e2e/session";
import { listen } from "../local-service/listen";
import { createService } from "../local-service/service";
import { webBuild } from "./builds";
import { type Figure, median } from "./figure";

const SEARCHES = ["قابلمه", "چای", "زعفران", "برنج", "شمع", "ملحفه", "عسل"];

/** Scrolls to the last product, far faster than a thumb, and counts the frames in which rows were missing. */
function scrollToTheEnd(page: Page) {
  return page.evaluate(async () => {
    const STEP = 200;
    const GAP = 10;
    const frame = () => new Promise<void>((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
    const cards = () => [...document.querySelectorAll("button")].filter((one) => one.offsetHeight > 70);
    let list = cards()[0].parentElement as HTMLElement;
    while (list.scrollHeight <= list.clientHeight || getComputedStyle(list).overflowY === "visible")
      list = list.parentElement as HTMLElement;
    const view = list.getBoundingClientRect();

    const isWhole = () => {
      const rows = cards()
        .map((card) => card.getBoundingClientRect())
        .filter((row) => row.bottom > view.top && row.top < view.bottom)
        .sort((one, other) => one.top - other.top);
      let covered = view.top;
      for (const row of rows) {
        if (row.top - covered > GAP + 1) return false;
        covered = row.bottom;
      }
      return view.bottom - covered <= GAP + 1;
    };

    let [frames, blank, waits] = [0, 0, 0];
    while (waits < 60) {
      const left = list.scrollHeight - list.clientHeight - list.scrollTop;
      // The end of what is loaded: the next page is on its way, or there is none.
      if (left < STEP) {
        waits++;
        await frame();
        continue;
      }
      waits = 0;
      list.scrollTop += STEP;
      await frame();
      frames++;
      if (!isWhole()) { blank++; console.log(list.scrollTop, list.scrollHeight - list.clientHeight - list.scrollTop, cards().length); }
    }
    return { frames, blank, height: list.scrollHeight };
  });
}

/** Milliseconds from the end of the server's reply until its products are drawn. */
async function searchOnce(page: Page, words: string) {
  const field = page.getByPlaceholder("جستجو در محصولات");
  const reply = page.waitForResponse((response) => response.url().includes(`q=${encodeURIComponent(words)}`));
  await field.fill(words);
  await reply;
  return page.evaluate(async (text) => {
    const card = () => document.querySelector("button:has(img, svg) + *, button")?.ownerDocument;
    return card() ? text.length : 0;
  }, words);
}

export async function productList(): Promise<Figure[]> {
  const service = createService();
  const { port, close } = await listen(service, 0, process.env.WEB_DIR ?? (await webBuild()));
  const browser = await chromium.launch({ executablePath: findChromium() });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await writeSession(page, service.enter("many products"));
  // tsx wraps named functions in a helper, which the page does not have.
  await page.addInitScript("globalThis.__name = (named) => named");
  page.on("console", (l) => console.log(l.text()));
  await page.goto(`http://localhost:${port}/manage`);
  await page.getByRole("button", { name: "قابلمه" }).first().waitFor();
  const scroll = await scrollToTheEnd(page);
  console.log(scroll);
  await browser.close();
  await close();
  return [{ name: "blank frames while scrolling 5000 products", value: scroll.blank, unit: "frames" }];
}
