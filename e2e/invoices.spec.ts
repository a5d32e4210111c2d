import type { Page } from "@playwright/test";
import { invoicesOf } from "../local-service/invoices";
import { ordersOf } from "../local-service/orders/records";
import { expect, test } from "./fixtures";

const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).last().click();
const row = (page: Page, name: string) => page.getByRole("button", { name });
const choose = async (page: Page, filter: RegExp, option: string) => {
  await page.getByRole("button", { name: filter }).click();
  await page.getByRole("option", { name: option, exact: true }).click();
};

test("an invoice is found by filter and search, and opened", async ({ page, shop, signIn }) => {
  await signIn();
  shop.next("/v0/invoices", { refuse: "فهرست در دسترس نیست" });
  await page.goto("/manage?type=invoices");
  await expect(page.getByText("فهرست در دسترس نیست")).toBeVisible();
  await press(page, "تلاش دوباره");
  await expect(row(page, "فاکتور INV-1207، صادر شده")).toBeVisible();

  await press(page, /فیلتر/);
  await choose(page, /^وضعیت/, "باطل شده");
  await expect(row(page, "فاکتور INV-1207، صادر شده")).toBeHidden();
  await expect(row(page, "فاکتور INV-1203، باطل شده")).toBeVisible();
  await press(page, "پاک کردن فیلترها");

  await press(page, /^جستجو/);
  await page.getByRole("textbox").fill("قنادی");
  await expect(page.getByText("فاکتوری با این فیلتر نیست")).toBeVisible();
  await page.getByRole("textbox").fill("بهارستان");
  await row(page, "فاکتور INV-1207، صادر شده").click();
  await expect(page.getByRole("heading", { name: "فاکتور INV-1207" })).toBeVisible();
  await press(page, "بزرگ‌نمایی تصویر فاکتور");
  await press(page, "بستن");
});

test("a draft is issued, texted to its buyer and cancelled", async ({ page, shop, signIn }) => {
  await signIn();
  const invoice = invoicesOf(shop.at("naroon"))[0];
  await page.goto(`/invoice/${invoice.id}`);
  await press(page, "صدور فاکتور");
  await press(page, "ارسال برای مشتری");
  await press(page, "ارسال پیامک به مشتری");

  const mobile = page.getByRole("textbox", { name: "شماره موبایل مشتری" });
  await mobile.fill("۰۹۱۲");
  await expect(page.getByText("شماره موبایل باید ۱۱ رقم و با ۰۹ شروع شود")).toBeVisible();
  await mobile.fill("+98 912 345 6789");
  const sent = page.waitForRequest("**/send-sms");
  await press(page, "ارسال پیامک فاکتور");
  expect((await sent).postDataJSON()).toEqual({ mobile: "09123456789" });
  await expect(mobile).toBeHidden();

  await press(page, "عملیات فاکتور");
  await press(page, "باطل کردن");
  await expect(page.getByText("باطل کردن فاکتور")).toBeVisible();
  expect(invoice.status).toBe("ISSUED");
  await press(page, "باطل کردن");
  await expect(page.getByText("این فاکتور باطل شده است")).toBeVisible();
  await press(page, "عملیات فاکتور");
  await expect(row(page, "کپی به پیش‌نویس تازه")).toBeVisible();
  await expect(row(page, "باطل کردن")).toBeHidden();
});

test("the link of an invoice is copied, renewed and switched off", async ({
  page,
  context,
  shop,
  signIn,
}) => {
  await context.grantPermissions(["clipboard-read", "clipboard-write"]);
  await signIn();
  const invoice = invoicesOf(shop.at("naroon"))[1];
  await page.goto(`/invoice/${invoice.id}`);
  await press(page, "ارسال فاکتور");
  // On an iPhone, `share` never settles if the user cancels in the chosen app. The other buttons must still work.
  await page.evaluate(() => Object.assign(navigator, { share: () => new Promise(() => {}) }));
  await press(page, "اشتراک‌گذاری لینک");
  await press(page, "کپی لینک");
  await expect(page.getByText("لینک فاکتور در حافظه است").first()).toBeVisible();
  const first = invoice.shareToken;
  expect(await page.evaluate(() => navigator.clipboard.readText())).toContain(first);
  await press(page, "ساخت لینک تازه");
  await expect(page.getByText("لینک قبلی دیگر کار نمی‌کند").first()).toBeVisible();
  expect(invoice.shareToken).not.toBe(first);
  await press(page, "غیرفعال کردن لینک");
  await expect(row(page, "غیرفعال کردن لینک")).toBeHidden();
  expect(invoice.shareToken).toBeNull();
});

test("a proforma becomes an invoice; a draft is deleted only when confirmed", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const invoices = invoicesOf(shop.at("naroon"));
  const proforma = invoices.find(({ kind, status }) => kind === "PROFORMA" && status === "ISSUED");
  await page.goto(`/invoice/${proforma?.id}`);
  await press(page, "عملیات فاکتور");
  await press(page, "تبدیل به فاکتور");
  await expect.poll(() => page.url().endsWith(`/invoice/${proforma?.id}`)).toBe(false);
  await expect(page).toHaveURL(`/invoice/${invoices[0].id}`);
  await expect(page.getByRole("heading", { name: /^فاکتور INV/ })).toBeVisible();

  await press(page, "عملیات فاکتور");
  await press(page, "کپی به پیش‌نویس تازه");
  await expect(page.getByText("پیش‌نویس", { exact: true }).last()).toBeVisible();
  const count = invoices.length;
  await press(page, "عملیات فاکتور");
  await press(page, "حذف پیش‌نویس");
  await press(page, "انصراف");
  await press(page, "حذف پیش‌نویس");
  await press(page, "حذف");
  await expect.poll(() => invoices.length).toBe(count - 1);
  await expect(page.getByRole("heading", { name: /^فاکتور INV/ })).toBeVisible();
});

test("an order gives a draft invoice to edit", async ({ page, shop, signIn }) => {
  await signIn();
  const order = ordersOf(shop.at("naroon")).find(({ status }) => status === "COMPLETED");
  await page.goto(`/orders/${order?.id}`);
  await press(page, "عملیات سفارش");
  await press(page, "صدور فاکتور");
  await expect(page).toHaveURL(/\/invoice\/[0-9]+\/edit$/);
  expect(invoicesOf(shop.at("naroon"))[0].items).toHaveLength(order?.items.length ?? 0);
});
