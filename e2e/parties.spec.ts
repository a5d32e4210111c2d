/*
 * Drives the customer and supplier pages in a browser, finding buttons and fields by their Persian
 * names. Every test signs in and then opens a page by its address. Results are read from the page,
 * and where a record was created also from the records of "naroon" in the local service. Refusals
 * and lost replies are set up before the click that sends the request. Ids, names and counts come
 * from the sample data, so a change there can break these tests.
 */
import type { Page } from "@playwright/test";
import { customersOf } from "../local-service/sample/customers";
import { suppliersOf } from "../local-service/sample/suppliers";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

/**
 * Matches part of the accessible name, so a card is found by the person's name even if its name
 * holds more text.
 */
const card = (page: Page, name: string) => page.getByRole("button", { name });
const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).click();
/**
 * Without `exact`, "نام" would also match "نام خانوادگی", and filling an ambiguous locator fails.
 */
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
/** Ignores hidden texts: an older toast with the same text may still be in the page, behind the new one. */
const toast = (page: Page, text: string) => page.getByText(text).filter({ visible: true }).first();

/**
 * The filter's button is matched up to its colon, so whatever follows the colon does not matter.
 * The last match of the option is clicked, so that the same text earlier in the page does not make
 * the click ambiguous.
 */
async function choose(page: Page, filter: string, option: string) {
  await page.getByRole("button", { name: `${filter}:` }).click();
  await page.getByText(option, { exact: true }).last().click();
}

test("customers are found by name and filters, page by page", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/manage?type=customers");
  await expect(card(page, "شهرزاد امینی")).toBeVisible();
  // Wheel events go to whatever lies under the pointer, so it must be over the list first.
  await card(page, "شهرزاد امینی").hover();
  // Each try scrolls 2000 pixels further and gives the card 200 ms to come into view. The short
  // timeout makes a failed try scroll again soon.
  await expect(async () => {
    await page.mouse.wheel(0, 2000);
    await expect(card(page, "علیرضا سیدمحمدمهدی")).toBeInViewport({ timeout: 200 });
  }).toPass();

  await press(page, "فیلترهای مشتریان");
  await choose(page, "گروه مشتری", "همکاران");
  await expect(card(page, "قنادی شیرین‌کام")).toBeVisible();
  await expect(card(page, "شهرزاد امینی")).toBeHidden();
  // The group filter is still set, so the empty result is for both filters together.
  await choose(page, "وضعیت", "بایگانی‌شده");
  await expect(page.getByText("مشتری‌ای با این فیلترها پیدا نشد")).toBeVisible();
  await press(page, "پاک کردن فیلترها");

  await press(page, "جستجو در مشتریان");
  await field(page, "جستجو در مشتریان").fill("شهرزاد");
  // Checked before the match below, because "شهرزاد امینی" may be visible before the search has
  // taken effect.
  await expect(card(page, "بهرام توکلی")).toBeHidden();
  await expect(card(page, "شهرزاد امینی")).toBeVisible();
});

test("a customer is created in a group, and corrected later", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/manage?type=customers");
  await press(page, "افزودن به مشتریان");
  await press(page, "ذخیره مشتری");
  await expect(toast(page, "لطفاً نام مشتری را وارد کنید")).toBeVisible();
  await field(page, "نام").fill("مریم");
  await field(page, "موبایل").fill("09350001122");
  await press(page, "انتخاب گروه‌های مشتریان");
  await page.getByRole("checkbox", { name: "مشتریان همیشگی" }).click();
  await page.getByRole("checkbox", { name: "همکاران" }).click();
  await press(page, "تأیید انتخاب گروه‌ها");
  // The names are not in the order of the clicks: "مشتریان همیشگی" was ticked first but stands
  // last.
  await expect(page.getByText("همکاران، مشتریان همیشگی")).toBeVisible();
  // A double tap must not create the customer twice.
  await page.getByRole("button", { name: "ذخیره مشتری" }).dblclick();

  await card(page, "مریم").click();
  await field(page, "موبایل").fill("");
  await field(page, "نام خانوادگی").fill("راد");
  // Closing with unsaved changes asks a question. "خیر" returns to the form with its changes,
  // which the save then records.
  await press(page, "بستن فرم");
  await press(page, "خیر");
  await press(page, "ذخیره مشتری");
  await expect(card(page, "مریم راد")).toBeVisible();
  const created = customersOf(shop.at("naroon")).filter(({ firstName }) => firstName === "مریم");
  // An array matches only at equal length, so this also proves that the double tap created one
  // customer. The emptied mobile is stored as an empty string.
  expect(created).toMatchObject([{ lastName: "راد", mobile: "", customerGroupIds: [2, 1] }]);
});

test("a save whose reply is lost keeps what was typed", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/customer/2");
  await field(page, "نام").fill("بهروز");
  await loseReply(page, "**/v0/customers/2");
  await press(page, "ذخیره مشتری");
  await expect(toast(page, "اتصال به سرور برقرار نشد")).toBeVisible();
  await expect(field(page, "نام")).toHaveValue("بهروز");
});

test("a customer is deactivated, activated and brought back from the archive", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  await page.goto("/customer/2");
  // Refuses one request. The same clicks therefore fail in the first round of the loop and succeed
  // in the second.
  shop.next("/v0/customers/2/deactivate", { method: "POST", refuse: "حساب مشتری تسویه نیست" });
  for (const outcome of ["حساب مشتری تسویه نیست", "این مشتری غیرفعال است"]) {
    await press(page, "غیرفعال‌کردن مشتری");
    await expect(page.getByText("غیرفعال‌کردن «بهرام توکلی»")).toBeVisible();
    await press(page, "غیرفعال شود");
    await expect(page.getByText(outcome)).toBeVisible();
  }
  await press(page, "فعال‌سازی مشتری");
  await expect(card(page, "غیرفعال‌کردن مشتری")).toBeVisible();

  // This customer is archived, so the form stays read-only until the customer is brought back.
  await page.goto("/customer/39");
  await expect(field(page, "نام")).not.toBeEditable();
  await press(page, "بازگردانی مشتری از بایگانی");
  await expect(field(page, "نام")).toBeEditable();
});

test("a customer's account leads to the receipts and the contracts", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/customer/3");
  await card(page, "قرارداد اقساطی ۲۰۱").click();
  await expect(page).toHaveURL(/\/installments\//);
  await page.goto("/customer/4");
  await expect(page.getByText("از ۱ رسید بیعانه")).toBeVisible();
  await card(page, "اعتبار مشتری").click();
  await expect(page).toHaveURL(/\/orders\/deposits\?.*customerId=4/);
});

test("a supplier is created, corrected and removed", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/manage?type=suppliers");
  await press(page, "افزودن به تامین‌کنندگان");
  await field(page, "نام").fill("پخش نوین");
  await press(page, "ذخیره تامین‌کننده");
  await expect(page.getByText("شماره موبایل یا ایمیل تامین‌کننده را وارد کنید.")).toBeVisible();
  await expect(field(page, "موبایل")).toBeFocused();
  // The prefix, Persian digits, space and hyphen are normalised on saving: "+98 ۹۳۵-۰۰۰ ۱۱۲۲"
  // becomes "09350001122".
  await field(page, "موبایل").fill("+98 ۹۳۵-۰۰۰ ۱۱۲۲");
  await page.getByRole("button", { name: "ذخیره تامین‌کننده" }).dblclick();

  await press(page, "ویرایش تامین‌کننده پخش نوین");
  await expect(field(page, "موبایل")).toHaveValue("09350001122");
  await field(page, "نشانی").fill("تهران");
  // Tied to the id that the service gives the new supplier. With another id the save would go
  // through, and the message below would not appear.
  shop.next("/v0/suppliers/cnew00000010", { method: "PATCH", refuse: "این نام تکراری است" });
  await press(page, "ذخیره تامین‌کننده");
  await expect(page.getByText("این نام تکراری است").last()).toBeVisible();
  await expect(field(page, "نشانی")).toHaveValue("تهران");
  await press(page, "ذخیره تامین‌کننده");

  await press(page, "ویرایش تامین‌کننده پخش نوین");
  await expect(field(page, "نشانی")).toHaveValue("تهران");
  await press(page, "حذف تامین‌کننده");
  await press(page, "حذف شود");
  // Waits for the list first: `toBeHidden` also passes for an element that is not in the page yet.
  await expect(card(page, "پخش ظروف آشپزخانه کاسپین")).toBeVisible();
  await expect(card(page, "پخش نوین")).toBeHidden();
  // One supplier was added and one removed. A second one from the double tap would raise this
  // count.
  expect(suppliersOf(shop.at("naroon"))).toHaveLength(9);
});

test("an archived supplier is found and brought back", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/manage?type=suppliers");
  await press(page, "فیلترهای تامین‌کنندگان");
  await choose(page, "وضعیت", "بایگانی‌شده");
  await press(page, "ویرایش تامین‌کننده واردات بلور یزدان");
  await press(page, "بازگردانی از بایگانی");
  await expect(field(page, "نام")).toBeEditable();
  await press(page, "بستن فرم تامین‌کننده");
  // The filter for archived suppliers is still on, and the one brought back was the last of them.
  await expect(page.getByText("تامین‌کنندهٔ بایگانی‌شده‌ای نیست")).toBeVisible();
});

test("a supplier is created while one is being chosen for a receipt", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/inventory-document");
  await press(page, "انتخاب تامین‌کننده");
  await expect(card(page, "چای گلستان لاهیجان")).toBeVisible();
  await expect(card(page, "پخش مویرگی البرز")).toBeHidden();
  await field(page, "جستجوی تامین‌کننده").fill("پخش نو");
  await press(page, "ایجاد «پخش نو»");
  // Going through the fields with Enter brings up the message, without a tap on the button.
  await field(page, "نام تامین‌کننده").press("Enter");
  await field(page, "شماره موبایل").press("Enter");
  await expect(page.getByText("شماره موبایل یا ایمیل تامین‌کننده را وارد کنید.")).toBeVisible();
  await field(page, "شماره موبایل").fill("۰۹۳۵-۱۱۱۲۲۳۳");
  await press(page, "ایجاد و انتخاب تامین‌کننده");
  // The button keeps its accessible name while its text changes to the chosen supplier, so it is
  // found by the one and checked by the other.
  await expect(page.getByRole("button", { name: "انتخاب تامین‌کننده", exact: true })).toHaveText("پخش نو");
  // New suppliers are put at the front of the list.
  expect(suppliersOf(shop.at("naroon"))[0]).toMatchObject({ name: "پخش نو", mobile: "09351112233" });
});

for (const [path, text] of [
  ["/supplier/۱۲", "شناسه تامین‌کننده معتبر نیست."],
  ["/supplier/cnobodyknows", "تامین‌کننده پیدا نشد"],
  ["/customer/999", "خطا در بارگذاری مشتری"],
  ["/customer/abc", "نشانی این صفحه معتبر نیست."],
]) {
  // The path is part of the title because titles within a file must differ.
  test(`without its record there is no form at ${path}`, async ({ page, signIn }) => {
    await signIn();
    await page.goto(path);
    await expect(page.getByText(text)).toBeVisible();
    await expect(page.getByRole("button", { name: /^ذخیره/ })).toBeHidden();
  });
}
