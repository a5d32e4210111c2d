/*
 * Tests the conversations with customers: the list, the thread, replies that fail, product cards,
 * notes and voice messages. `addMessage` writes into the service's records as a customer would,
 * while routes on the page hold, abort or replace single requests. Records are fetched after
 * `signIn`, since signing in enters the service's state anew. Several tests end by counting a
 * text, so that a reply which was tried again is seen to stand there once.
 */
import type { Route } from "@playwright/test";
import { addMessage } from "../local-service/inbox/changes";
import { inboxOf } from "../local-service/inbox/records";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

test("a customer is answered from the home tab, and writes back while the thread is open", async ({
  page,
  signIn,
}) => {
  await signIn();
  await page.goto("/dashboard");
  await page.getByRole("button", { name: "گفتگوها، ۲ گفتگوی خوانده‌نشده" }).click();
  // The first number counts conversations, this one the messages within a conversation.
  await page.getByRole("button", { name: "مریم احمدی، ۲ پیام خوانده‌نشده" }).click();

  await page.getByLabel("متن پیام").fill("بله، تا پنجشنبه می‌رسد.");
  await page.getByRole("button", { name: "ارسال پیام" }).click();
  await expect(page.getByText("شما · خوانده شد").last()).toBeVisible();
  // The customer's answer can begin in any of three ways, so the pattern accepts each of them.
  await expect(
    page.getByText(/^(ممنون از پاسخ سریع شما|باشد، همین را|عالی است، سفارش)/).last(),
  ).toBeVisible();

  await page.getByRole("button", { name: "بازگشت" }).last().click();
  // The exact name has no unread count behind it, so this also shows that the thread counts as
  // read.
  await expect(page.getByRole("button", { name: "مریم احمدی", exact: true })).toBeVisible();
});

test("a customer who writes comes to the top of the list, in sight", async ({ page, shop, signIn }) => {
  // A small window, so that a row can easily lie outside it.
  await page.setViewportSize({ width: 360, height: 640 });
  await signIn();
  await page.goto("/dashboard");
  await page.getByRole("button", { name: /^گفتگوها/ }).click();
  const row = page.getByRole("button", { name: /^رضا/ });
  await expect(row).toBeVisible();
  const place = shop.at("naroon");
  const [writer] = inboxOf(place).conversations.filter(({ summary }) => summary.id === 298);
  // Written while the list is open and without a reload, so the app has to pick it up by itself.
  addMessage(place, writer, { text: "سلام، هستید؟" });
  await expect(row).toContainText("سلام، هستید؟");
  await expect(row).toBeInViewport({ ratio: 1 });
});

test("a reply whose answer got lost can be tried again and stands there once", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/conversations/298");
  await expect(page.getByText("هوش مصنوعی پاسخ می‌دهد.")).toBeVisible();
  // Without the WebSocket, the app is not told that its message has arrived.
  await page.routeWebSocket(/\/ws\/chat/, () => {});
  // A WebSocket route affects only sockets opened after it was set, so the page has to connect
  // again.
  await page.reload();
  await loseReply(page, "**/v0/conversations/298/messages");
  await page.getByLabel("متن پیام").fill("سلام رضا جان");
  await page.getByRole("button", { name: "ارسال پیام" }).click();
  await page.getByRole("button", { name: "تلاش مجدد" }).click();
  await expect(page.getByRole("button", { name: "تلاش مجدد" })).toBeHidden();
  // A retry that was taken for a new message would show the text twice.
  await expect(page.getByText("سلام رضا جان").filter({ visible: true })).toHaveCount(1);
});

test("a reply that fails once its thread was left says so, and waits there after a restart", async ({
  page,
  signIn,
}) => {
  await signIn();
  await page.goto("/conversations/300");
  // Resolves with the route of the first matching request. Nothing answers that request until the
  // test does, so it stays under way for as long as needed. With `times: 1`, the later retry goes
  // through.
  const held = new Promise<Route>((resolve) => {
    void page.route("**/v0/conversations/300/messages", resolve, { times: 1 });
  });
  await page.getByLabel("متن پیام").fill("فردا می‌رسد.");
  await page.getByRole("button", { name: "ارسال پیام" }).click();
  await page.getByRole("button", { name: "بازگشت" }).last().click();
  await expect(page.getByLabel("متن پیام")).toBeHidden();
  // Fails the request only now that the thread is closed, so the notice has to appear outside it.
  await (await held).abort();
  await expect(page.getByText("پاسخ به مشتری ارسال نشد")).toBeVisible();

  // Stands for the restart: the unsent reply must have been kept somewhere that outlasts the page.
  await page.reload();
  await page.getByRole("button", { name: /^مریم احمدی/ }).click();
  const arrived = page.waitForResponse("**/v0/conversations/300/messages");
  await page.getByRole("button", { name: "تلاش مجدد" }).click();
  // Reloading before the response could cut the retry off.
  await arrived;
  await page.reload();
  await expect(page.getByText("فردا می‌رسد.").filter({ visible: true })).toHaveCount(1);
  await expect(page.getByRole("button", { name: "تلاش مجدد" })).toBeHidden();
});

test("what is written to a customer waits in its own shop while the user looks into another one", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const { conversations } = inboxOf(shop.at("naroon"));
  // Gives the second shop conversations with the same ids, so a draft or an unsent reply stored by
  // conversation id alone would turn up in the wrong shop. The clone keeps changes in one shop out
  // of the other.
  inboxOf(shop.at("yas")).conversations = structuredClone(conversations);
  await page.goto("/dashboard");
  const open = async (name: RegExp) => {
    await page.getByRole("button", { name: /^گفتگوها/ }).click();
    await page.getByRole("button", { name }).click();
  };
  const changeTo = async (business: string) => {
    // Goes back twice, from the thread to the list and from there to the home tab; the names only
    // label the steps.
    for (const _ of ["thread", "list"]) await page.getByRole("button", { name: "بازگشت" }).last().click();
    await page.getByRole("button", { name: "تغییر کسب‌وکار" }).click();
    await page.getByRole("radio", { name: business }).click();
    await page.getByRole("button", { name: "ورود به کسب‌وکار" }).click();
  };
  const held = new Promise<Route>((resolve) => {
    void page.route("**/v0/conversations/300/messages", resolve, { times: 1 });
  });
  const field = page.getByLabel("متن پیام");
  const reply = page.getByText("فردا می‌رسد.").filter({ visible: true });

  await open(/^مریم احمدی/);
  await field.fill("فردا می‌رسد.");
  await page.getByRole("button", { name: "ارسال پیام" }).click();
  // Typed after sending, so the first shop now holds both a reply under way and a draft.
  await field.fill("هزینهٔ ارسال");
  await changeTo("گل‌فروشی یاس");
  await open(/^مریم احمدی/);
  await expect(field).toHaveValue("");
  await expect(reply).toBeHidden();
  // The reply fails while the other shop is open, yet must wait in the shop it was written in.
  await (await held).abort();

  await changeTo("نارون");
  await open(/^مریم احمدی/);
  await expect(field).toHaveValue("هزینهٔ ارسال");
  await page.getByRole("button", { name: "تلاش مجدد" }).click();
  await expect(page.getByRole("button", { name: "تلاش مجدد" })).toBeHidden();
  await expect(reply).toHaveCount(1);
});

test("whoever answers from further up sees that the reply did not go out", async ({ page, shop, signIn }) => {
  await signIn();
  const place = shop.at("naroon");
  const [writer] = inboxOf(place).conversations.filter(({ summary }) => summary.id === 298);
  // Twenty messages make the thread long enough to scroll away from its end.
  for (let count = 1; count <= 20; count += 1) addMessage(place, writer, { text: `سؤال ${count}` });
  await page.goto("/conversations/298");
  await page.getByText("سؤال 3", { exact: true }).scrollIntoViewIfNeeded();
  await page.route("**/298/messages", (route) => route.abort(), { times: 1 });
  await page.getByLabel("متن پیام").fill("بله");
  await page.getByRole("button", { name: "ارسال پیام" }).click();
  // The whole button must be in view, although the user had scrolled up to the third question.
  await expect(page.getByRole("button", { name: "تلاش مجدد" })).toBeInViewport({ ratio: 1 });
});

test("a saved reply replaces the shortcut that was typed to find it, but not a path", async ({
  page,
  signIn,
}) => {
  await signIn();
  await page.goto("/conversations/300");
  const field = page.getByLabel("متن پیام");
  // Pairs of what is typed and what must remain in front of the saved reply. The shortcut
  // disappears with its line break, leaving the reply alone; "/product/12" stays, and the reply
  // follows on a new line.
  for (const [typed, kept] of [
    ["/ersal\n", ""],
    ["/product/12", "/product/12\n"],
  ]) {
    await field.fill(typed);
    await page.getByRole("button", { name: "پاسخ آماده", exact: true }).click();
    await page.getByRole("button", { name: "انتخاب ساعت کار" }).click();
    await expect(field).toHaveValue(`${kept}هر روز از ۹ صبح تا ۹ شب باز هستیم؛ جمعه‌ها از ۴ عصر.`);
    // Puts the saved reply aside, so that the second round starts without one.
    await page.getByRole("button", { name: "کنار گذاشتن پاسخ آماده" }).click();
  }
});

test("products go out as cards and as a filled cart", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/conversations/294");
  await page.getByRole("button", { name: "کارت محصول" }).click();
  await page.getByRole("checkbox", { name: "شیرجوش استیل" }).click();
  await page.getByRole("button", { name: "ارسال (۱)" }).click();
  await expect(page.getByRole("link", { name: "صفحهٔ محصول در فروشگاه" })).toBeVisible();

  await page.getByRole("button", { name: "لینک خرید" }).click();
  await page.getByRole("button", { name: "افزودن شیرجوش استیل به سبد" }).click();
  await page.getByRole("button", { name: "افزایش تعداد شیرجوش استیل" }).click();
  // The number counts different products, not pieces: two of the same one still give 1, and the
  // quantity shows separately as ×2.
  await page.getByRole("button", { name: "ارسال (۱)" }).click();
  await expect(page.getByText("لینک خرید، ۱ قلم")).toBeVisible();
  await expect(page.getByText("×۲")).toBeVisible();
});

test("a conversation gets a note and a tag, and leaves the list when it is closed", async ({
  page,
  signIn,
}) => {
  await signIn();
  await page.goto("/conversations/300");
  const actions = page.getByRole("button", { name: "کارهای گفتگو" });
  await actions.click();
  await page.getByRole("button", { name: /^یادداشت داخلی/ }).click();
  await page.getByLabel("متن یادداشت").fill("روبان قرمز بگذارید");
  await page.getByRole("button", { name: "ثبت" }).click();
  await expect(page.getByText("روبان قرمز بگذارید").last()).toBeVisible();

  await actions.click();
  await page.getByRole("button", { name: /^برچسب‌ها/ }).click();
  await page.getByRole("checkbox", { name: "خرید عمده" }).click();
  // Waits until the tag is set before the sheet is closed.
  await expect(page.getByRole("checkbox", { name: "خرید عمده" })).toBeChecked();
  await page.getByRole("button", { name: "بستن شیت" }).click();

  await actions.click();
  await page.getByRole("button", { name: /^بستن گفتگو/ }).click();
  await expect(page.getByText("وضعیت: بسته‌شده").first()).toBeVisible();
  await page.getByRole("button", { name: "بازگشت" }).last().click();
  // Another conversation is awaited first, so that the missing row is not just a list that has yet
  // to load.
  await expect(page.getByRole("button", { name: /kafe_baharestan/ })).toBeVisible();
  await expect(page.getByRole("button", { name: /^مریم احمدی/ })).toBeHidden();
});

/**
 * One character stands for one byte, which holds only with the "latin1" encoding used below; UTF-8
 * would turn each padding character into two bytes.
 */
const WAV_HEADER =
  "RIFF\0\0\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1f\0\0\x40\x1f\0\0\x01\0\x08\0data\0\x7d\0\0";
/** A WAV file with four seconds of silence. */
const SILENCE = Buffer.from(WAV_HEADER.padEnd(32_044, "\x80"), "latin1");

test("a voice message that did not load says so, and plays once it can be had", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/conversations/298");
  const play = page.getByRole("button", { name: "پخش پیام صوتی" });
  await play.click();
  await expect(page.getByText("صدا پخش نشد. دوباره تلاش کنید.")).toBeVisible();
  // Set only after the failure was seen, so the second press has to request the file again instead
  // of keeping to the first result.
  await page.route("**/v0/files/none", (route) => route.fulfill({ body: SILENCE, contentType: "audio/wav" }));
  await play.click();
  // The stop button stands there only during playback, and four seconds of sound leave time to
  // find it.
  await expect(page.getByRole("button", { name: "توقف پیام صوتی" })).toBeVisible();
});
