import type { ChatMessage } from "@/domain/assistant/chat-records";
import { addMessage, assistantOf } from "../local-service/assistant/records";
import { catalogOf } from "../local-service/catalog/records";
import type { Service } from "../local-service/service";
import { expect, test } from "./fixtures";

/** Adds this reply to a conversation with the assistant, and returns the path of the conversation. */
function replied(shop: Service, reply: Partial<ChatMessage>): string {
  const place = shop.at("naroon");
  const [chat] = assistantOf(place).chats;
  addMessage(place, chat, reply);
  return `/chat/${chat.id}`;
}

test("a large table opens whole, can be sorted, and leads to the records that it names", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const products = catalogOf(shop.at("naroon")).products.slice(0, 7);
  const rows = products.map(({ id, name }, place) => `| محصول | ${id} | ${name} | ${7 - place} |`);
  const content = `**موجودی انبار:**\n\n| نوع | شناسه | نام | تعداد |\n|---|---|---|---|\n${rows.join("\n")}`;
  await page.goto(replied(shop, { content }));

  await expect(page.getByText("نمایش ۴ از ۷ ردیف")).toBeVisible();
  await page.getByRole("button", { name: "نمایش بیشتر" }).click();
  await page.getByRole("button", { name: "مرتب‌سازی تعداد" }).click();
  await page.getByRole("button", { name: "مشاهده" }).first().click();
  await expect(page).toHaveURL(new RegExp(`/product/${products[6].id}$`));
});

test("a record of a reply is deleted after a question", async ({ page, shop, signIn }) => {
  await signIn();
  const { products } = catalogOf(shop.at("naroon"));
  const { id, name } = products[0];
  const card = { type: "single", entityType: "product", data: { id, name, actions: ["delete"] } };
  await page.goto(replied(shop, { content: `پیدا شد. <CardData>${JSON.stringify(card)}</CardData>` }));

  const question = page.getByText("آیا مطمئن هستید که می‌خواهید این محصول را حذف کنید؟");
  await page.getByRole("button", { name: "حذف" }).click();
  await page.getByRole("button", { name: "انصراف" }).click();
  await expect(question).toBeHidden();
  await page.getByRole("button", { name: "حذف" }).click();
  await expect(question).toBeVisible();
  await page.getByRole("button", { name: "حذف" }).last().click();
  await expect(page.getByText("محصول حذف شد").first()).toBeVisible();
  expect(catalogOf(shop.at("naroon")).products.some((product) => product.id === id)).toBe(false);
});

test("a voice message that was not sent waits on the assistant's page for another try, also if it has a chat", async ({
  page,
  shop,
  signIn,
}) => {
  // The test browser has no microphone, so the app gets a silent one.
  await page.addInitScript(() =>
    Object.assign(navigator.mediaDevices, {
      enumerateDevices: async () => [{ kind: "audioinput" }],
      getUserMedia: async () => new AudioContext().createMediaStreamDestination().stream,
    }),
  );
  await signIn();
  await page.goto("/assistant");
  const { chats } = assistantOf(shop.at("naroon"));
  const before = chats.length;
  const refusal = { status: 409, json: { success: false, message: "سهمیه گفتگو پر است" } };
  await page.route("**/v0/chats", (route) =>
    route.request().method() === "POST" ? route.fulfill(refusal) : route.fallback(),
  );
  const sendVoice = async () => {
    await page.getByRole("button", { name: "ضبط پیام صوتی" }).last().click();
    await expect(page.getByText("0:02")).toBeVisible();
    await page.getByRole("button", { name: "ارسال پیام صوتی" }).click();
  };
  await sendVoice();
  await expect(page.getByText("سهمیه گفتگو پر است")).toBeVisible();

  await page.goBack();
  await page.unroute("**/v0/chats");
  await page.getByRole("button", { name: "ارسال دوباره پیام" }).click();
  await expect(page).toHaveURL(/\/chat\/\d+$/);
  await expect.poll(() => chats.length).toBe(before + 1);

  await page.goBack();
  await page.getByRole("link", { name: /^جمع‌بندی فروش هفته/ }).click();
  await expect(page).toHaveURL(/\/chat\/5001$/);
  shop.next("/v0/assets/upload", { refuse: "بعداً" });
  await sendVoice();
  await expect(page.getByText("بعداً")).toBeVisible();
  await page.goBack();
  await page.getByRole("button", { name: "ارسال دوباره پیام" }).click();
  await expect(page).toHaveURL(/\/chat\/5001$/);
  await expect(page.getByRole("button", { name: "تلاش دوباره" })).toBeHidden();

  // This message arrives, but its confirmation is lost, so a retry would send it twice.
  await page.goBack();
  await page.clock.install();
  for (const client of shop.shop.clients) client.send = () => {};
  await sendVoice();
  await expect.poll(() => chats.length).toBe(before + 2);
  await expect.poll(() => chats[0].messages.length).toBeGreaterThan(0);
  await page.clock.fastForward("01:00");
  await expect(page.getByText("ارسال پیام ناموفق بود")).toBeVisible();
  await expect(page.getByRole("button", { name: "تلاش دوباره" })).toBeHidden();
  await page.goBack();
  await expect(page.getByRole("button", { name: "ضبط پیام صوتی" }).last()).toBeVisible();
  await expect(page.getByRole("button", { name: "ارسال دوباره پیام" })).toBeHidden();
});
