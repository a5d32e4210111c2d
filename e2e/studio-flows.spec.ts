import type { Page } from "@playwright/test";
import { catalogOf } from "../local-service/catalog/records";
import type { Service } from "../local-service/service";
import { studioOf } from "../local-service/studio/records";
import { drawPhoto } from "./draw-photo";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).filter({ visible: true }).last();
const shows = (page: Page, text: string | RegExp) =>
  expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible();

/** URL parameters that start a flow with a photo from the server, as the product form does. */
const POT = "inputAssetId=picture-cookware&inputAssetUrl=/v0/files/pictures/cookware.svg";

const runsOf = (shop: Service) => studioOf(shop.at("naroon")).runs;

test("a photo from the phone loses its background and joins a product", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/studio");
  await button(page, "حذف پس‌زمینه").click();
  await shows(page, "یک عکس از محصول انتخاب کنید.");
  await button(page, "انتخاب عکس محصول").click();
  const chooser = page.waitForEvent("filechooser");
  await button(page, "گالری").click();
  await (await chooser).setFiles(await drawPhoto(page, 600, 600));
  await button(page, "سفید").click();
  await button(page, "حذف پس‌زمینه").click();
  await shows(page, "جزئیات ساخت");
  expect(runsOf(shop)[0].input).toMatchObject({ operationType: "REMOVE_BG", removeBgMode: "white" });

  await button(page, "افزودن به محصول").click();
  await button(page, "افزودن به قابلمه چدنی ۲۴ سانتی‌متری").click();
  await shows(page, "تصویر به عکس‌های «قابلمه چدنی ۲۴ سانتی‌متری» اضافه شد.");
  const pot = catalogOf(shop.at("naroon")).products.find(({ name }) => name.startsWith("قابلمه چدنی"));
  expect(pot?.images).toHaveLength(1);

  // The result belongs to the choices that it was made with. After changing them, the user can start a new picture.
  await button(page, "محصول، مرحله ۱").click();
  await button(page, "شفاف").click();
  await expect(button(page, "حذف پس‌زمینه")).toBeEnabled();
  await button(page, "سفید").click();
  await button(page, "مشاهده نتیجه").click();
  await shows(page, "جزئیات ساخت");
});

test("a product is placed in a scene, and the picture is changed by a word", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  await page.goto(`/studio/flow?mode=PRODUCT_STAGING&${POT}&exampleId=staging-garden`);
  // The second tap must not press the next step's button, which would start the picture.
  await button(page, "انتخاب صحنه").dblclick();
  await expect(button(page, "گوشهٔ سبز")).toHaveAttribute("aria-selected", "true");
  await page.getByLabel("تغییر دلخواه (اختیاری)").fill("نور صبح");
  await button(page, "ساخت تصویر").click();
  await shows(page, "جزئیات ساخت");
  expect(runsOf(shop)[0].input).toMatchObject({ referenceAssetId: "staging-garden", prompt: "نور صبح" });

  await page.getByLabel("تغییری که می‌خواهید").fill("سایه کمرنگ‌تر");
  await button(page, "اعمال تغییر").click();
  await shows(page, "می‌توانید از این صفحه خارج شوید");
  await shows(page, "جزئیات ساخت");
  expect(runsOf(shop)[0].attempts.map(({ prompt }) => prompt)).toEqual([null, "سایه کمرنگ‌تر"]);
});

test("a picture request whose reply was lost is tried again without a second picture", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const before = runsOf(shop).length;
  await page.goto(`/studio/flow?mode=REMOVE_BG&${POT}`);
  await loseReply(page, "**/v0/assets/studio/runs");
  await button(page, "حذف پس‌زمینه").click();
  await shows(page, "ساخت تصویر ناموفق بود");
  await button(page, "تلاش دوباره").click();
  await shows(page, "جزئیات ساخت");
  expect(runsOf(shop)).toHaveLength(before + 1);
});

test("a story gets its text; opened again, it brings its choices back", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto(`/studio/flow?mode=SOCIAL_CONTENT&format=STORY&${POT}&presetId=story-garden`);
  await page.getByLabel("نام محصول (اختیاری)").fill("قابلمه چدنی");
  await button(page, "انتخاب طرح").click();
  await button(page, "نوشتن متن").click();
  await expect(page.getByLabel("عنوان روی استوری")).toHaveValue("قابلمه چدنی");

  // This text must not be used for another product, even if writing a new one fails.
  await button(page, "محصول، مرحله ۱").click();
  await page.getByLabel("نام محصول (اختیاری)").fill("لیوان");
  shop.next("/v0/assets/studio/content/prepare", { method: "POST", refuse: "متن نوشته نشد" });
  await button(page, "متن، مرحله ۳").click();
  await shows(page, "متن نوشته نشد؛ تلاش دوباره");
  await expect(button(page, "ساخت استوری")).toBeDisabled();
  await button(page, "متن نوشته نشد؛ تلاش دوباره").click();
  await expect(page.getByLabel("عنوان روی استوری")).toHaveValue("لیوان");

  // Text that the user typed for another product is replaced as well.
  await page.getByLabel("عنوان روی استوری").fill("برای یک عمر");
  await button(page, "محصول، مرحله ۱").click();
  await page.getByLabel("نام محصول (اختیاری)").fill("فنجان");
  await button(page, "متن، مرحله ۳").click();
  await expect(page.getByLabel("عنوان روی استوری")).toHaveValue("فنجان");
  await page.getByLabel("عنوان روی استوری").fill("برای یک عمر");
  await button(page, "ساخت استوری").click();
  await shows(page, "جزئیات ساخت");

  await page.goto(`/studio/run/${runsOf(shop)[0].id}`);
  await shows(page, "جزئیات ساخت");
  await button(page, "متن، مرحله ۳").click();
  await expect(page.getByLabel("عنوان روی استوری")).toHaveValue("برای یک عمر");
  await expect(button(page, "مشاهده نتیجه")).toBeEnabled();
});

test("photos that were chosen are not lost without a question", async ({ page, signIn }) => {
  await signIn();
  await page.goto(`/studio/flow?mode=VIRTUAL_MODEL&${POT}`);
  await button(page, "انتخاب مدل").click();
  await button(page, "بازگشت").click();
  await button(page, "بازگشت").click();
  await button(page, "ادامه ویرایش").click();
  await expect(button(page, "انتخاب مدل")).toBeEnabled();
  await button(page, "بازگشت").click();
  await button(page, "خروج").click();
  await expect(page).toHaveURL(/\/studio$/);
});
