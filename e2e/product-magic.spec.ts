import type { Page } from "@playwright/test";
import { catalogOf } from "../local-service/catalog/records";
import type { Service } from "../local-service/service";
import { findChromium } from "./chromium";
import { drawPhoto } from "./draw-photo";
import { expect, test } from "./fixtures";

test.use({
  permissions: ["microphone"],
  launchOptions: {
    executablePath: findChromium(),
    args: ["--use-fake-device-for-media-stream", "--use-fake-ui-for-media-stream"],
  },
});

const press = (page: Page, name: string | RegExp) => page.getByRole("button", { name, exact: true }).click();
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
const change = (page: Page, label: string) => page.getByRole("checkbox", { name: new RegExp(`^${label}؛`) });
/** Ignores hidden texts: an older toast with the same text may still be in the page, behind the new one. */
const toast = (page: Page, text: string) => page.getByText(text).filter({ visible: true }).first();
const named = (shop: Service, name: string) =>
  catalogOf(shop.at("naroon")).products.filter((one) => one.name === name);

const FULL_NAME = "مربای به خانگی ۳۰۰ گرمی";

test("a product is completed from its name, without what the user leaves out or has typed", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  await page.goto("/product");
  await field(page, "عنوان محصول").fill("مربا");
  await press(page, "تکمیل هوشمند محصول");
  await change(page, "تخفیف").click();
  await press(page, "بستن شیت");
  await field(page, "توضیحات محصول").fill("پخت مادربزرگ");
  await press(page, /^بررسی .* پیشنهاد محصول$/);
  await press(page, /^اعمال .* تغییر انتخاب‌شده$/);
  await expect(page.getByText("«توضیحات» پس از این پیشنهاد تغییر کرده است")).toBeVisible();
  await change(page, "توضیحات").click();
  await press(page, /^اعمال .* تغییر انتخاب‌شده$/);
  await expect(toast(page, "تغییرهای انتخاب‌شده روی فرم اعمال شدند")).toBeVisible();
  await press(page, "ذخیره محصول");
  await expect(toast(page, "محصول ایجاد شد")).toBeVisible();
  expect(named(shop, FULL_NAME)).toMatchObject([
    {
      description: "پخت مادربزرگ",
      specs: [{ value: "۳۰۰ گرم" }, {}],
      variants: [{ prices: [{ price: 185_000, currencyId: 1 }] }],
    },
  ]);
});

test("a price that all colours get is shown as the product's", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/product/1");
  const variants = [10, 11, 12].map((id) => ({
    operation: "edit",
    targetLocalId: `variant-${id}`,
    price: 2_600_000,
  }));
  const reply = { success: true, payload: { suggested: { variants } } };
  shop.next("/v0/products/ai-complete", { change: () => reply });
  await press(page, "تکمیل هوشمند محصول");
  await press(page, /^اعمال .* تغییر انتخاب‌شده$/);
  await expect(page.getByRole("button", { name: "ویرایش قیمت و تخفیف محصول" })).toContainText("۲٬۶۰۰٬۰۰۰");
});

test("a spoken description is kept until the service has understood it", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/product");
  shop.next("/v0/products/ai-complete", { refuse: "سرویس هوشمند شلوغ است" });
  await page.getByRole("button", { name: "تکمیل محصول با صدا" }).hover();
  await page.mouse.down();
  await expect(page.getByText("دارم گوش می‌دهم")).toBeVisible();
  await expect(page.getByText("0:01")).toBeVisible();
  await page.mouse.up();
  await expect(toast(page, "سرویس هوشمند شلوغ است")).toBeVisible();
  await press(page, "تلاش دوباره");
  await expect(change(page, "نام محصول")).toBeChecked();
});

test("a listing of a marketplace fills what the form lacks", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/product");
  await field(page, "عنوان محصول").fill("کتری من");
  await press(page, "دریافت از فروشگاه");
  await field(page, "نام محصول یا لینک").fill("کتری");
  await press(page, "جستجو");
  await page.getByRole("radio", { name: "کتری استیل دسته‌چوبی" }).click();
  await press(page, "دریافت اطلاعات");
  await press(page, "اعمال روی فرم");
  await expect(field(page, "عنوان محصول")).toHaveValue("کتری من");
  await expect(page.getByText("۹۴۰٬۰۰۰ تومان")).toBeVisible();
});

test("a wide photo is made square, then its background goes", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/product");
  await press(page, "افزودن تصویر محصول");
  const chooser = page.waitForEvent("filechooser");
  await press(page, "گالری");
  await (await chooser).setFiles(await drawPhoto(page, 1200, 600));
  await press(page, "تأیید برش");
  const photo = page.getByRole("img", { name: "تصویر اصلی محصول" }).or(page.getByLabel("تصویر اصلی محصول"));
  const address = () => photo.first().locator("img").first().getAttribute("src");
  await expect(page.getByText("اصلی", { exact: true })).toBeVisible();
  const uploaded = await address();
  await press(page, "گزینه‌های تصویر");
  await press(page, "ویرایش سریع تصویر");
  await press(page, "حذف پس‌زمینه (سفید)");
  await expect(page.getByLabel("در حال ویرایش تصویر")).toBeVisible();
  await expect(page.getByLabel("در حال ویرایش تصویر")).toBeHidden();
  expect(await address()).not.toBe(uploaded);
});

test("what the service found out about a product is taken over in part", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/product-enrichments");
  await press(page, "بررسی پیشنهاد برای مربای بهارنارنج");
  await change(page, "نام محصول").click();
  await press(page, "تأیید ۲ تغییر انتخاب‌شده");
  await expect(toast(page, "۲ تغییر روی کالا اعمال شد")).toBeVisible();
  await expect(page.getByText("۱ کالا منتظر تأیید شما")).toBeVisible();
  const [product] = named(shop, "مربای بهارنارنج");
  expect(product.specs).toContainEqual({ label: "وزن خالص", value: "۳۵۰ گرم" });
});
