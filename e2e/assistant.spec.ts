import { runIn } from "../local-service/assistant/conversation";
import { assistantOf } from "../local-service/assistant/records";
import { expect, test } from "./fixtures";

test.beforeEach(async ({ page, signIn }) => {
  await signIn();
  await page.goto("/assistant");
});

test("a question becomes a conversation, and its answer leads on to the next one", async ({ page }) => {
  await page.getByLabel("پیام", { exact: true }).fill("فروش این هفته چقدر بود؟");
  await page.getByRole("button", { name: "ارسال پیام" }).click();

  await expect(page.getByText("در هفت روز گذشته")).toBeVisible();
  await expect(page.getByRole("heading", { name: "فروش این هفته چقدر بود؟" })).toBeVisible();
  await page.getByRole("button", { name: "موجودی کدام کالاها کم است؟" }).click();
  await expect(page.getByText("این‌ها از همه کمتر موجودی دارند.")).toBeVisible();

  await page.getByRole("button", { name: "بازگشت" }).click();
  await expect(page.getByRole("link", { name: /^فروش این هفته چقدر بود؟/ })).toBeVisible();
});

test("the assistant asks before it changes something", async ({ page }) => {
  await page.getByLabel("پیام", { exact: true }).fill("یک محصول را غیرفعال کن");
  await page.getByRole("button", { name: "ارسال پیام" }).click();
  await page.getByRole("button", { name: "بله، غیرفعال شود" }).click();
  await expect(page.getByText(/غیرفعال شد\.$/)).toBeVisible();
});

test("what was begun before a question came is the next message, not its answer", async ({ page, shop }) => {
  const place = shop.at("naroon");
  assistantOf(place).pace = null;
  const field = page.getByLabel("پیام", { exact: true }).last();
  await field.fill("یک محصول را غیرفعال کن");
  await page.getByRole("button", { name: "ارسال پیام" }).click();
  await expect(page).toHaveURL(/\/chat\/\d+$/);
  await field.fill("فروش هفتخ");
  const chatId = Number(page.url().split("/").at(-1));
  await expect.poll(() => runIn(place, chatId)).toBeDefined();
  const run = runIn(place, chatId);
  while (run && !run.isOver) run.step();

  const yes = page.getByRole("button", { name: "بله، غیرفعال شود" });
  await expect(yes).toBeVisible();
  await field.press("End");
  await field.press("Backspace");
  await page.getByRole("button", { name: "ارسال پیام" }).click();
  await expect(field).toHaveValue("");
  await yes.click();
  const answered = { interaction: { answer: { selectedValues: ["accept"] } } };
  await expect.poll(() => run?.message.metadata).toMatchObject(answered);
});

test("a photo goes up with its message, and one that failed can be tried again", async ({ page, shop }) => {
  shop.next("/v0/assets/upload", { refuse: "حجم فایل زیاد است" });
  await page.getByRole("button", { name: "افزودن پیوست" }).click();
  await page.getByRole("button", { name: "عکس یا فایل" }).click();
  const chooser = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "فایل‌ها" }).click();
  await (await chooser).setFiles({
    name: "فاکتور.pdf",
    mimeType: "application/pdf",
    buffer: Buffer.from("پارمل"),
  });

  await page.getByRole("button", { name: "فاکتور.pdf، آپلود نشد" }).click();
  await expect(page.getByRole("button", { name: "فاکتور.pdf، آماده ارسال" })).toBeVisible();
  await page.getByRole("button", { name: "ارسال پیام" }).click();
  const asked = page.getByText("لطفاً فایل‌های ضمیمه را بررسی کن.");
  await expect(asked.filter({ visible: true }).first()).toBeVisible();
  await expect(page.getByText(/۱ فایل شما را دریافت کردم/)).toBeVisible();
});
