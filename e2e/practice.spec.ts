/*
 * Follows a shop's practice copy through a browser: building, entering, leaving, resetting and
 * finally publishing it. `signIn` puts the shop into the state that a test starts from. Photos
 * come from Chromium's fake camera, so no device is needed. Besides the page, the tests read
 * sessions, products and photo intakes from the local service, and the last one also changes an
 * intake to decide when its photos have been read.
 */
import type { Page } from "@playwright/test";
import { catalogOf } from "../local-service/catalog/records";
import { latestIntakeOf } from "../local-service/shop-intakes";
import { findChromium } from "./chromium";
import { expect, test } from "./fixtures";

// The first flag replaces the camera with a generated picture, and the second answers the
// permission prompt, which would otherwise block the test.
test.use({
  permissions: ["camera"],
  launchOptions: {
    executablePath: findChromium(),
    args: ["--use-fake-device-for-media-stream", "--use-fake-ui-for-media-stream"],
  },
});

/**
 * Takes the first visible match, since a name can occur more than once. `exact` has no effect on a
 * regular expression, so those patterns carry their own anchor.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).filter({ visible: true }).first().click();
const segment = (page: Page, name: string) => page.getByRole("radio", { name, exact: true });

test("a practice copy is built, entered, and left again", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/sandbox");
  await segment(page, "کپی فروشگاه خودم").click();
  await press(page, "ساختن تمرین");
  await expect(page.getByText("تمرین ساخته شد؛ چیدنش چند لحظه طول می‌کشد").first()).toBeVisible();
  await expect(page.getByText("دارم فروشگاهت را می‌چینم…")).toBeVisible();
  await expect(page.getByText("تمرین آماده شد").first()).toBeVisible();

  await press(page, "رفتن به تمرین");
  await press(page, /^تمرین، /);
  await press(page, "برگشت به فروشگاه اصلی");
  await expect(segment(page, "فروشگاه اصلی")).toBeChecked();
  await expect(page.getByRole("button", { name: /^تمرین، / })).toBeHidden();
});

test("a reset from inside asks for the shop's name and leads into the new copy", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn({ state: "inside a practice copy" });
  await page.goto("/sandbox");
  await press(page, "بازنشانی…");
  const confirm = page.getByRole("button", { name: "بازنشانی کن" });
  await expect(confirm).toBeDisabled();
  await page.getByLabel("برای تأیید، نام فروشگاه را بنویس:").fill("گل‌فروشی یاس");
  await confirm.click();
  await expect(page.getByText("بازنشانی تمام شد").first()).toBeVisible();
  await expect(page.getByText("فروش امروز")).toBeVisible();
  // A `Map` keeps the order of insertion, so the last value is the newest session. It must belong
  // to the new copy.
  expect([...shop.shop.sessions.values()].at(-1)?.businessId).toBe("yas-practice-2");
});

test("a new shop photographs its shelves, sees the products and publishes", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn({ state: "before publishing" });
  await page.goto("/");
  await press(page, "دوربین را باز کن");
  const shutter = page.getByRole("button", { name: "گرفتن عکس" });
  // The browser reports the camera as ready before its first picture has arrived.
  await page.waitForFunction(() => document.querySelector("video")?.readyState === 4);
  await shutter.click();
  await expect(page.getByRole("img", { name: "عکس ۱: رسید" })).toBeVisible();

  // A photo that is still being uploaded when the user taps "تمام" is processed too.
  shop.next("/v0/assets/upload", { slow: 1000 });
  await shutter.click();
  // The pattern leaves the end open, because the button's name may go on after this word.
  await press(page, /^تمام/);
  await expect(page.getByText("۴ کالا ساخته شد")).toBeVisible();
  await press(page, "در موبایل ادامه می‌دهم");

  await press(page, "منتشر کن");
  await expect(page.getByText("۴ کالای خودت و طرح سایتت منتشر می‌شود؛ کالاهای نمونه نمی‌آیند.")).toBeVisible();
  // The first tap opened the question, and this one, on a button of the same name, confirms it.
  await press(page, "منتشر کن");
  await expect(page.getByText("فروشگاهت منتشر شد").first()).toBeVisible();
  await expect(page.getByText("فروش امروز")).toBeVisible();
  // Counted in the shop itself, not in its practice copy: the four own products arrived and the
  // sample ones did not.
  expect(catalogOf(shop.at("yas")).products).toHaveLength(4);
});

test("home follows photos being read, and publishing, although the page that waits for them was closed", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn({ state: "before publishing" });
  // The photos are sent to the service directly, so no page that waits for them is ever open.
  const { headers } = shop.session("owner", "yas-practice");
  const post = (path: string, body = {}) =>
    shop.request(`/v0/shop-start/${path}`, { method: "POST", headers, body: JSON.stringify(body) });
  await post("intakes");
  // Read after the intake was created, because its id is part of the next two addresses.
  const intake = latestIntakeOf(shop.at("yas-practice"));
  await post(`intakes/${intake?.id}/photos`, { assetIds: ["1"] });
  await post(`intakes/${intake?.id}/finish`);
  const finishReadingAt = (time: number) => Object.assign(intake ?? {}, { finishedAt: time });
  // A time that never comes keeps the photos in reading while the empty shelf is checked. The 0
  // further down lies in the past, so the reading counts as finished, and the product must appear
  // without a reload.
  finishReadingAt(Number.POSITIVE_INFINITY);
  await page.goto("/dashboard");
  await page.getByRole("tab", { name: "ویترین" }).click();
  await expect(page.getByText("محصولی یافت نشد")).toBeVisible();
  finishReadingAt(0);
  await expect(page.getByText("گلدان سفالی لعاب آبی")).toBeVisible();

  const strip = page.getByRole("button", { name: /^فروشگاهت هنوز منتشر نشده/ });
  await strip.click();
  await press(page, "منتشر کن");
  await expect(page.getByText("منتشر شود؟")).toBeVisible();
  await press(page, "منتشر کن");
  // Closes the page that waits for publishing, so home has to notice the end by itself.
  await press(page, "بستن");
  await expect(page.getByRole("tab", { name: "ویترین" })).toBeVisible();
  // The locator is looked up anew at each use, so this checks the current page and not the button
  // clicked earlier.
  await expect(strip).toBeHidden();
});
