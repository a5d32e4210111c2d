import type { Page } from "@playwright/test";
import { catalogOf } from "../local-service/catalog/records";
import { variantWordsOf } from "../local-service/catalog/variants";
import type { Service } from "../local-service/service";
import { drawPhoto } from "./draw-photo";
import { fakeCamera } from "./fake-camera";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";
import { pressKeepingFocus, touchNumber } from "./touch";

const press = (page: Page, name: string | RegExp) => page.getByRole("button", { name, exact: true }).click();
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
/** Ignores hidden texts: an older toast with the same text may still be in the page, behind the new one. */
const toast = (page: Page, text: string) => page.getByText(text).filter({ visible: true }).first();
const productsOf = (shop: Service) => catalogOf(shop.at("naroon")).products;
const named = (shop: Service, name: string) => productsOf(shop).filter((one) => one.name === name);

async function openForm(page: Page, title: string) {
  await page.goto("/product");
  await field(page, "عنوان محصول").fill(title);
}

async function setPrice(page: Page, price: string) {
  await press(page, "ویرایش قیمت و تخفیف محصول");
  await field(page, "قیمت").fill(price);
  await press(page, "تایید");
  await expect(page.getByRole("button", { name: "تایید", exact: true })).toBeHidden();
}

async function setStock(page: Page, branch: string, quantity: string) {
  await press(page, "ویرایش موجودی محصول");
  await page.getByRole("combobox", { name: /^شعبه/ }).click();
  await page.getByRole("option", { name: branch }).click();
  await field(page, "موجودی").fill(quantity);
  await press(page, "تایید");
}

test("a product is made with its photo, price and stock", async ({ page, shop, signIn }) => {
  await signIn();
  await openForm(page, "فنجان سفالی");
  await press(page, "افزودن تصویر محصول");
  const chooser = page.waitForEvent("filechooser");
  await press(page, "گالری");
  const photo = await chooser;
  await expect(page.getByRole("button", { name: "ذخیره محصول" })).toHaveAttribute("aria-busy", "true");
  await photo.setFiles(await drawPhoto(page, 600, 600));
  await expect(page.getByText("اصلی", { exact: true })).toBeVisible();
  await setPrice(page, "۱۲۰۰۰۰");
  await setStock(page, "شعبه پیروزی", "12");
  await press(page, "ذخیره محصول");

  await expect(toast(page, "محصول ایجاد شد")).toBeVisible();
  await expect(field(page, "عنوان محصول")).toBeHidden();
  expect(named(shop, "فنجان سفالی")).toMatchObject([
    {
      images: [{}],
      variants: [{ prices: [{ price: 120000, currencyId: 1 }], stock: [{ quantity: 12 }, {}] }],
    },
  ]);
});

test("a refused save keeps the form, and the next one makes no second product", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  await openForm(page, "سبد حصیری");
  await setStock(page, "شعبه نارمک", "2.5");
  shop.next("/v0/products", { method: "POST", refuse: "سهمیهٔ کالا پر است" });
  await press(page, "ذخیره محصول");
  await expect(toast(page, "سهمیهٔ کالا پر است")).toBeVisible();
  await expect(field(page, "عنوان محصول")).toHaveValue("سبد حصیری");

  await loseReply(page, "**/v0/products");
  await press(page, "ذخیره محصول");
  await expect(toast(page, "ذخیره کامل نشد")).toBeVisible();
  await press(page, "ذخیره محصول");
  await expect(field(page, "عنوان محصول")).toBeHidden();
  expect(named(shop, "سبد حصیری")).toMatchObject([{ variants: [{ stock: [{}, { quantity: 2.5 }] }] }]);
});

test("a new product outlives the end of the app until it is sent", async ({ page, shop, signIn }) => {
  await signIn();
  await openForm(page, "سینی مسی");
  await setPrice(page, "640000");
  await page.reload();
  await expect(field(page, "عنوان محصول")).toHaveValue("سینی مسی");

  await loseReply(page, "**/v0/products");
  await press(page, "ذخیره محصول");
  await expect(toast(page, "ذخیره کامل نشد")).toBeVisible();
  await page.getByPlaceholder("توضیحات محصول").fill("دست‌ساز");
  await page.reload();
  // The form is empty now. If the draft had been restored, closing it would ask for a confirmation.
  await press(page, "بستن فرم محصول");
  await expect(field(page, "عنوان محصول")).toBeHidden();
  expect(named(shop, "سینی مسی")).toMatchObject([{ variants: [{ prices: [{ price: 640000 }] }] }]);
});

test("a new product gets its variants, each with its own price", async ({ page, shop, signIn }) => {
  await signIn();
  await openForm(page, "کاسه لعابی");
  await setPrice(page, "90000");
  await press(page, "ویرایش تنوع‌های محصول");
  for (const name of ["رنگ", "سفید", "مشکی"]) await page.getByRole("checkbox", { name, exact: true }).click();
  await press(page, "ساخت ترکیب‌ها");
  await field(page, "قیمت رنگ: مشکی به تومان").fill("95000");
  await press(page, "ثبت تنوع‌ها");
  await expect(page.getByText("تنوع‌ها (۲)")).toBeVisible();
  await press(page, "ذخیره محصول");
  await expect(field(page, "عنوان محصول")).toBeHidden();
  const [made] = named(shop, "کاسه لعابی");
  expect(made.variants.map((one) => [one.attributes[0].value, one.prices[0].price])).toEqual([
    ["سفید", 90000],
    ["مشکی", 95000],
  ]);
});

test("a discount is typed as a percentage, then as an amount", async ({ page, shop, signIn }) => {
  await signIn();
  await openForm(page, "سینی چوبی");
  await press(page, "ویرایش قیمت و تخفیف محصول");
  await field(page, "قیمت").fill("200000");
  await pressKeepingFocus(page.getByRole("switch", { name: "تخفیف" }));
  // The price must not get the digits of a discount that is typed before its field is touched.
  await page.keyboard.type("10");
  await expect(field(page, "قیمت")).toHaveValue("200000");
  await field(page, "میزان تخفیف درصدی").fill("10");
  await page.getByRole("combobox", { name: /^نوع تخفیف/ }).click();
  await page.getByRole("option", { name: "تخفیف ثابت" }).click();
  await touchNumber(field(page, "میزان تخفیف ثابت به تومان"));
  await page.keyboard.type("30000");
  await press(page, "تایید");
  await press(page, "ذخیره محصول");
  await expect(field(page, "عنوان محصول")).toBeHidden();
  expect(named(shop, "سینی چوبی")).toMatchObject([
    { variants: [{ prices: [{ price: 200000, discountPercent: 15 }] }] },
  ]);
});

test("a discount on sizes with different prices is a percentage, and is shown", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const [, pan] = productsOf(shop);
  const prices = pan.variants.flatMap((one) => one.prices);
  for (const price of prices) price.discountPercent = 20;
  if (pan.base) pan.base.prices = [];
  await page.goto("/product/2");
  const row = page.getByRole("button", { name: "ویرایش قیمت و تخفیف محصول" });
  await expect(row).toContainText("۲۰٪ تخفیف");
  await row.click();
  await expect(page.getByRole("combobox", { name: /^نوع تخفیف/ })).toBeDisabled();
  await touchNumber(field(page, "میزان تخفیف درصدی"));
  await page.keyboard.type("30");
  await press(page, "تایید");
  await press(page, "ویرایش تنوع‌های محصول");
  await expect(page.getByText("قیمت پیش از ۳۰٪ تخفیف").first()).toBeVisible();
  await press(page, "ثبت تنوع‌ها");
  await press(page, "ذخیره محصول");
  await expect(field(page, "عنوان محصول")).toBeHidden();
  expect(prices.map((one) => one.discountPercent)).toEqual([30, 30, 30]);
});

test("variants from a preset without prices cost what was typed, and a notice tells that they have no stock", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const [, sizes] = variantWordsOf(shop.at("naroon")).presets;
  sizes.categoryIds = [1];
  sizes.combinationPrices = [{ combinationKey: "2:201", price: null, discountPercent: null, currencyId: 1 }];
  await openForm(page, "تابه مسی");
  await setPrice(page, "90000");
  await setStock(page, "شعبه پیروزی", "12");
  await press(page, "انتخاب دسته‌بندی محصول");
  await page.getByRole("checkbox", { name: "پخت‌وپز" }).click();
  await press(page, "تایید");
  await press(page, "اعمال «سه اندازه»");
  await expect(toast(page, "موجودی خود کالا به تنوع‌ها منتقل نمی‌شود")).toBeVisible();
  await press(page, "ذخیره محصول");
  await expect(field(page, "عنوان محصول")).toBeHidden();
  const [made] = named(shop, "تابه مسی");
  expect(made.variants.map((one) => one.prices[0]?.price)).toEqual([90000, 90000, 90000]);
  expect(sizes.productIds).not.toContain(made.id);
});

test("a product is changed, and left with a question while it is not saved", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  await page.goto("/product/4");
  const save = page.getByRole("button", { name: "ذخیره محصول" });
  await expect(save).toBeDisabled();
  await field(page, "عنوان محصول").fill("زودپز ۹ لیتری");
  await press(page, "بستن فرم محصول");
  await expect(page.getByText("آیا می‌خواهید بدون ذخیره خارج شوید؟")).toBeVisible();
  await press(page, "خیر");
  await setPrice(page, "3500000");
  await save.click();
  await expect(toast(page, "محصول با موفقیت ویرایش شد")).toBeVisible();
  await expect(save).toBeHidden();
  expect(productsOf(shop).find((one) => one.id === 4)).toMatchObject({
    name: "زودپز ۹ لیتری",
    description: "سوپاپ دوگانه و واشر یدکی",
    variants: [{ prices: [{ price: 3500000 }] }],
  });
});

test("one scan adds one barcode, and no link on the package", async ({ context, page, signIn }) => {
  await signIn();
  await context.grantPermissions(["camera"]);
  const scan = await fakeCamera(page);
  await page.goto("/product");
  await press(page, "بارکدهای محصول");
  await press(page, "اسکن با دوربین");
  await expect(page.getByText("بارکد را داخل کادر دوربین نگه دارید")).toBeVisible();
  await scan("https://example.com/tea");
  await scan("6264120000997");
  await expect(page.getByPlaceholder("بارکد روی بسته")).toHaveValue("6264120000997");
  await expect(page.getByRole("button", { name: "اسکن با دوربین" })).toBeVisible();
});

test("what a branch holds is seen before another number can be typed", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/product/4");
  const stock = field(page, "موجودی");
  const choose = async (name: string) => {
    await page.getByRole("combobox", { name: /^شعبه/ }).click();
    await page.getByRole("option", { name }).click();
  };
  await press(page, "ویرایش موجودی محصول");
  await expect(stock).not.toBeEditable();
  shop.next("/v0/inventory/product/4", { slow: 500 });
  await choose("شعبه پیروزی");
  await expect(stock).not.toBeEditable();
  await expect(stock).toHaveValue("3");
  await expect(stock).toBeEditable();

  await stock.fill("8");
  await choose("شعبه نارمک");
  await expect(stock).not.toHaveValue("8");
  // A typed quantity can be corrected even while the branch's stock is loading again.
  shop.next("/v0/inventory/product/4", { refuse: { status: 500 } });
  await choose("شعبه پیروزی");
  await stock.fill("7.5");
  await press(page, "تایید");
  await press(page, "ذخیره محصول");
  await expect(toast(page, "محصول با موفقیت ویرایش شد")).toBeVisible();
  expect(productsOf(shop).find((one) => one.id === 4)?.variants[0].stock[0].quantity).toBe(7.5);
});

test("stock of which less is left than was taken away can be typed again", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/product/4");
  await setStock(page, "شعبه پیروزی", "0");
  const [shelf] = productsOf(shop).find((one) => one.id === 4)?.variants[0].stock ?? [];
  shelf.quantity -= 1;
  const readAgain = page.waitForResponse(/inventory\/product\/4/);
  await press(page, "ذخیره محصول");
  await expect(toast(page, "موجودی شعبه کمتر از این مقدار است")).toBeVisible();
  await readAgain;
  await setStock(page, "شعبه پیروزی", "0");
  await press(page, "ذخیره محصول");
  await expect(toast(page, "محصول با موفقیت ویرایش شد")).toBeVisible();
  expect(shelf.quantity).toBe(0);
});

test("without the right to edit a product its stock can still be corrected", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn({ as: "warehouse" });
  const membership = shop.shop.memberships.find((one) => one.personId === 4 && one.businessId === "naroon");
  Object.assign(membership ?? {}, { revokedPermissions: ["products.edit"] });
  await page.goto("/product/4");
  await press(page, "موجودی: انتخاب شعبه");
  await page.getByRole("combobox", { name: /^شعبه/ }).click();
  await page.getByRole("option", { name: "شعبه پیروزی" }).click();
  await expect(field(page, "موجودی")).toHaveValue("3");
  await field(page, "موجودی").fill("8");
  await press(page, "ثبت");
  await expect(page.getByRole("button", { name: "موجودی · شعبه پیروزی: ۸" })).toBeVisible();
  expect(productsOf(shop).find((one) => one.id === 4)?.variants[0].stock[0].quantity).toBe(8);
});
