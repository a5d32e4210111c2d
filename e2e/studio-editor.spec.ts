import type { Page } from "@playwright/test";
import type { Service } from "../local-service/service";
import { studioOf } from "../local-service/studio/records";
import { expect, test } from "./fixtures";

/** Taps the first match: other screens, and a sheet that is closing, may still have a button with the same name. */
const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).first().click();
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
const runsOf = (shop: Service) => studioOf(shop.at("naroon")).runs;

async function choosePot(page: Page) {
  await press(page, "انتخاب محصول");
  await press(page, "افزودن محصول قابلمه چدنی ۲۴ سانتی‌متری");
  await expect(field(page, "نام محصول تصویر 1 (اختیاری)")).toHaveValue("قابلمه چدنی ۲۴ سانتی‌متری");
}

test("a product's photo loses its background, and the result joins the product's photos", async ({
  page,
  signIn,
}) => {
  await signIn();
  const photo = "inputAssetId=picture-cookware&inputAssetUrl=%2Fv0%2Ffiles%2Fpicture-cookware";
  await page.goto(`/studio/editor?${photo}&sourceProductId=4`);
  await press(page, "ایجاد تصویر");
  await expect(page.getByText(/^در حال پردازش ·|^در صف پردازش/)).toBeVisible();
  await press(page, "خروجی");
  await press(page, "افزودن به محصول");
  await expect(page).toHaveURL(/\/studio$/);
  await page.goto("/product/4");
  await expect(page.getByRole("button", { name: "گزینه‌های تصویر" })).toHaveCount(2);
});

test("a post is built from a product and gets a second version", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/studio/editor?mode=SOCIAL_CONTENT&format=POST");
  await press(page, "انتخاب طرح");
  await press(page, "خورشید ملایم");
  await choosePot(page);
  await press(page, "بساز");
  await expect(page.getByText("نسخه اول", { exact: true }).first()).toBeVisible();

  await field(page, "دستور نسخه جدید تصویر").first().fill("پس‌زمینه آبی روشن");
  await press(page, "آماده‌سازی متن نسخه جدید");
  await field(page, "عنوان روی تصویر").fill("قابلمه‌ای برای عمر");
  await press(page, "بساز");
  await expect(page.getByRole("button", { name: "نسخه دوم، گزینه 1" })).toHaveAttribute(
    "aria-selected",
    "true",
  );
  expect(runsOf(shop)[0]).toMatchObject({
    input: { socialFormat: "POST", promptPresetId: "post-sun" },
    attempts: [{ version: 1 }, { version: 1 }, { version: 2, prompt: "پس‌زمینه آبی روشن" }, { version: 2 }],
  });
  expect(runsOf(shop)[0].attempts[2].content?.headline).toBe("قابلمه‌ای برای عمر");
});

test("an unfinished post is found again after a restart, and left with a question", async ({
  page,
  signIn,
}) => {
  await signIn();
  await page.goto("/studio/editor?mode=SOCIAL_CONTENT&format=POST");
  await choosePot(page);
  await press(page, "انتخاب طرح");
  await press(page, "همه نمونه‌ها");
  await press(page, "برگ و نور");
  await expect(page.getByRole("button", { name: "نمونه برگ و نور؛ تغییر" })).toBeVisible();
  await expect
    .poll(() => page.evaluate(() => localStorage.getItem("studio-drafts-v1")))
    .toContain("post-leaf");

  await page.reload();
  await expect(page.getByRole("button", { name: "نمونه برگ و نور؛ تغییر" })).toBeVisible();
  await expect(field(page, "نام محصول تصویر 1 (اختیاری)")).toHaveValue("قابلمه چدنی ۲۴ سانتی‌متری");
  await press(page, "بازگشت");
  await press(page, "خروج");
  await expect(page).toHaveURL(/\/studio$/);
  await page.goto("/studio/editor?mode=SOCIAL_CONTENT&format=POST");
  await expect(page.getByRole("button", { name: "انتخاب طرح" })).toBeVisible();
});

test("a picture that failed is tried again in its place", async ({ page, shop, signIn }) => {
  await signIn();
  const studio = studioOf(shop.at("naroon"));
  studio.mood = "fails";
  await page.goto("/studio/editor?mode=SOCIAL_CONTENT&format=POST&presetId=post-sun");
  await choosePot(page);
  await press(page, "بساز");
  const retry = page.getByRole("button", { name: "تلاش دوباره برای ساخت تصویر" }).first();
  await expect(retry).toBeVisible();
  studio.mood = "works";
  await retry.click();
  await expect(page.getByRole("button", { name: "ذخیره تصویر" })).toBeVisible();
  expect(studio.runs[0].attempts).toHaveLength(2);
});
