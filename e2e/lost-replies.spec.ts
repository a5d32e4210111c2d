import type { Page } from "@playwright/test";
import { catalogOf } from "../local-service/catalog/records";
import { depositsOf } from "../local-service/deposits";
import { booksOf } from "../local-service/finance/records";
import { invoicesOf } from "../local-service/invoices";
import { customersOf } from "../local-service/sample/customers";
import { suppliersOf } from "../local-service/sample/suppliers";
import type { Place } from "../local-service/shop";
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
  at: string;
  fill: (page: Page) => Promise<unknown>;
  save: string;
  url: string;
  records: (place: Place) => { length: number };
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
  },
};

for (const [name, { at, fill, save, url, records }] of Object.entries(CREATES)) {
  test(`sent again after a lost reply there is one ${name}`, async ({ page, shop, signIn }) => {
    await signIn();
    await page.goto(at);
    await fill(page);
    const before = records(shop.at("naroon")).length;
    await loseReply(page, url);
    const lost = page.waitForEvent("requestfailed");
    await press(page, save);
    await lost;
    expect(records(shop.at("naroon"))).toHaveLength(before + 1);

    await expect(button(page, save)).toBeEnabled();
    await press(page, save);
    await expect(button(page, save)).toBeHidden();
    expect(records(shop.at("naroon"))).toHaveLength(before + 1);
  });
}
