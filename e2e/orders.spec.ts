import type { Page } from "@playwright/test";
import { type Order, ordersOf } from "../local-service/orders/records";
import { onlineOrdersOf } from "../local-service/sample/online-orders";
import type { Service } from "../local-service/service";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).last().click();
const toman = (amount: number) => `${amount.toLocaleString("fa-IR")} تومان`;
const number = ({ orderNumber }: Order) =>
  `سفارش ${Number(orderNumber).toLocaleString("fa-IR", { useGrouping: false })}`;
const card = (page: Page, order: Order) => page.getByRole("button", { name: number(order) });

function orderThat(shop: Service, fits: (order: Order) => boolean): Order {
  const order = ordersOf(shop.at("naroon")).find(fits);
  if (!order) throw new Error("the sample shop has no such order");
  return order;
}
const isUnpaid = ({ status, payments, shipments, paymentReceipts, installmentRequestedAt }: Order) =>
  status === "PENDING" &&
  payments.length === 0 &&
  shipments.length === 1 &&
  paymentReceipts.length === 0 &&
  !installmentRequestedAt;

test("orders are found by tab, filter and search, and the filters are kept", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const waiting = orderThat(shop, isUnpaid);
  const cancelled = orderThat(shop, ({ status }) => status === "CANCELLED");
  await page.goto("/orders");
  await expect(card(page, waiting)).toBeVisible();
  await page.getByRole("tab", { name: "سایر" }).click();
  await expect(card(page, waiting)).toBeHidden();

  await press(page, "فیلترهای سفارشات");
  await page.getByRole("radiogroup", { name: "وضعیت سفارش" }).getByRole("radio", { name: "لغو شده" }).click();
  await press(page, "تایید فیلترها");
  await expect(card(page, cancelled)).toBeVisible();
  const kept = () => page.evaluate(() => JSON.stringify(localStorage));
  await expect.poll(kept).toContain("CANCELLED");

  // A link to orders that need work shows all of them. The saved filters are ignored, but kept.
  await page.goto("/orders?attention=to_ship");
  const ready = orderThat(shop, ({ status, shipments }) => status === "CONFIRMED" && shipments.length > 0);
  await expect(card(page, ready)).toBeVisible();
  await press(page, "برداشتن فیلتر سفارش‌های آماده ارسال");
  await expect(card(page, waiting)).toBeVisible();

  await page.goto("/orders");
  await expect(page.getByText("با فیلتر فعلی نتیجه‌ای ندارید")).toBeVisible();
  await press(page, "پاک‌کردن فیلترها");
  await press(page, "جستجو در سفارشات");
  await page.getByRole("textbox").fill(waiting.orderNumber);
  await expect(card(page, waiting)).toBeVisible();
  await expect(page.getByRole("button", { name: /^سفارش [۰-۹]/ })).toHaveCount(1);
  await expect.poll(kept).toContain(waiting.orderNumber);
  await page.goto("/orders");
  await expect(page.getByRole("textbox")).toHaveValue(waiting.orderNumber);
});

test("back in the orders tab, its links count what waits now", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/orders");
  const links = page.getByRole("button", { name: /^(سفارش‌های آنلاین|درخواست‌های اقساطی)/ });
  await expect(links).toHaveText([/\(۴\)/, /\(۱\)/]);
  await page.getByRole("tab", { name: "خانه" }).click();
  for (const order of onlineOrdersOf(shop.at("naroon"))) order.status = "CANCELLED";
  orderThat(shop, ({ installmentRequestedAt }) => installmentRequestedAt !== null).status = "CANCELLED";
  await page.getByRole("tab", { name: "سفارشات" }).click();
  await expect(links).toHaveText([/\(۱\)/, "درخواست‌های اقساطی"]);
});

test("a double tap on an order opens it once", async ({ page, shop, signIn }) => {
  await signIn();
  const order = orderThat(shop, isUnpaid);
  await page.goto("/orders");
  // On a phone, the second tap still hits the list. In a browser, the order covers the list at once, and `dblclick()`
  // would miss it.
  await card(page, order).evaluate(async (button: HTMLElement) => {
    button.click();
    while (location.pathname === "/orders") await new Promise(requestAnimationFrame);
    button.click();
  });
  await press(page, "بازگشت");
  await expect(card(page, order)).toBeVisible();
});

test("an order is paid, confirmed, sent on its way and completed", async ({ page, shop, signIn }) => {
  await signIn();
  const order = orderThat(shop, isUnpaid);
  await page.goto("/orders");
  await card(page, order).click();
  await press(page, `دریافت وجه ${toman(order.total)}`);
  // The sheet is only as high as its content, but its buttons must be at the very bottom of the screen.
  const buttons = page.getByTestId("payment-sheet-actions");
  const end = () => buttons.evaluate((bar) => innerHeight - bar.getBoundingClientRect().bottom);
  await expect.poll(end).toBe(0);
  await page.getByRole("radio", { name: "نقد" }).click();
  await press(page, "افزودن پرداخت");
  await press(page, "تایید سفارش");
  await press(page, "ثبت ارسال");
  await press(page, "ثبت ارسال");
  await expect(page.getByText("روش ارسال الزامی است")).toBeVisible();
  await page.getByRole("textbox", { name: "روش ارسال" }).fill("تیپاکس");
  const trackingLink = page.getByRole("textbox", { name: "لینک رهگیری" });
  await trackingLink.fill("https://example.com/wrong");
  await press(page, "ثبت ارسال");
  // The tracking code is optional, and can be added later.
  await press(page, "ویرایش رهگیری");
  await page.getByRole("textbox", { name: "کد رهگیری" }).fill(" TX-44 ");
  await trackingLink.fill("");
  await press(page, "ذخیره رهگیری");
  await expect(page.getByRole("button", { name: "کپی کد رهگیری TX-44" })).toBeVisible();
  await expect(page.getByRole("link", { name: "باز کردن لینک رهگیری" })).toBeHidden();
  await page.getByRole("button", { name: "تکمیل سفارش" }).dblclick();
  await expect(page.getByText("این سفارش تکمیل شده است")).toBeVisible();

  expect(order).toMatchObject({ status: "COMPLETED", paymentStatus: "PAID" });
  expect(order.payments).toMatchObject([{ paymentMethodId: 1, amount: order.total }]);
  expect(order.shipments[0]).toMatchObject({ trackingProvider: "تیپاکس", trackingCode: "TX-44" });
});

test("a payment is recorded once although its reply was lost", async ({ page, shop, signIn }) => {
  await signIn();
  const order = orderThat(shop, isUnpaid);
  await page.goto(`/orders/${order.id}`);
  const pay = async (amount: number) => {
    await press(page, /^دریافت وجه/);
    await page.getByRole("radio", { name: "نقد" }).click();
    await page.getByRole("textbox", { name: "مبلغ پرداخت" }).fill(String(amount));
    await press(page, "افزودن پرداخت");
  };

  // After a lost reply, the form keeps what was typed, and sending it again does not record a second payment.
  await loseReply(page, `**/v0/orders/${order.id}/payments`);
  await pay(100_000);
  await expect(page.getByText(toman(order.total - 100_000)).last()).toBeVisible();
  await press(page, "افزودن پرداخت");
  await expect(page.getByRole("button", { name: "افزودن پرداخت" })).toBeHidden();
  expect(order.payments).toHaveLength(1);

  // A later payment of the same amount is recorded as a second one. If a payment is higher than what is still owed, the
  // app asks for a confirmation first.
  await pay(100_000);
  await expect(page.getByText(toman(order.total - 200_000)).first()).toBeVisible();
  await pay(order.total);
  await expect(page.getByText(`${toman(200_000)} بیشتر از مانده سفارش است`, { exact: false })).toBeVisible();
  await press(page, "انصراف");
  await expect(page.getByText("مبلغ بیش از مانده است")).toBeHidden();
  expect(order.payments).toHaveLength(2);
});

test("until its method is chosen, a payment follows what is left to pay", async ({ page, shop, signIn }) => {
  await signIn();
  const order = orderThat(shop, isUnpaid);
  await page.goto("/orders");
  await card(page, order).click();
  await expect(page.getByRole("button", { name: /^دریافت وجه/ })).toBeVisible();
  await page.goBack();
  const taken = { id: 1, paymentMethodId: 1, amount: 100_000, createdAt: order.createdAt, type: "SALE" };
  order.payments.push({ ...taken, status: "SUCCEEDED", direction: "IN" });
  let answer = () => {};
  const isPressed = new Promise<void>((done) => {
    answer = done;
  });
  await page.route(`**/v0/orders/${order.id}`, (route) => isPressed.then(() => route.continue()));
  await card(page, order).click();
  await press(page, `دریافت وجه ${toman(order.total)}`);
  answer();
  const rest = String(order.total - 100_000);
  await expect(page.getByRole("textbox", { name: "مبلغ پرداخت" })).toHaveValue(rest);
});

test("an order from before the shop changed its currency is read and paid in its own", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const order = orderThat(shop, isUnpaid);
  order.currencyId = 2;
  await page.goto(`/orders/${order.id}`);
  await press(page, `دریافت وجه ${order.total.toLocaleString("fa-IR")} ریال`);
  await expect(page.getByText(/^دو میلیون .* ریال$/).last()).toBeVisible();
});

const hasNewReceipt = ({ paymentReceipts: [receipt] }: Order) => receipt?.status === "PENDING_REVIEW";

test("a customer's receipt is accepted and pays for the order", async ({ page, shop, signIn }) => {
  await signIn();
  const order = orderThat(shop, hasNewReceipt);
  await page.goto(`/orders/${order.id}`);
  await press(page, "عملیات سفارش");
  await press(page, "لغو شده");
  await expect(page.getByText(`رسید ${toman(order.total)} مشتری هنوز بررسی نشده است`)).toBeVisible();
  await press(page, "انصراف");
  await press(page, `بررسی رسید ${toman(order.total)}`);
  await press(page, "تایید و ثبت پرداخت");
  await expect(page.getByRole("button", { name: "تایید سفارش" })).toBeVisible();
  expect(order).toMatchObject({ paymentStatus: "PAID", payments: [{ amount: order.total }] });
});

test("a customer's receipt is looked at and turned down with a reason", async ({ page, shop, signIn }) => {
  await signIn();
  const order = orderThat(shop, hasNewReceipt);
  await page.goto(`/orders/${order.id}?openReceipt=1`);
  await expect(page.getByAltText("تصویر رسید پرداخت")).toBeVisible();
  await press(page, "رد کردن رسید پرداخت");
  await press(page, "ثبت رد رسید");
  await expect(page.getByText("برای رد رسید، نوشتن دلیل الزامی است")).toBeVisible();
  await press(page, "تصویر رسید ناخوانا است");
  await press(page, "ثبت رد رسید");
  await expect(page.getByRole("button", { name: /^دریافت وجه/ })).toBeVisible();
  expect(order.paymentReceipts).toMatchObject([
    { status: "REJECTED", rejectReason: "تصویر رسید ناخوانا است" },
  ]);
});

test("goods are returned from their order, and the return is seen through", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const order = orderThat(
    shop,
    ({ status, saleReturns }) => status === "SHIPPED" && saleReturns.length === 0,
  );
  await page.goto(`/orders/${order.id}`);
  await press(page, "عملیات سفارش");
  await press(page, "ثبت مرجوعی");
  await page.getByRole("button", { name: "افزایش تعداد" }).first().click();
  await press(page, "ثبت مرجوعی");
  await press(page, "ثبت بدون حساب");

  await press(page, "در حال بررسی");
  await press(page, "بازرسی تکمیل شد");
  await press(page, "مرجوعی انجام شد");
  await press(page, "تایید");
  await expect.poll(() => order.saleReturns[0].status).toBe("RETURNED");
});
