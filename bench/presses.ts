import { availableParallelism } from "node:os";
import { type Browser, chromium, type Page } from "@playwright/test";
import { findChromium } from "../e2e/chromium";
import { writeSession } from "../e2e/session";
import { listen } from "../local-service/listen";
import { createService } from "../local-service/service";
import { emptyAppBuild, webBuild } from "./builds";
import type { Figure } from "./figure";

const WALKS = 64;
const SLOWER = 6;

interface Press {
  /** The name of the reported figure. In `PRESSES`, taps without a name only lead to the next tap. */
  name?: string;
  role?: "button" | "tab" | "radio";
  on: string | RegExp;
  /** The beginning of the label of an element that appears in response to the tap. */
  answer: string;
}

/** A few minutes of a shopkeeper's day. */
const PRESSES: Press[] = [
  { name: "the orders tab, first visit", role: "tab", on: "سفارشات", answer: "جستجو در سفارشات" },
  { name: "an order", on: /^سفارش [۰-۹]/, answer: "بازگشت" },
  { name: "back from the order", on: "بازگشت", answer: "جستجو در سفارشات" },
  { name: "the products tab, first visit", role: "tab", on: "ویترین", answer: "جستجو در محصولات" },
  { name: "the search of products", on: "جستجو در محصولات", answer: "بستن جستجو" },
  { name: "a product", on: "قابلمه", answer: "بستن فرم محصول" },
  { on: "بستن فرم محصول", answer: "بستن جستجو" },
  { role: "tab", on: "خانه", answer: "تغییر کسب‌وکار" },
  { name: "a new receipt", on: "ثبت دریافت", answer: "مبلغ دریافت" },
  { on: "بستن", answer: "ثبت دریافت" },
  { name: "a new sale", on: "سفارش جدید", answer: "اسکن بارکد" },
  { role: "radio", on: "شعبه پیروزی", answer: "افزودن قابلمه" },
  { name: "add to cart", on: /^افزودن قابلمه/, answer: "افزایش تعداد" },
  { name: "the cart", role: "tab", on: "سبد", answer: "پاک کردن سفارش" },
];

/** A tap that opens an empty screen in the empty app, to measure what a tap costs without any of Parmel's code. */
const BARE: Press[] = [{ on: "شروع", answer: "صفحهٔ خالی" }];

/** Taps once, and returns the milliseconds until the response is on the screen. */
async function pressOnce(page: Page, { role = "button", on, answer }: Press) {
  const time = page.evaluate(async (label) => {
    const pressed = new Promise<number>((tell) =>
      addEventListener("click", (event) => tell(event.timeStamp), { capture: true, once: true }),
    );
    const isInFront = (one: Element) => {
      const { x, y, width, height } = one.getBoundingClientRect();
      return one.contains(document.elementFromPoint(x + width / 2, y + height / 2));
    };
    const found = () => [...document.querySelectorAll(`[aria-label^="${label}"]`)];
    const start = await pressed;
    do {
      await new Promise(requestAnimationFrame);
      if (performance.now() - start > 30_000) throw new Error(`"${label}" never came.`);
    } while (!found().some(isInFront));
    await new Promise((drawn) => setTimeout(drawn));
    return performance.now() - start;
  }, answer);
  await page.getByRole(role, { name: on }).filter({ visible: true }).first().click();
  return time;
}

async function walkThrough(browser: Browser, folder: string, presses: Press[], start: string) {
  const service = createService();
  const { port, close } = await listen(service, 0, folder);
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    reducedMotion: "reduce",
  });
  const page = await context.newPage();
  await writeSession(page, service.enter("sample shop"));
  await page.addInitScript("globalThis.__name = (named) => named");
  await page.goto(`http://localhost:${port}${start}`, { waitUntil: "networkidle" });
  const processor = await context.newCDPSession(page);
  const slowDown = (rate: number) => processor.send("Emulation.setCPUThrottlingRate", { rate });
  const times: number[] = [];
  for (const press of presses) {
    // Users look at the result of a tap before they tap again.
    await page.waitForTimeout(700);
    await slowDown(SLOWER);
    times.push(await pressOnce(page, press));
    await slowDown(1);
  }
  await context.close();
  await close();
  return times;
}

/**
 * Returns the mean of the middle half of the times. Single times vary by 50 %, and this kind of average needs
 * the fewest runs to become stable.
 */
function usual(times: number[]) {
  const quarter = Math.floor(times.length / 4);
  const middle = times.toSorted((a, b) => a - b).slice(quarter, times.length - quarter);
  return middle.reduce((sum, time) => sum + time, 0) / middle.length;
}

/**
 * Measures taps on a processor throttled to the speed of a cheap phone's. A walk through all taps is mostly waiting, so
 * as many walks run in parallel as there are processors.
 */
export async function presses(): Promise<Figure[]> {
  const [app, empty] = [await webBuild(), await emptyAppBuild()];
  const browser = await chromium.launch({ executablePath: findChromium() });
  const bares: number[] = [];
  const walks: number[][] = [];
  let left = WALKS;
  const walk = async () => {
    while (left-- > 0) {
      // The tap in the empty app is quick, and measured more often, because all other taps are compared with it.
      for (let time = 0; time < 3; time++) bares.push(...(await walkThrough(browser, empty, BARE, "/")));
      walks.push(await walkThrough(browser, app, PRESSES, "/dashboard"));
    }
  };
  await Promise.all(Array.from({ length: availableParallelism() }, walk));
  await browser.close();
  const bare = usual(bares);
  const times = PRESSES.map((_, index) => usual(walks.map((walked) => walked[index])));
  const named = PRESSES.flatMap(({ name }, index) => (name ? [{ name, time: times[index] }] : []));
  const longest = Math.max(...named.map(({ time }) => time));
  return [
    ...named.map(({ name, time }) => ({ name: `press: ${name}`, value: time, unit: "ms" })),
    { name: "longest wait of a press, slow phone", value: longest, unit: "ms" },
    { name: "press: a bare screen of an empty app", value: bare, unit: "ms" },
    ...named.map(({ name, time }) => ({
      name: `${name}, compared with it`,
      value: time / bare,
      unit: "times",
    })),
    { name: "longest wait, compared with it", value: longest / bare, unit: "times" },
  ];
}
