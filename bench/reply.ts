import { randomUUID } from "node:crypto";
import { type Browser, chromium, type Page } from "@playwright/test";
import type { ServerFrame } from "@/domain/assistant/frames";
import { findChromium } from "../e2e/chromium";
import { writeSession } from "../e2e/session";
import { toUser } from "../local-service/assistant/conversation";
import { assistantOf, nextId } from "../local-service/assistant/records";
import { listen } from "../local-service/listen";
import { MAIN_SHOP } from "../local-service/sample/people";
import { createService, type Service } from "../local-service/service";
import { webBuild } from "./builds";
import { type Figure, median } from "./figure";

const LENGTHS = [1000, 16_000];
const WORDS = 150;
const WORD_MS = 20;

const PARAGRAPH =
  "در این هفته فروش **قابلمه چدنی** بیشتر از همیشه بود و موجودی آن رو به پایان است.\n\n- سفارش دوباره از پخش کاسپین\n- قیمت تازه برای `CK-10`\n\n### فروش روزانه\n\nبیشتر خریدها عصرها انجام شده است و مشتریان همیشگی نیمی از آن را خریده‌اند.\n\n";

/** Starts a reply with `length` characters, and returns a function that continues it word by word. */
async function tell(service: Service, chatId: number, length: number) {
  const place = service.at(MAIN_SHOP);
  const [client] = service.shop.clients;
  const run = { chatId, runId: randomUUID(), sessionId: randomUUID() };
  let eventSeq = 0;
  const send = (frame: ServerFrame) => {
    eventSeq += 1;
    toUser(place, client, { ...frame, ...run, eventSeq });
  };
  const text = PARAGRAPH.repeat(Math.ceil(length / PARAGRAPH.length));
  send({ type: "STREAM_START", clientMessageId: randomUUID() });
  send({ type: "STATUS_UPDATE", messageId: nextId(place), status: "GENERATING" });
  send({ type: "TEXT_DELTA", delta: text.slice(0, length), position: 0 });
  await new Promise((drawn) => setTimeout(drawn, 2000));
  return async () => {
    const words = PARAGRAPH.repeat(9).split(/(?<=\s)/);
    for (const [index, delta] of words.slice(0, WORDS).entries()) {
      send({ type: "TEXT_DELTA", delta, position: index + 1 });
      await new Promise((later) => setTimeout(later, WORD_MS));
    }
  };
}

/** Returns the duration of each frame in milliseconds while the words arrive. */
const watchFrames = (page: Page) =>
  page.evaluate(async (duration) => {
    const frames: number[] = [];
    const start = performance.now();
    let last = start;
    while (last - start < duration) {
      const now = await new Promise(requestAnimationFrame);
      frames.push(now - last);
      last = now;
    }
    return frames.slice(1);
  }, WORDS * WORD_MS);

async function framesAt(browser: Browser, folder: string, length: number): Promise<number[]> {
  const service = createService();
  const { port, close } = await listen(service, 0, folder);
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await writeSession(page, service.enter("sample shop"));
  await page.addInitScript("globalThis.__name = (named) => named");
  const [{ id }] = assistantOf(service.at(MAIN_SHOP)).chats;
  await page.goto(`http://localhost:${port}/chat/${id}`, { waitUntil: "networkidle" });
  const goOn = await tell(service, id, length);
  const [frames] = await Promise.all([watchFrames(page), goOn()]);
  await page.close();
  await close();
  return frames;
}

/** Measures how smoothly text grows while the assistant writes: a long reply should grow as smoothly as a short one. */
export async function reply(): Promise<Figure[]> {
  const folder = await webBuild();
  const browser = await chromium.launch({ executablePath: findChromium() });
  const figures: Figure[] = [];
  for (const length of LENGTHS) {
    const frames = await framesAt(browser, folder, length);
    const name = `a reply of ${length} letters`;
    figures.push(
      { name: `${name}, a frame`, value: median(frames), unit: "ms" },
      { name: `${name}, its longest`, value: Math.max(...frames), unit: "ms" },
    );
  }
  await browser.close();
  return figures;
}
