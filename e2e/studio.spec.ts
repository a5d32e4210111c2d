import type { Page } from "@playwright/test";
import { catalogOf } from "../local-service/catalog/records";
import { studioOf } from "../local-service/studio/records";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).filter({ visible: true }).first();
const shows = (page: Page, text: string | RegExp) =>
  expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible();
const tick = (page: Page, name: string) => page.getByRole("checkbox", { name, exact: true }).click();

test("the studio leads from its samples and tools, and tells what cannot be used yet", async ({
  page,
  signIn,
}) => {
  await signIn();
  await page.goto("/studio");
  await button(page, "طاق گرم").click();
  await expect(page).toHaveURL(/\/studio\/flow\?.*presetId=story-arch/);
  await page.goto("/studio");
  await button(page, "مانکن").click();
  await shows(page, "مانکن به‌زودی فعال می‌شود.");
  await button(page, "مشاهده همه نمونه‌های پست").click();
  await shows(page, "نمونه‌های پست");
  await button(page, "برگ و نور").click();
  await expect(page).toHaveURL(/\/studio\/editor\?.*format=POST.*presetId=post-leaf/);
});

test("many products get a new picture in one request, also when the first reply is lost", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  await page.goto("/studio/batch");
  await tick(page, "قابلمه چدنی ۲۴ سانتی‌متری");
  await page.getByRole("textbox", { name: "جستجوی محصول" }).fill("زودپز");
  await expect(page.getByRole("checkbox", { name: "تابه گرانیتی دودسته" })).toHaveCount(0);
  await tick(page, "زودپز ۷ لیتری");
  await button(page, "حذف پس‌زمینه، سفید").click();

  await loseReply(page, "**/v0/assets/studio/batches");
  await button(page, "ساخت ۲ تصویر").click();
  await shows(page, "اتصال به سرور برقرار نشد");
  await button(page, "ساخت ۲ تصویر").click();
  await shows(page, "هر ۲ تصویر آماده است.");
  const place = shop.at("naroon");
  expect(studioOf(place).batches).toHaveLength(2);
  expect(catalogOf(place).products.find(({ name }) => name.startsWith("قابلمه چدنی"))?.images).toHaveLength(
    1,
  );

  await page.goto("/studio/runs");
  await expect(button(page, /^حذف پس‌زمینه، لحظاتی پیش$/)).toBeVisible();
});

test("the brand is kept, and a refused change goes back", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/studio/brand");
  await button(page, "رنگ #1D4ED8").click();
  await shows(page, "رنگ‌ها را خودتان انتخاب کرده‌اید.");
  const phone = page.getByRole("switch", { name: "شماره تماس" });
  shop.next("/v0/assets/studio/brand-kit", { method: "PUT", refuse: "ذخیره ممکن نیست" });
  await phone.click();
  await shows(page, "ذخیره ممکن نیست");
  await expect(phone).not.toBeChecked();
  await button(page, "مثل فروشگاه اینترنتی").click();
  await shows(page, "این رنگ‌ها از ظاهر فروشگاه اینترنتی شما آمده‌اند.");
});

test("a link to a run that does not exist shows all runs", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/studio/run/abc");
  await expect(page).toHaveURL(/\/studio\/runs$/);
  await shows(page, "ساخت‌های شما");
});
