import type { Page } from "@playwright/test";
import { ordersOf } from "../local-service/orders/records";
import type { Service } from "../local-service/service";
import { formatOrderNumber } from "../src/domain/orders/order-number";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).click();
/** Takes the last match, because an older toast with the same text may still be in the page, but hidden. */
const toast = (page: Page, text: string) => page.getByText(text, { exact: true }).last();
const toman = (amount: number) => `${amount.toLocaleString("fa-IR")} تومان`;

/** Returns a completed and paid order with two pieces of a product and no returns yet. */
function soldTwice(shop: Service) {
  const order = ordersOf(shop.at("naroon")).find(
    ({ status, paymentStatus, items, saleReturns }) =>
      status === "COMPLETED" &&
      paymentStatus === "PAID" &&
      saleReturns.length === 0 &&
      items[0].quantity === 2,
  );
  if (!order) throw new Error("the sample shop sold nothing twice");
  return order;
}

async function openReturn(page: Page, orderId: number) {
  await page.goto(`/orders/${orderId}/return`);
  await expect(page.getByText("انتخاب اقلام و تعیین مبلغ بازپرداخت")).toBeVisible();
  return page.getByRole("textbox", { name: /^تعداد مرجوعی/ }).first();
}

test("an order comes back in parts, each of them once", async ({ page, shop, signIn }) => {
  await signIn();
  const order = soldTwice(shop);
  const quantity = await openReturn(page, order.id);
  await press(page, "ثبت مرجوعی");
  await expect(toast(page, "حداقل یک قلم برای مرجوعی انتخاب کنید")).toBeVisible();
  await page.getByRole("button", { name: "افزایش تعداد" }).first().click();
  await page.getByRole("radio", { name: "نقد" }).click();
  await page.getByRole("textbox", { name: "دلیل مرجوعی" }).fill("شکسته بود");

  await loseReply(page, `**/v0/orders/${order.id}/return`);
  await press(page, "ثبت مرجوعی");
  await expect(
    toast(page, "اتصال به سرور برقرار نشد. اینترنت را بررسی کنید و دوباره تلاش کنید."),
  ).toBeVisible();
  await expect(quantity).toHaveValue("1");
  await page.getByRole("button", { name: "ثبت مرجوعی", exact: true }).dblclick();
  await expect(page).toHaveURL(/dashboard/);
  expect(order.saleReturns).toMatchObject([
    { reason: "شکسته بود", refundPaymentMethodId: 1, items: [{ quantity: 1 }] },
  ]);

  // Only one piece is left, so a higher number is reduced to 1. Nothing from the first return is still filled in.
  const rest = await openReturn(page, order.id);
  await expect(rest).toHaveValue("");
  await rest.fill("۵");
  await expect(rest).toHaveValue("1");
  await page.getByRole("textbox", { name: "مبلغ بازپرداخت" }).fill("1000");
  await expect(page.getByText(toman(1000))).toBeVisible();
  await press(page, "ثبت مرجوعی");
  await press(page, "بازبینی");
  await press(page, "ثبت مرجوعی");
  await press(page, "ثبت بدون حساب");
  await expect(page).toHaveURL(/dashboard/);
  expect(order.saleReturns[1]).toMatchObject({ refundAmount: 1000, items: [{ quantity: 1 }] });
});

test("a return that is changed after a lost reply is no second one", async ({ page, shop, signIn }) => {
  await signIn();
  const order = soldTwice(shop);
  const quantity = await openReturn(page, order.id);
  await quantity.fill("1");
  await loseReply(page, `**/v0/orders/${order.id}/return`);
  await press(page, "ثبت مرجوعی");
  await press(page, "ثبت بدون حساب");
  await expect(page.getByText("قابل مرجوعی: ۱")).toBeVisible();
  await page.getByRole("textbox", { name: "دلیل مرجوعی" }).fill("شکسته بود");
  await press(page, "ثبت مرجوعی");
  await expect(page.getByText(/^مرجوعی قبلی ثبت شده است/).first()).toBeVisible();
  expect(order.saleReturns).toHaveLength(1);
});

test("an unfinished return waits, until the order is edited or the form is left", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const order = soldTwice(shop);
  const isSaved = () =>
    page.evaluate((id) => `mobile-order-return-draft:naroon:${id}` in localStorage, order.id);
  const choose = async (quantity: Awaited<ReturnType<typeof openReturn>>) => {
    await quantity.fill("2");
    const saved = () =>
      page.evaluate(() => /"quantities":{"\d+":2}/.test(Object.values(localStorage).join()));
    await expect.poll(saved).toBe(true);
  };
  await choose(await openReturn(page, order.id));
  await expect(await openReturn(page, order.id)).toHaveValue("2");

  order.revisionNo += 1;
  const quantity = await openReturn(page, order.id);
  await expect(toast(page, "این فاکتور در پنل ویرایش شده است")).toBeVisible();
  await expect(quantity).toHaveValue("");

  await choose(quantity);
  await press(page, "بستن فرم مرجوعی");
  await press(page, "خروج");
  await expect(page).toHaveURL(/dashboard/);
  expect(await isSaved()).toBe(false);
});

test("returned goods are exchanged for others, in place of the sale in progress", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const order = soldTwice(shop);
  await page.goto("/order");
  await page.getByRole("radio").first().click();
  await page
    .getByRole("button", { name: /^افزودن/ })
    .first()
    .click();
  const isSaleKept = () => page.evaluate(() => JSON.stringify(localStorage).includes("order-create"));
  await expect.poll(isSaleKept).toBe(true);

  const quantity = await openReturn(page, order.id);
  await press(page, "تعویض با کالای دیگر");
  await expect(toast(page, "کالاهای برگشتی را انتخاب کنید")).toBeVisible();
  await quantity.fill("1");
  const amount = page.getByRole("textbox", { name: "مبلغ بازپرداخت" });
  await amount.fill("1000");
  await press(page, "تعویض با کالای دیگر");
  await expect(page.getByText(/^کالای برگشتی در تعویض به مبلغ فاکتور حساب می‌شود/).first()).toBeVisible();
  await amount.fill("");
  await press(page, "تعویض با کالای دیگر");
  await press(page, "شروع تعویض");
  const banner = page.getByText(
    `تعویض فاکتور ${formatOrderNumber(order.orderNumber, "fa")}: ۱ کالا برمی‌گردد`,
  );
  await expect(banner).toBeVisible();
  await page.getByRole("tab", { name: "سبد" }).click();
  await expect(page.getByText("سبد خالی است")).toBeVisible();
  await expect.poll(isSaleKept).toBe(false);

  // Choosing another branch would end the exchange, so the app asks first.
  await page.getByRole("button", { name: /^شعبه سفارش/ }).click();
  await page.getByRole("radio", { checked: false }).click();
  await press(page, "انصراف");
  await expect(banner).toBeVisible();

  await page.getByRole("tab", { name: "کالاها" }).click();
  await page
    .getByRole("button", { name: /^افزودن/ })
    .first()
    .click();
  await page.getByRole("tab", { name: "سبد" }).click();
  await press(page, "پاک کردن سفارش");
  await expect(page.getByText(/تعویض لغو می‌شود/)).toBeVisible();
  await press(page, "انصراف");

  await press(page, "بازگشت");
  await expect(quantity).toHaveValue("1");
});
