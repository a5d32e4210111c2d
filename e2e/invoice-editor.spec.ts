import type { Page } from "@playwright/test";
import { invoicesOf } from "../local-service/invoices";
import { expect, test } from "./fixtures";
import { pressKeepingFocus } from "./touch";

const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).last().click();
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });

/** Returns a list to which all requests that change invoices are added from now on. */
function changesOf(page: Page) {
  const calls: { call: string; body: unknown }[] = [];
  page.on("request", (request) => {
    const { pathname } = new URL(request.url());
    if (request.method() !== "GET" && pathname.startsWith("/v0/invoices"))
      calls.push({ call: `${request.method()} ${pathname}`, body: request.postDataJSON() });
  });
  return calls;
}

test("an invoice is written for a customer and issued once", async ({ page, shop, signIn }) => {
  await signIn();
  const sent = changesOf(page);
  await page.goto("/invoice");

  await press(page, "انتخاب خریدار");
  await field(page, "جستجوی مشتری").fill("لیلا");
  await press(page, /^انتخاب لیلا/);

  // First a line with one of the shop's products, then one with free text in the same sheet.
  await press(page, "افزودن ردیف");
  await field(page, "نام کالا یا خدمت").fill("لاهیجان");
  await press(page, /^انتخاب کالای چای سرگل لاهیجان \(۵۰۰ گرم\)/);
  await press(page, "افزایش تعداد");
  await press(page, "افزودن ردیف به فاکتور");
  await expect(page.getByText("اضافه شد")).toBeVisible();
  await press(page, "افزودن ردیف به فاکتور");
  await expect(page.getByText("نام کالا یا خدمت را بنویسید")).toBeVisible();
  await field(page, "نام کالا یا خدمت").fill("بسته‌بندی هدیه");
  await field(page, "قیمت واحد").fill("60000");
  await pressKeepingFocus(page.getByRole("radio", { name: "درصدی" }));
  // The price must not get the digits of a discount that is typed before its field is touched.
  await page.keyboard.type("10");
  await expect(field(page, "قیمت واحد")).toHaveValue("60000");
  await field(page, "درصد تخفیف ردیف").fill("10");
  await press(page, "افزودن ردیف به فاکتور");
  // A tap outside closes the sheet, because it contains nothing more that could be lost.
  await page.mouse.click(195, 40);

  // A tap on "back" by mistake must not discard the invoice: the app asks first.
  await press(page, "بازگشت");
  await press(page, "خیر");

  await press(page, "تخفیف کل فاکتور");
  await press(page, "درصدی");
  await field(page, "درصد تخفیف فاکتور").fill("12.5");
  await press(page, "تایید تخفیف فاکتور");
  await page.getByRole("tab", { name: "نسیه" }).click();
  await press(page, "۱ هفته");

  // (2 × 420,000 + 60,000 less 10 %) less 12.5 %
  await expect(page.getByText("۷۸۲٬۲۵۰ تومان").first()).toBeVisible();
  await page.getByRole("button", { name: "صدور فاکتور" }).dblclick();
  await expect(page.getByText("جزئیات فاکتور")).toBeVisible();

  expect(sent).toHaveLength(1);
  const [invoice] = invoicesOf(shop.at("naroon"));
  expect(invoice).toMatchObject({ status: "ISSUED", paymentType: "CREDIT", discountValue: 12.5 });
  expect(invoice.items.map(({ name, quantity }) => `${name} ${quantity}`)).toEqual([
    "چای سرگل لاهیجان (۵۰۰ گرم) 2",
    "بسته‌بندی هدیه 1",
  ]);
  await expect(page.getByText(`فاکتور ${invoice.formattedNumber}`).first()).toBeVisible();
});

test("a draft is changed, survives a refusal and is then issued", async ({ page, shop, signIn }) => {
  await signIn();
  const draft = invoicesOf(shop.at("naroon")).find(({ status }) => status === "DRAFT");
  if (!draft) throw new Error("the sample shop has no draft");
  Object.assign(draft, { paymentType: "CREDIT", dueDate: new Date().toISOString(), note: "تحویل عصر" });
  const sent = changesOf(page);
  await page.goto(`/invoice/${draft.id}`);
  await press(page, "عملیات فاکتور");
  await press(page, /^ویرایش/);

  await press(page, /^خریدار: /);
  await press(page, "حذف خریدار از فاکتور");
  await page.getByRole("tab", { name: "نقدی" }).click();
  await press(page, "ذخیره پیش‌نویس");
  await expect(page.getByText("تغییرات پیش‌نویس ثبت شد").first()).toBeVisible();
  expect(sent.at(-1)?.body).toMatchObject({ customerId: null, buyer: null, dueDate: null });
  expect(draft).toMatchObject({ customerId: null, paymentType: "CASH", note: "تحویل عصر" });

  await press(page, "عملیات فاکتور");
  await press(page, /^ویرایش/);
  await press(page, /^ویرایش ردیف/);
  await field(page, "تعداد").fill("7");
  await press(page, "تایید ردیف");
  shop.next(`/v0/invoices/${draft.id}/issue`, { refuse: "شماره‌گذاری فاکتور در دسترس نیست" });
  await press(page, "صدور فاکتور");
  await expect(page.getByText("شماره‌گذاری فاکتور در دسترس نیست").first()).toBeVisible();
  await press(page, "صدور فاکتور");
  await expect(page.getByText("صادر شده").first()).toBeVisible();
  expect(draft).toMatchObject({ status: "ISSUED", items: [{ quantity: 7 }] });
  const path = `/v0/invoices/${draft.id}`;
  const issuing = [`PUT ${path}`, `POST ${path}/issue`];
  expect(sent.map(({ call }) => call)).toEqual([`PUT ${path}`, ...issuing, ...issuing]);

  // An issued invoice can no longer be edited.
  await page.goto(`${new URL(page.url()).origin}/invoice/${draft.id}/edit`);
  await expect(page.getByText(/^فاکتور صادرشده ویرایش نمی‌شود/).first()).toBeVisible();
  await expect(page.getByText("جزئیات فاکتور").last()).toBeVisible();
});
