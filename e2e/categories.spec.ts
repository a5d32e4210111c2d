/*
 * Drives the forms for categories, units and currencies in the browser and compares the outcome
 * with the records that the local service holds. The tests take these records straight from the
 * catalog of the shop, so an assertion sees what a save wrote without another request. A click on
 * the save button does not wait for the service, so a test first waits for a toast or a changed
 * label, or polls. Refused and lost replies are arranged just before the request they should hit,
 * after the form has loaded.
 */
import type { Page } from "@playwright/test";
import { catalogOf } from "../local-service/catalog/records";
import type { Service } from "../local-service/service";
import { findChromium } from "./chromium";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

// The fake device supplies sound to record, and the fake UI grants the microphone without a prompt
// that a test could not answer. The path of the browser stands here too, because `launchOptions`
// is set as a whole.
test.use({
  launchOptions: {
    executablePath: findChromium(),
    args: ["--use-fake-device-for-media-stream", "--use-fake-ui-for-media-stream"],
  },
});

/**
 * The match is exact because Playwright otherwise accepts a part of a name, and filling fails when
 * several fields match.
 */
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
/** Ignores hidden texts: an older toast with the same text may still be in the page, behind the new one. */
const toast = (page: Page, text: string) => page.getByText(text).filter({ visible: true }).first();
/**
 * Matches the start of the name, since the button also names what it saves, such as "ذخیره واحد".
 * It returns once the click is done, not once the record is saved.
 */
const save = (page: Page) => page.getByRole("button", { name: /^ذخیره/ }).click();

/**
 * The option is looked up in the whole page and not inside the combobox, so it does not matter
 * where the open list is drawn.
 */
async function choose(page: Page, select: string, option: string) {
  await page.getByRole("combobox", { name: select }).click();
  await page.getByRole("option", { name: option }).click();
}

test("a category is created under another one, deactivated, and moved to the top level", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  await page.goto("/manage?type=categories");
  await page.getByRole("button", { name: "افزودن به دسته‌بندی‌ها" }).click();
  // The spaces around the name are deliberate: the form and the record must both have it without
  // them.
  await field(page, "نام دسته‌بندی").fill(" قالب کیک ");
  await page.getByRole("button", { name: "دسته‌بندی والد" }).click();
  await page.getByRole("radio", { name: "پخت‌وپز" }).click();
  await save(page);

  // The label ends with the state. The label of an inactive category does not contain this text,
  // so the partial match cannot confuse the two.
  await page.getByRole("button", { name: "قالب کیک، فعال" }).click();
  await expect(field(page, "نام دسته‌بندی")).toHaveValue("قالب کیک");
  await page.getByRole("button", { name: "تنظیمات پیشرفته" }).click();
  await page.getByRole("switch", { name: "دسته‌بندی فعال" }).click();
  await save(page);
  await expect(page.getByRole("button", { name: "قالب کیک، غیرفعال" })).toBeVisible();
  // A function, so that each call looks up the last category afresh. New categories are added at
  // the end.
  const saved = () => catalogOf(shop.at("naroon")).categories.at(-1);
  expect(saved()).toMatchObject({ name: "قالب کیک", parentId: 1 });

  await page.getByRole("button", { name: "قالب کیک، غیرفعال" }).click();
  await page.getByRole("button", { name: "دسته‌بندی والد" }).click();
  await page.getByRole("radio", { name: "بدون والد" }).click();
  await save(page);
  // Nothing on the page was awaited after this save, so the record is polled until the parent is
  // gone.
  await expect.poll(saved).toMatchObject({ name: "قالب کیک", parentId: null });
});

test("the tree folds, and shows categories whose parent is missing", async ({ page, shop, signIn }) => {
  await signIn();
  const { categories } = catalogOf(shop.at("naroon"));
  // No category has the id 404, so this one has no parent to hang under. Copying the first
  // category fills in the remaining properties. It must be added before the page loads the list.
  categories.push({ ...categories[0], id: 90, name: "بی‌سرپرست", parentId: 404 });
  await page.goto("/manage?type=categories");
  await expect(page.getByRole("button", { name: "بی‌سرپرست" })).toBeVisible();

  const child = page.getByRole("button", { name: "نگهداری مواد غذایی" });
  await expect(child).toBeVisible();
  await page.getByRole("button", { name: "زیرمجموعه‌های پخت‌وپز" }).click();
  await expect(child).toBeHidden();
  await page.getByRole("button", { name: "جستجو در دسته‌بندی‌ها" }).click();
  // The parent is still folded here, so a match has to appear in spite of that.
  await page.getByRole("textbox", { name: "جستجو در دسته‌بندی‌ها" }).fill("نگهداری");
  await expect(child).toBeVisible();
  await expect(page.getByRole("button", { name: "بی‌سرپرست" })).toBeHidden();
});

test("a unit is created and edited", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/unit");
  // Saving the empty form first shows that a missing label is reported.
  await save(page);
  await expect(toast(page, "لطفاً برچسب نوع واحد را وارد کنید")).toBeVisible();
  await field(page, "برچسب نوع واحد").fill("گونی");
  await choose(page, "نوع واحد", "وزنی");
  await field(page, "برچسب واحد پایه").fill("گونی ۵۰ کیلویی");
  await save(page);
  await expect(toast(page, "واحد ثبت شد")).toBeVisible();

  const { units } = catalogOf(shop.at("naroon"));
  // The service assigns the id, so it is read from the new record after the toast has confirmed
  // the save.
  const id = units.at(-1)?.id;
  await page.goto(`/unit/${id}`);
  await field(page, "برچسب واحد پایه").fill("کیسه");
  await save(page);
  await expect(toast(page, "واحد ویرایش شد")).toBeVisible();
  // Compares the whole record: the edit changed the base label, and must not lose the type or its
  // label.
  expect(units.at(-1)).toEqual({ id, type: "WEIGHT", typeLabel: "گونی", baseUnitLabel: "کیسه" });
});

test("a currency is created and edited", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/currency");
  await field(page, "نام ارز").fill("درهم امارات");
  // Typed in lower case with spaces, and expected as "AED" in the record.
  await field(page, "کد ارز").fill(" aed ");
  await field(page, "نماد ارز").fill("درهم");
  await save(page);
  await expect(toast(page, "ارز ثبت شد")).toBeVisible();

  const { currencies } = catalogOf(shop.at("naroon"));
  const id = currencies.at(-1)?.id;
  await page.goto(`/currency/${id}`);
  await field(page, "نماد ارز").fill("د.ا");
  await save(page);
  await expect(toast(page, "ارز ویرایش شد")).toBeVisible();
  expect(currencies.at(-1)).toMatchObject({ id, code: "AED", symbol: "د.ا", type: "FIAT" });
});

/**
 * Takes the refusal first and returns a function with the parameters that the loop below passes,
 * so that refusals and the lost reply are called alike. Naming POST leaves requests that read
 * categories alone.
 */
const refuse =
  (refusal: string | { status: number; message: string }) => async (_page: Page, shop: Service) =>
    shop.next("/v0/categories", { method: "POST", refuse: refusal });

// The second case has the status 200, so the app has to find the refusal in the body of the reply.
// In the third no reply arrives, and the message is the app's own.
for (const [name, spoil, message] of [
  ["refused", refuse("دسته‌ای با این نام هست"), "دسته‌ای با این نام هست"],
  ["refused under a success status", refuse({ status: 200, message: "ثبت ممکن نیست" }), "ثبت ممکن نیست"],
  ["lost", (page: Page) => loseReply(page, "**/v0/categories"), "اتصال به سرور برقرار نشد"],
] as const) {
  test(`a save that is ${name} keeps the form and what was typed`, async ({ page, shop, signIn }) => {
    await signIn();
    await page.goto("/category");
    await field(page, "نام دسته‌بندی").fill("قالب کیک");
    await spoil(page, shop);
    await save(page);
    await expect(toast(page, message)).toBeVisible();
    await expect(field(page, "نام دسته‌بندی")).toHaveValue("قالب کیک");

    // The question about leaving without saving proves that the form still counts as changed.
    await page.getByRole("button", { name: "بستن فرم دسته‌بندی" }).click();
    await expect(page.getByText("آیا می‌خواهید بدون ذخیره خارج شوید؟")).toBeVisible();
  });
}

test("without its record there is no form to overwrite it with", async ({ page, shop, signIn }) => {
  await signIn();
  shop.next("/v0/units/2", { refuse: "واحد در دسترس نیست" });
  await page.goto("/unit/2");
  await expect(page.getByText("واحد در دسترس نیست")).toBeVisible();
  // Checked after the error is visible. Before that, a hidden button could just mean that the page
  // is still loading.
  await expect(page.getByRole("button", { name: "ذخیره واحد" })).toBeHidden();
  await page.getByRole("button", { name: "تلاش مجدد" }).click();
  await expect(field(page, "برچسب نوع واحد")).toHaveValue("وزنی");
});

test("a spoken description fills what is still empty", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/category");
  await page.getByRole("button", { name: "تنظیمات پیشرفته" }).click();
  // Filled in before the suggestion comes, so this code must survive while the empty name is
  // filled.
  await field(page, "کد").fill("CAKE");
  await page.getByRole("button", { name: "تکمیل هوشمند" }).click();
  await page.getByRole("button", { name: "شروع ضبط" }).click();
  await page.getByRole("button", { name: "پایان ضبط" }).click();
  await expect(page.getByText("صدای ضبط‌شده")).toBeVisible();

  const ask = page.getByRole("button", { name: "ساخت پیشنهاد" });
  shop.next("/v0/categories/ai-complete", { method: "POST", refuse: "صدا شنیده نشد" });
  await ask.click();
  await expect(toast(page, "صدا شنیده نشد")).toBeVisible();
  // The refusal applied to one request, so asking again succeeds with the same recording.
  await ask.click();
  await page.getByRole("button", { name: "پر کردن فیلدهای خالی" }).click();
  await expect(toast(page, "پیشنهاد هوشمند روی فیلدهای خالی اعمال شد")).toBeVisible();
  await expect(field(page, "نام دسته‌بندی")).toHaveValue("لوازم قنادی");
  await expect(field(page, "کد")).toHaveValue("CAKE");
});

test("without a microphone a category is described in writing", async ({ page, signIn }) => {
  // Runs before the scripts of the page. The property is defined on `navigator` itself and hides
  // the inherited getter, which a plain assignment could not replace.
  await page.addInitScript(() => Object.defineProperty(navigator, "mediaDevices", { value: undefined }));
  await signIn();
  await page.goto("/category");
  await page.getByRole("button", { name: "تکمیل هوشمند" }).click();
  await page.getByRole("button", { name: "شروع ضبط" }).click();
  await expect(page.getByText("میکروفونی پیدا نشد")).toBeVisible();
  await field(page, "توضیح دسته‌بندی").fill("ابزار قنادی");
  await page.getByRole("button", { name: "ساخت پیشنهاد" }).click();
  await page.getByRole("button", { name: "پر کردن فیلدهای خالی" }).click();
  await expect(field(page, "نام دسته‌بندی")).toHaveValue("ابزار قنادی");
});
