import type { Page } from "@playwright/test";
import { catalogOf } from "../local-service/catalog/records";
import { depositsOf } from "../local-service/deposits";
import { booksOf } from "../local-service/finance/records";
import { inboxOf } from "../local-service/inbox/records";
import { invoicesOf } from "../local-service/invoices";
import { ordersOf } from "../local-service/orders/records";
import { customersOf } from "../local-service/sample/customers";
import { olderSalesOf } from "../local-service/sample/older-sales";
import { suppliersOf } from "../local-service/sample/suppliers";
import type { Service } from "../local-service/service";
import type { Place } from "../local-service/shop";
import type { StateName } from "../local-service/states";
import { terminalsOf } from "../local-service/terminals/records";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).filter({ visible: true }).last();
const press = (page: Page, name: string | RegExp) => button(page, name).click();
const type = (page: Page, label: string, text: string) =>
  page.getByRole("textbox", { name: label }).first().fill(text);
const choose = (page: Page, name: string) => page.getByRole("radio", { name }).last().click();

async function addInvoiceLine(page: Page) {
  await press(page, "افزودن ردیف");
  await type(page, "نام کالا یا خدمت", "بسته‌بندی هدیه");
  await type(page, "قیمت واحد", "60000");
  await press(page, "افزودن ردیف به فاکتور");
  await press(page, "بستن شیت");
}

interface Create {
  state?: StateName;
  at: string;
  fill: (page: Page) => Promise<unknown>;
  save: string;
  /** The text that shows that saving has succeeded. If not set, the test checks that the save button is gone. */
  done?: string;
  url: string;
  records: (place: Place) => { length: number };
  /** Only for payments and other records of money: what the user edits before sending the form again. */
  change?: (page: Page) => Promise<unknown>;
}

const CREATES: Record<string, Create> = {
  category: {
    at: "/category",
    fill: (page) => type(page, "نام دسته‌بندی", "قالب کیک"),
    save: "ذخیره دسته‌بندی",
    url: "**/v0/categories",
    records: (place) => catalogOf(place).categories,
  },
  unit: {
    at: "/unit",
    fill: async (page) => {
      await type(page, "برچسب نوع واحد", "گونی");
      await type(page, "برچسب واحد پایه", "گونی ۵۰ کیلویی");
    },
    save: "ذخیره واحد",
    url: "**/v0/units",
    records: (place) => catalogOf(place).units,
  },
  currency: {
    at: "/currency",
    fill: async (page) => {
      await type(page, "نام ارز", "درهم");
      await type(page, "کد ارز", "AED");
      await type(page, "نماد ارز", "د.ا");
    },
    save: "ذخیره ارز",
    url: "**/v0/currencies",
    records: (place) => catalogOf(place).currencies,
  },
  branch: {
    at: "/branch",
    fill: (page) => type(page, "نام شعبه", "شعبه تجریش"),
    save: "ذخیره شعبه",
    url: "**/v0/branches",
    records: (place) => catalogOf(place).branches,
  },
  "customer without a mobile": {
    at: "/customer",
    fill: (page) => type(page, "نام", "مریم"),
    save: "ذخیره مشتری",
    url: "**/v0/customers",
    records: customersOf,
  },
  "customer with a mobile": {
    at: "/customer",
    fill: async (page) => {
      await type(page, "نام", "مریم");
      await type(page, "موبایل", "09350001122");
    },
    save: "ذخیره مشتری",
    url: "**/v0/customers",
    records: customersOf,
  },
  supplier: {
    at: "/supplier",
    fill: async (page) => {
      await type(page, "نام", "پخش مریم");
      await type(page, "موبایل", "09350001122");
    },
    save: "ذخیره تامین‌کننده",
    url: "**/v0/suppliers",
    records: suppliersOf,
  },
  invoice: {
    at: "/invoice",
    fill: addInvoiceLine,
    save: "صدور فاکتور",
    url: "**/v0/invoices",
    records: invoicesOf,
  },
  "draft of an invoice": {
    at: "/invoice",
    fill: addInvoiceLine,
    save: "ذخیره پیش‌نویس",
    url: "**/v0/invoices",
    records: invoicesOf,
  },
  receipt: {
    at: "/finance/record-voucher?direction=RECEIPT",
    fill: async (page) => {
      await type(page, "مبلغ دریافت", "1200000");
      await press(page, "شخص");
      await press(page, /^رستوران ایوان/);
    },
    save: "ثبت دریافت",
    url: "**/v0/treasury/vouchers/record",
    records: (place) => booksOf(place).vouchers,
    change: (page) => type(page, "مبلغ دریافت", "1300000"),
  },
  expense: {
    at: "/finance/record-expense",
    fill: async (page) => {
      await type(page, "مبلغ هزینه", "900000");
      await press(page, "نوع هزینه");
      await press(page, /^اجاره/);
    },
    save: "ثبت هزینه",
    url: "**/v0/expenses/record",
    records: (place) => booksOf(place).expenses,
    change: (page) => type(page, "شرح هزینه", "اجارهٔ دی"),
  },
  transfer: {
    at: "/finance/record-transfer?fromAccountId=bank",
    fill: async (page) => {
      await type(page, "مبلغ انتقال", "700000");
      await press(page, "حساب مقصد");
      await press(page, "پس‌انداز مالیات");
    },
    save: "ثبت انتقال",
    url: "**/v0/treasury/transfers",
    records: (place) => booksOf(place).transfers,
    change: (page) => type(page, "مبلغ انتقال", "800000"),
  },
  "payment of a credit invoice": {
    at: "/orders/open-balances?kind=CREDIT_INVOICE",
    fill: async (page) => {
      await press(page, "دریافت مانده");
      await type(page, "مبلغ دریافتی", "1500000");
      await choose(page, "نقد");
    },
    save: "ثبت دریافت",
    url: "**/v0/open-balances/invoices/*/collect",
    records: (place) => [...ordersOf(place), ...olderSalesOf(place)].flatMap(({ payments }) => payments),
    change: (page) => type(page, "مبلغ دریافتی", "900000"),
  },
  "deposit receipt": {
    at: "/orders/deposits?tab=receipts",
    fill: async (page) => {
      await press(page, "ثبت رسید بیعانه");
      await press(page, /آرش نوروزی/);
      await press(page, "شعبه پیروزی");
      await type(page, "مبلغ بیعانه", "700000");
      await choose(page, "نقد");
    },
    save: "ثبت رسید",
    url: "**/v0/customer-deposits",
    records: depositsOf,
    change: (page) => type(page, "توضیح رسید", "برای مهمانی"),
  },
  "category in a product's form": {
    at: "/product",
    fill: async (page) => {
      await press(page, "انتخاب دسته‌بندی محصول");
      await press(page, /^(افزودن|ایجاد|ساخت) دسته‌بندی/);
      await type(page, "نام دسته‌بندی جدید", "قالب کیک");
    },
    save: "ایجاد دسته‌بندی",
    done: "دسته‌بندی جدید ایجاد شد",
    url: "**/v0/categories",
    records: (place) => catalogOf(place).categories,
  },
  "invoice of an order": {
    at: "/orders/58",
    fill: (page) => press(page, "عملیات سفارش"),
    save: "صدور فاکتور",
    done: "ویرایش فاکتور",
    url: "**/v0/invoices/from-order/*",
    records: invoicesOf,
  },
  "copy of an invoice": {
    at: "/invoice/7",
    fill: (page) => press(page, "عملیات فاکتور"),
    save: "کپی به پیش‌نویس تازه",
    done: "کپی فاکتور ساخته شد",
    url: "**/v0/invoices/7/duplicate",
    records: invoicesOf,
  },
  "note about a customer": {
    at: "/conversations/300",
    fill: async (page) => {
      await press(page, "کارهای گفتگو");
      await press(page, /^یادداشت داخلی/);
      await page.getByLabel("متن یادداشت").fill("روبان قرمز بگذارید");
    },
    save: "ثبت",
    url: "**/v0/conversations/300/notes",
    records: (place) => inboxOf(place).conversations.find(({ summary }) => summary.id === 300)?.items ?? [],
  },
  shop: {
    state: "new owner without a shop",
    at: "/onboarding/create-business",
    fill: async (page) => {
      await type(page, "اسم فروشگاه", "گل مریم");
      await choose(page, "پوشاک و مد");
    },
    save: "سایتم را بساز",
    done: "فروش امروز",
    url: "**/v0/onboarding/shop-register",
    records: ({ shop }) => shop.businesses,
  },
  "product in a stock document": {
    at: "/inventory-document?type=GOODS_RECEIPT",
    fill: async (page) => {
      await page.getByRole("combobox", { name: "شعبه" }).click();
      await page.getByRole("option", { name: "شعبه پیروزی" }).click();
      await press(page, "افزودن کالا به سند");
      await type(page, "جستجوی کالا با بارکد، نام یا SKU", "فنجان سفالی");
      await press(page, /کالای جدید|ایجاد کالا|ساخت/);
      await page.getByRole("textbox", { name: "تعداد" }).last().fill("3");
    },
    save: "ایجاد و افزودن",
    url: "**/v0/products",
    records: (place) => catalogOf(place).products,
  },
  "card terminal": {
    at: "/bank-terminals/edit",
    fill: async (page) => {
      await type(page, "نام کارتخوان", "کارتخوان صندوق دو");
      for (const [label, option] of [
        ["شعبه", "شعبه نارمک"],
        ["شرکت پرداخت", "سداد"],
      ]) {
        await press(page, `انتخاب ${label}`);
        await choose(page, option);
        await expect(page.getByRole("radio", { name: option })).toBeHidden();
      }
      await type(page, "آدرس IP", "192.168.1.40");
      await type(page, "پورت", "9090");
    },
    save: "ذخیره کارتخوان",
    done: "کارتخوان ذخیره شد",
    url: "**/v0/bank-terminals",
    records: (place) => terminalsOf(place).terminals,
  },
};

/** Fills in the form and sends it, but loses the reply. Returns the number of records before that. */
async function sendInVain(page: Page, shop: Service, { at, fill, save, url, records }: Create) {
  await page.goto(at);
  await fill(page);
  const before = records(shop.at("naroon")).length;
  await loseReply(page, url);
  const lost = page.waitForEvent("requestfailed");
  await press(page, save);
  await lost;
  expect(records(shop.at("naroon"))).toHaveLength(before + 1);
  await expect(button(page, save)).toBeEnabled();
  return before;
}

for (const [name, create] of Object.entries(CREATES)) {
  const { state, save, done, records, change } = create;
  test(`sent again after a lost reply there is one ${name}`, async ({ page, shop, signIn }) => {
    await signIn({ state });
    const before = await sendInVain(page, shop, create);
    await press(page, save);
    if (done) await expect(page.getByText(done).first()).toBeVisible();
    else await expect(button(page, save)).toBeHidden();
    expect(records(shop.at("naroon"))).toHaveLength(before + 1);
  });

  if (!change) continue;
  test(`changed after a lost reply there is one ${name}`, async ({ page, shop, signIn }) => {
    await signIn({ state });
    const before = await sendInVain(page, shop, create);
    await change(page);
    await press(page, save);
    await expect(page.getByText(/قبلی ثبت شده است/).first()).toBeVisible();
    expect(records(shop.at("naroon"))).toHaveLength(before + 1);
  });
}

/** One example each for `MadeOnce`, `sendOnce` and `useRecording`, which remember a request without a response. */
const REFUSED_IN_BETWEEN: Record<string, Create["change"]> = {
  "customer with a mobile": (page) => type(page, "ایمیل", "maryam@example.com"),
  "payment of a credit invoice": CREATES["payment of a credit invoice"].change,
  receipt: CREATES.receipt.change,
};

for (const [name, change] of Object.entries(REFUSED_IN_BETWEEN)) {
  test(`refused by a gateway after a lost reply, then changed, there is one ${name}`, async ({
    page,
    shop,
    signIn,
  }) => {
    await signIn();
    const { save, records, ...create } = CREATES[name];
    const before = await sendInVain(page, shop, { save, records, ...create });
    await page.route("**/v0/**", (route) => route.fulfill({ status: 429, body: "<html>Slow down</html>" }));
    const refused = page.waitForResponse((response) => response.status() === 429);
    await press(page, save);
    await refused;
    await expect(button(page, save)).toBeEnabled();
    await page.unroute("**/v0/**");
    await change?.(page);
    await press(page, save);
    if (create.change) await expect(page.getByText(/قبلی ثبت شده است/).first()).toBeVisible();
    else await expect(button(page, save)).toBeHidden();
    expect(records(shop.at("naroon"))).toHaveLength(before + 1);
  });
}

test("no invoice is made in another shop that is chosen while the app still looks", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const invoices = () => ["naroon", "yas"].map((id) => invoicesOf(shop.at(id)).length);
  const before = invoices();
  await page.goto("/orders/58");
  await press(page, "عملیات سفارش");
  let answer = () => {};
  const isChosen = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route("**/v0/invoices?*", (route) => isChosen.then(() => route.fallback()));
  await press(page, "صدور فاکتور");
  await press(page, "بستن شیت");
  await press(page, "بازگشت");
  await page.getByRole("tab", { name: "خانه" }).click();
  await press(page, "تغییر کسب‌وکار");
  await choose(page, "گل‌فروشی یاس");
  await press(page, "ورود به کسب‌وکار");
  await expect(page.getByText("گل‌فروشی یاس").filter({ visible: true })).toBeVisible();
  answer();
  await expect(page.getByText("کسب‌وکار تغییر کرده است؛ این کار انجام نشد")).toBeVisible();
  expect(invoices()).toEqual(before);
});

test("who gives up another shop after a lost reply works on in the first", async ({ page, shop, signIn }) => {
  await signIn();
  await sendInVain(page, shop, CREATES.shop);
  await press(page, "بازگشت");
  expect([...shop.shop.sessions.values()].at(-1)?.businessId).toBe("naroon");
});
