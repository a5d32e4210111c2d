import type { Page } from "@playwright/test";
import { inventoryDocumentsOf } from "../local-service/inventory/documents";
import { findVariant, quantityIn } from "../local-service/inventory/stock";
import { stockDocumentsOf } from "../local-service/inventory/stock-records";
import type { Service } from "../local-service/service";
import { fakeCamera } from "./fake-camera";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";
import { touchNumber } from "./touch";

const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).last().click();
const shows = (page: Page, text: string | RegExp) => expect(page.getByText(text).last()).toBeVisible();
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true }).last();

const CAST_IRON = 10;
const stockOf = (shop: Service, variantId: number) => {
  const found = findVariant(shop.at("naroon"), variantId);
  return found ? quantityIn(found.variant, 1) : Number.NaN;
};

async function chooseBranch(page: Page) {
  await page.getByRole("combobox", { name: "شعبه" }).click();
  await page.getByRole("option", { name: "شعبه پیروزی" }).click();
}

async function pick(page: Page, search: string, product: string) {
  await field(page, "جستجوی کالا با بارکد، نام یا SKU").fill(search);
  const name = new RegExp(`^(افزودن|ویرایش تعداد) ${product}`);
  await page.getByRole("button", { name }).first().click();
}

async function add(page: Page, search: string, product: string, quantity: string, confirm = "افزودن به سند") {
  await pick(page, search, product);
  await field(page, "تعداد").fill(quantity);
  await press(page, confirm);
}

test("two products are received from a supplier and confirmed", async ({ page, shop, signIn }) => {
  await signIn();
  const before = stockOf(shop, CAST_IRON);
  await page.goto("/inventory-document?type=GOODS_RECEIPT");
  await press(page, "افزودن کالا به سند");
  await shows(page, "شعبه سند را انتخاب کنید");
  await chooseBranch(page);
  await press(page, "ذخیره سند انبار");
  await shows(page, "انتخاب تامین‌کننده برای ورود کالا الزامی است");
  await press(page, "انتخاب تامین‌کننده");
  await page.getByText("پخش ظروف آشپزخانه کاسپین").last().click();

  await press(page, "افزودن کالا به سند");
  await pick(page, "CK-10", "قابلمه چدنی");
  // The field already has the focus, but many users tap it anyway.
  await field(page, "تعداد").click();
  await page.keyboard.type("۶");
  await press(page, "افزودن به سند");
  await shows(page, "افزوده شد • تعداد: ۶");
  await add(page, "CK-20", "تابه گرانیتی", "12");
  await add(page, "CK-20", "تابه گرانیتی", "2,5", "ثبت مقدار");
  await shows(page, "۲ کالا · تعداد کل ۸٫۵");
  await press(page, "لغو آخرین افزودن");
  await shows(page, "۲ کالا · تعداد کل ۱۸");
  await press(page, "تأیید کالاهای انتخاب‌شده و بازگشت به سند");

  shop.next("/v0/documents", { refuse: "دوره مالی بسته است" });
  await press(page, "ذخیره سند انبار");
  await shows(page, "دوره مالی بسته است");
  await shows(page, "۲ قلم · تعداد کل ۱۸");
  await press(page, "ذخیره سند انبار");
  await expect
    .poll(() => inventoryDocumentsOf(shop.at("naroon"))[0].items)
    .toMatchObject([
      { variantId: CAST_IRON, value: 6 },
      { variantId: 20, value: 12 },
    ]);

  // After saving, the app shows the receipt in the list, where the user can open and confirm it. Only then are its
  // products in stock.
  const { id } = inventoryDocumentsOf(shop.at("naroon"))[0];
  await expect(page.getByRole("button", { name: new RegExp(`^دریافت کالا ${id}`) })).toBeVisible();
  await page.goto("/inventory-document?type=GOODS_RECEIPT");
  await expect(page.getByRole("button", { name: "افزودن کالا به سند" }).last()).toBeVisible();
  await expect(page.getByText("قابلمه چدنی")).toBeHidden();

  await page.goto(`/inventory-document/${id}`);
  await shows(page, /^قرمز · SKU: /);
  await press(page, "ویرایش پیش‌نویس");
  await expect(field(page, "توضیحات")).toBeVisible();
  await shows(page, /^قرمز · SKU: /);
  await press(page, "بستن فرم سند انبار");
  // Without a reply, the confirmation seems to have failed, but the products have been added to the stock.
  await loseReply(page, "**/confirm");
  await press(page, "تایید سند");
  await shows(page, "تایید سند انبار");
  await press(page, "تایید سند");
  await expect(page.getByText("تایید شده", { exact: true })).toBeVisible();
  expect(stockOf(shop, CAST_IRON)).toBe(before + 6);
});

test("a scanned product keeps its typed quantity, and one still being looked up is waited for", async ({
  context,
  page,
  shop,
  signIn,
}) => {
  await signIn();
  await context.grantPermissions(["camera"]);
  const scan = await fakeCamera(page);
  await page.goto("/inventory-document?type=GOODS_RECEIPT");
  await chooseBranch(page);
  await press(page, "افزودن کالا به سند");
  await press(page, "اسکن بارکد");
  await shows(page, "بارکد را داخل کادر دوربین نگه دارید");
  const now = Date.now();
  await page.clock.setFixedTime(now);
  await scan("6264120000102");
  await shows(page, "۱ کالا · تعداد کل ۱");
  await add(page, "CK-10", "قابلمه چدنی", "24", "ثبت مقدار");
  await shows(page, "۱ کالا · تعداد کل ۲۴");
  // The product is still in front of the camera, which needs time to start again.
  await page.clock.setFixedTime(now + 1500);
  shop.next("/v0/products/variants/search", { slow: 1000 });
  await scan("6264120000102", "6264120000201");
  await press(page, "تأیید کالاهای انتخاب‌شده و بازگشت به سند");
  await shows(page, "۲ قلم · تعداد کل ۲۵");
});

test("a receipt that was saved unchanged and refused keeps up with what others change", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const receipt = inventoryDocumentsOf(shop.at("naroon")).find(
    ({ type, status }) => type === "GOODS_RECEIPT" && status === "DRAFT",
  );
  if (!receipt) throw new Error("no draft");
  const path = `/inventory-document/${receipt.id}/edit`;
  await page.goto(path);
  await shows(page, /^قرمز · SKU: /);
  shop.next(`/v0/documents/${receipt.id}`, { refuse: "دوره مالی بسته است", method: "PATCH" });
  await press(page, "ذخیره سند انبار");
  await shows(page, "دوره مالی بسته است");
  receipt.description = "رسید همکار";
  await page.reload();
  await expect(field(page, "توضیحات")).toHaveValue("رسید همکار");
  await field(page, "توضیحات").fill("");
  receipt.items[0].value = 60;
  receipt.items.push({ id: 1, variantId: 80, value: 40, unitPrice: null, expirationDate: null });
  await press(page, "ذخیره سند انبار");
  await shows(page, "پیش‌نویس سند ویرایش شد");
  expect(receipt.description).toBeNull();
  expect(receipt.items.map(({ value }) => value)).toEqual([60, 12, 2.5, 40]);
});

test("who may only correct stock is offered corrections", async ({ page, shop, signIn }) => {
  await signIn({ as: "warehouse" });
  const member = shop.shop.memberships.find(
    ({ businessId, roleKey }) => businessId === "naroon" && roleKey === "warehouse",
  );
  if (!member) throw new Error("nobody there");
  member.revokedPermissions = ["inventory.documents", "inventory.confirm"];
  await page.goto("/inventory-document?type=GOODS_RECEIPT");
  await expect(page.getByRole("button", { name: /^نوع سند: / })).toHaveText([
    "افزایش موجودی",
    "کاهش موجودی",
    "ضایعات",
  ]);
  await expect(page.getByRole("heading", { name: "افزایش موجودی" })).toBeVisible();
});

test("the window of the products says itself what a new one still needs", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/inventory-document?type=COUNT");
  await chooseBranch(page);
  await press(page, "افزودن کالا به سند");
  const picker = page.getByRole("dialog");
  await field(page, "جستجوی کالا با بارکد، نام یا SKU").fill("گلدان");
  await press(page, "ساخت محصول جدید");
  await field(page, "موجودی شمارش‌شده").fill("");
  await press(page, "ایجاد و افزودن");
  await expect(picker.getByText("موجودی شمارش‌شده را وارد کنید")).toBeVisible();
  // A tap outside the sheet does not discard what was typed.
  await page.mouse.click(195, 40);
  await press(page, "ایجاد و افزودن");
  await page.keyboard.press("Escape");
  await expect(page.getByRole("button", { name: "ایجاد و افزودن" })).toHaveCount(0);
  await expect(picker).toBeVisible();
});

test("goods scanned by hand are counted while the chosen ones are looked through", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  await page.goto("/inventory-document?type=COUNT");
  await chooseBranch(page);
  await press(page, "افزودن کالا به سند");
  const search = field(page, "جستجوی کالا با بارکد، نام یا SKU");
  const scan = async () => {
    await expect(search).toBeFocused();
    // The text in the field is selected a moment after the field gets the focus.
    await page.evaluate(() => new Promise((done) => setTimeout(done)));
    await page.keyboard.type("6264120000102\n");
  };
  await search.click();
  await scan();
  await shows(page, "۱ کالا · جمع شمارش ۱");
  await page.getByRole("tab", { name: "انتخاب‌شده" }).click();
  await scan();
  await shows(page, "۱ کالا · جمع شمارش ۲");

  // Some scanners insert a whole code at once. While the first piece's code is still being looked up, the identical
  // code of the second piece replaces it in the field, so the text does not change. Both must be counted.
  shop.next("/v0/products/variants/search", { slow: 1000 });
  const insertCode = () =>
    page.evaluate(() => {
      document.execCommand("insertText", false, "6264120000102");
      document.activeElement?.dispatchEvent(new KeyboardEvent("keydown", { key: "Enter", bubbles: true }));
    });
  for (const _piece of [1, 2]) {
    await insertCode();
    await page.keyboard.press("Shift", { delay: 350 });
  }
  await shows(page, "۱ کالا · جمع شمارش ۴");

  // A code that is scanned into a quantity is not counted. A scroll that then starts on the quantity must not cost the
  // next code as well.
  const quantity = await touchNumber(field(page, "تعداد قابلمه چدنی ۲۴ سانتی‌متری"));
  await insertCode();
  await shows(page, /^این کالا به سند اضافه نشد/);
  const touches = [{ identifier: 0, clientX: 0, clientY: 0 }];
  await quantity.dispatchEvent("touchstart", { touches, changedTouches: touches, targetTouches: touches });
  await quantity.dispatchEvent("touchcancel", { changedTouches: touches });
  await scan();
  await shows(page, "۱ کالا · جمع شمارش ۵");
});

test("a touched quantity stays under the finger for the second tap of a double tap", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const receipt = inventoryDocumentsOf(shop.at("naroon")).find(
    ({ type, status }) => type === "GOODS_RECEIPT" && status === "DRAFT",
  );
  if (!receipt) throw new Error("no draft");
  receipt.items = Array.from({ length: 9 }, (_, id) => ({ ...receipt.items[0], id }));
  await page.goto(`/inventory-document/${receipt.id}/edit`);
  await press(page, "افزودن کالا به سند");
  await page.getByRole("tab", { name: "انتخاب‌شده" }).click();
  const quantity = page
    .getByRole("dialog")
    .getByRole("textbox", { name: /^تعداد/ })
    .nth(1);
  const place = async () => {
    // Waits until the list no longer moves.
    await quantity.hover();
    return quantity.boundingBox();
  };
  const before = await place();
  await page.clock.install();
  await page.clock.pauseAt(Date.now() + 10_000);
  await quantity.click();
  await page.clock.runFor(300);
  expect(await place()).toEqual(before);
  await page.clock.runFor(50);
  expect((await place())?.y).toBeLessThan(before?.y ?? 0);
});

test("a shelf is counted, and the count is taken back", async ({ page, shop, signIn }) => {
  await signIn();
  const before = stockOf(shop, CAST_IRON);
  await page.goto("/inventory-document?type=COUNT");
  await chooseBranch(page);
  await press(page, "افزودن کالا به سند");
  await pick(page, "CK-10", "قابلمه چدنی");
  await field(page, "موجودی شمارش‌شده").fill("0");
  await press(page, "افزودن به سند");
  await press(page, "تأیید کالاهای انتخاب‌شده و بازگشت به سند");
  await shows(page, /^شمارش از .* شروع شده است/);
  await expect(field(page, "توضیحات")).not.toBeEditable();
  await press(page, "نوع سند: دریافت کالا");
  await press(page, "ادامهٔ شمارش");
  expect(stockDocumentsOf(shop.at("naroon"))[0].status).toBe("COUNTING");

  // An unfinished document is stored on the phone.
  await page.reload();
  await shows(page, "پیش‌نویس قبلی بازیابی شد");
  await press(page, "ذخیره سند انبار");
  await expect(page.getByText("ثبت‌شده", { exact: true })).toBeVisible();
  expect(stockOf(shop, CAST_IRON)).toBe(0);

  await press(page, "ابطال سند انبار");
  await press(page, "ابطال سند");
  await expect(page.getByText("باطل‌شده", { exact: true })).toBeVisible();
  expect(stockOf(shop, CAST_IRON)).toBe(before);
});

test("a document whose reply was lost and that was changed since is recorded anew only when asked", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const records = stockDocumentsOf(shop.at("naroon"));
  const before = records.length;
  await page.goto("/inventory-document?type=WASTE");
  await chooseBranch(page);
  await press(page, "افزودن کالا به سند");
  await add(page, "TW-70", "بشقاب سفالی", "1");
  await press(page, "تأیید کالاهای انتخاب‌شده و بازگشت به سند");
  await loseReply(page, "**/v0/stock/documents");
  await press(page, "ذخیره سند انبار");
  await shows(page, "سند ثبت نشد");
  await press(page, "بستن فرم سند انبار");
  await shows(page, /^شاید این سند ثبت شده باشد/);
  await press(page, "خیر");
  await press(page, /^افزایش تعداد بشقاب سفالی/);
  await press(page, "ذخیره سند انبار");
  await shows(page, /^«سند ضایعات .*» با همین شناسه/);
  expect(stockDocumentsOf(shop.at("naroon"))).toHaveLength(before + 1);
  await press(page, "سند تازه");
  await expect(page.getByText("ثبت‌شده", { exact: true })).toBeVisible();
  expect(stockDocumentsOf(shop.at("naroon"))).toHaveLength(before + 2);
});

test("goods are found by the label of their shelf, and get another place", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/inventory/location-scan");
  await field(page, "کد محل").fill("z9");
  await field(page, "کد محل").press("Enter");
  await shows(page, "محلی با این کد پیدا نشد");
  await field(page, "کد محل").fill("a ۰۱");
  await field(page, "کد محل").press("Enter");
  await press(page, /^قابلمه چدنی/);

  await page.getByRole("button", { name: "افزودن محل", exact: true }).first().click();
  await field(page, "جست‌وجوی محل").fill("b02");
  await press(page, "محل B-02");
  await press(page, "محل اصلی کردن B-02");
  await expect(page.getByRole("button", { name: "محل اصلی B-02" })).toBeVisible();
  await press(page, "برداشتن محل C-02");
  await expect(page.getByRole("button", { name: "برداشتن محل C-02" })).toBeHidden();
});

test("a stock document is found by its number, an older one by its words", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/manage?type=inventory-documents");
  await expect(page.getByRole("button", { name: /^سند ضایعات ۷، ثبت‌شده/ })).toBeVisible();
  await press(page, /^جستجو/);
  const search = page.getByRole("textbox");
  await search.fill("ضایعات");
  await shows(page, "برای پیدا کردن سند انبار، شمارهٔ سند را بنویسید.");
  await search.fill("۷");
  await expect(page.getByRole("button", { name: /^سند تعدیل/ })).toBeHidden();
  await search.fill("99");
  await shows(page, "سند انبار ۹۹ پیدا نشد");

  await page.getByRole("tab", { name: "رسیدها و اسناد قدیم" }).click();
  await shows(page, "نتیجه‌ای برای “99” یافت نشد");
  await search.fill("خرید فصل");
  await press(page, /^دریافت کالا 58، تایید شده/);
  await shows(page, "جمع تقریبی خرید");
});
