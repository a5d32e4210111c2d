import type { Page } from "@playwright/test";
import { type Order, ordersOf } from "../local-service/orders/records";
import type { Service } from "../local-service/service";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).last().click();
const payInCash = (page: Page) => page.getByRole("radio", { name: "نقد" }).last().click();
const toman = (amount: number) => `${amount.toLocaleString("fa-IR")} تومان`;
const paidOf = ({ payments }: Order) =>
  payments.reduce((sum, { amount, direction }) => sum + (direction === "IN" ? amount : -amount), 0);

function orderThat(shop: Service, fits: (order: Order) => boolean): Order {
  const order = ordersOf(shop.at("naroon")).find(fits);
  if (!order) throw new Error("the sample shop has no such order");
  return order;
}
const isOnCredit = ({ status, paymentStatus }: Order) =>
  status === "COMPLETED" && paymentStatus === "PENDING";
const collectOn = (page: Page, customer: string) =>
  page
    .getByTestId("open-balance")
    .filter({ hasText: customer })
    .getByRole("button", { name: "دریافت مانده" });

test("an invoice on credit is paid in part, then in full", async ({ page, shop, signIn }) => {
  await signIn();
  const order = orderThat(shop, isOnCredit);
  await page.goto("/orders/open-balances?kind=CREDIT_INVOICE");
  await page.getByPlaceholder("جست‌وجوی نام، موبایل یا شماره").fill(order.orderNumber);
  await expect(page.getByRole("button", { name: "دریافت مانده" })).toHaveCount(1);
  await press(page, "دریافت مانده");
  await page.getByRole("textbox", { name: "مبلغ دریافتی" }).fill("1000000");
  await expect(
    page.getByText(`${toman(order.total - 1_000_000)} همچنان به حساب مشتری می‌ماند.`),
  ).toBeVisible();
  await payInCash(page);
  await press(page, "ثبت دریافت");
  await expect(page.getByText("دریافت ثبت شد").first()).toBeVisible();
  await press(page, "دریافت مانده");
  await payInCash(page);
  await press(page, "ثبت دریافت");
  await expect(page.getByText("موردی با این جست‌وجو پیدا نشد.")).toBeVisible();
  expect(order.payments.map(({ amount }) => amount)).toEqual([1_000_000, order.total - 1_000_000]);
});

test("what becomes of a payment stays out of the sheet that was opened meanwhile", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const order = orderThat(shop, isOnCredit);
  await page.goto("/orders/open-balances?kind=CREDIT_INVOICE");
  await page.getByPlaceholder("جست‌وجوی نام، موبایل یا شماره").waitFor();
  await page.getByRole("button", { name: "دریافت مانده" }).first().click();
  await payInCash(page);
  // Meanwhile, a colleague has collected 500,000.
  order.payments.push({
    id: 1,
    paymentMethodId: 1,
    amount: 500_000,
    createdAt: order.createdAt,
    status: "SUCCEEDED",
    direction: "IN",
    type: "SALE",
  });
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  await page.route("**/collect", async (route) => {
    await held;
    await route.continue();
  });
  await press(page, "ثبت دریافت");
  await page.mouse.click(195, 100);
  await expect(page.getByRole("textbox", { name: "مبلغ دریافتی" })).toBeHidden();

  await collectOn(page, "پیشگامان").click();
  await payInCash(page);
  release();
  await expect(page.getByText(`${toman(500_000)} ثبت نشد`).first()).toBeVisible();
  await expect(page.getByRole("button", { name: "ثبت دریافت" })).toBeEnabled();
  await expect(page.getByText(/پیشگامان سازه البرز/).last()).toBeVisible();
});

test("a deposit order takes more money, and is handed over with the rest on credit", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const order = orderThat(shop, ({ depositDueDate }) => depositDueDate !== null);
  const owed = order.total - paidOf(order);
  await page.goto("/orders/deposits");
  await press(page, "دریافت بیعانه");
  await page.getByRole("textbox", { name: "مبلغ بیعانه" }).fill("100000");
  // A tap outside the sheet by mistake must not discard what was typed.
  await page.mouse.click(195, 100);
  await payInCash(page);
  await press(page, "ثبت دریافت");
  await expect(page.getByText(toman(owed - 100_000)).first()).toBeVisible();

  await press(page, "تکمیل و تحویل");
  const received = page.getByRole("textbox", { name: "مبلغ دریافتی" });
  const onAccount = page.getByRole("switch", { name: "باقی نسیه بماند" });
  // The app suggests the full amount as received. If the user then leaves the rest on the customer's account, this
  // suggestion is reset to 0.
  await onAccount.click();
  await expect(received).toHaveValue("0");
  await onAccount.click();
  await payInCash(page);
  await received.fill("200000");
  await expect(page.getByRole("button", { name: "تکمیل و تحویل" }).last()).toBeDisabled();
  await onAccount.click();
  const completion = `/v0/open-balances/deposit-orders/${order.id}/complete`;
  shop.next(completion, {
    refuse: { status: 200, code: "CREDIT_LIMIT_EXCEEDED", message: "سقف اعتبار پر است" },
  });
  await press(page, "تکمیل و تحویل");
  await page.getByRole("textbox", { name: "دلیل عبور از سقف اعتبار" }).fill("مشتری قدیمی");
  await press(page, "ثبت با عبور از سقف");
  await expect.poll(() => order.status).toBe("COMPLETED");
  expect(order.total - paidOf(order)).toBe(owed - 300_000);
});

test("a deposit order is cancelled once it is said what becomes of its money", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const order = orderThat(shop, ({ depositDueDate }) => depositDueDate !== null);
  const held = paidOf(order);
  await page.goto("/orders/open-balances?kind=DEPOSIT_ORDER");
  // A deposit order cannot be shipped: its products would leave the shop without an invoice.
  await page.getByTestId("open-balance").getByRole("link").click();
  await press(page, "عملیات سفارش");
  await expect(page.getByRole("button", { name: "ارسال شده" })).toBeDisabled();
  await press(page, "بستن شیت");
  await press(page, "بازگشت");
  await press(page, "لغو");
  await page.getByRole("textbox", { name: "دلیل لغو" }).fill("انصراف");
  await expect(page.getByText("روش برگرداندن را انتخاب کنید.")).toBeVisible();
  await payInCash(page);
  await page.getByRole("textbox", { name: "برگرداندن بیعانه" }).fill(String(held - 50_000));
  await expect(page.getByText(`${toman(50_000)} از بیعانه هنوز تکلیفش مشخص نیست.`)).toBeVisible();
  await expect(page.getByRole("button", { name: "لغو سفارش" })).toBeDisabled();
  await page.getByRole("textbox", { name: "ضبط بیعانه" }).fill("50000");
  await press(page, "لغو سفارش");
  await expect.poll(() => order.status).toBe("CANCELLED");
  expect([paidOf(order), order.depositForfeitedAmount]).toEqual([50_000, 50_000]);
});

test("money is left as credit and handed back", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/orders/deposits?tab=receipts");
  await press(page, "ثبت رسید بیعانه");
  await page.getByRole("button", { name: /آرش نوروزی/ }).click();
  await press(page, "شعبه پیروزی");
  await page.getByRole("textbox", { name: "مبلغ بیعانه" }).fill("700000");
  await payInCash(page);
  await press(page, "ثبت رسید");
  const receipt = page.getByRole("button", { name: "رسید بیعانه ۱۰۰۴" });
  await expect(receipt).toBeVisible();
  // The next receipt starts without a customer, because it may be for someone else.
  await press(page, "ثبت رسید بیعانه");
  await expect(page.getByRole("textbox", { name: "جستجوی مشتری" })).toBeVisible();
  await press(page, "بستن شیت");
  await receipt.click();
  await press(page, "برگرداندن بیعانه");
  await payInCash(page);
  await press(page, "برگرداندن");
  await expect(page.getByText("بیعانه برگردانده شد").first()).toBeVisible();
  await expect(receipt).toBeHidden();
  await press(page, "همه");
  await receipt.click();
  await expect(page.getByLabel("برگشت به مشتری")).toContainText(toman(700_000));
  await expect(page.getByRole("button", { name: "ابطال رسید" })).toBeHidden();
});

test("an installment is booked once although the reply was lost", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/orders/open-balances?kind=INSTALLMENT");
  await press(page, "دریافت قسط");
  const collect = async () => {
    await press(page, "دریافت قسط ۲");
    await page.getByRole("textbox", { name: "مبلغ دریافتی" }).fill("500000");
    await payInCash(page);
    await press(page, "شعبه پیروزی");
    await press(page, "ثبت دریافت");
  };
  await loseReply(page, "**/v0/installments/items/*/collect");
  await collect();
  await expect(page.getByText(/^اتصال به سرور برقرار نشد/).first()).toBeVisible();
  await press(page, "انصراف");
  await collect();
  await expect(page.getByText(`${toman(700_000)} از ${toman(1_200_000)}`)).toBeVisible();
  // The rest is paid without the late fee, which can still be collected afterwards.
  await page.getByRole("textbox", { name: "مبلغ دریافتی" }).fill("700000");
  await press(page, "ثبت دریافت");
  await expect(page.getByText(`${toman(700_000)} از ${toman(1_200_000)}`)).toBeHidden();
  await expect(page.getByRole("button", { name: "دریافت جریمهٔ دیرکرد ۲" })).toBeVisible();
});

test("only who may record payments collects installments", async ({ page, shop, signIn }) => {
  await signIn({ as: "manager" });
  for (const membership of shop.shop.memberships) membership.revokedPermissions = ["payments.record"];
  await page.goto("/installments/1");
  await expect(page.getByText("قسط ۲", { exact: true })).toBeVisible();
  await expect(page.getByRole("button", { name: /^دریافت قسط/ })).toBeHidden();
});

test("a request for installments is approved with its guarantee", async ({ page, shop, signIn }) => {
  await signIn();
  const order: Order & { installmentApprovedAt?: string } = orderThat(shop, isRequest);
  order.installmentTermsId = 2;
  await page.goto("/orders/installments");
  await press(page, /^تأیید قرارداد اقساطی سفارش/);
  const cheque = page.getByRole("textbox", { name: "چک ضمانت" });
  const approve = page.getByRole("button", { name: "تأیید قرارداد", exact: true });
  await cheque.fill("۱۲۳۴ ۵۶۷۸");
  await expect(approve).toBeDisabled();
  await cheque.fill("۱۲۳۴ ۵۶۷۸ ۱۲۳۴ ۵۶۷۸");
  shop.next(`/v0/installments/sales/${order.id}/approve`, {
    refuse: { status: 409, code: "INSTALLMENT_CREDIT_LIMIT", message: "سقف اعتبار پر است" },
  });
  await approve.click();
  await page.getByRole("textbox", { name: "علت عبور از سقف اعتبار" }).fill("خوش‌حساب");
  const sent = page.waitForRequest("**/approve");
  await approve.click();
  expect((await sent).postDataJSON().guarantees).toEqual([{ type: "CHEQUE", sayadId: "1234567812345678" }]);
  await expect(page.getByText("درخواست اقساطی در انتظار تأیید نیست.")).toBeVisible();
  expect(order.installmentApprovedAt).toBeTruthy();

  // The refund for returned products first pays off the installment contract, so only the remainder may be paid out.
  order.saleReturns.push({
    id: 1,
    status: "INSPECTION_COMPLETE",
    reason: null,
    notes: null,
    refundAmount: order.total,
    refundPaymentMethodId: 1,
    requestedAt: order.createdAt,
    items: [],
  });
  await page.goto(`/orders/${order.id}`);
  await press(page, "مرجوعی انجام شد");
  const handedOut = await page.getByText(/با «نقد» به مشتری برگردانید/).textContent();
  await press(page, "تایید");
  await expect.poll(() => order.payments.at(-1)?.direction).toBe("OUT");
  expect(handedOut).toContain(order.payments.at(-1)?.amount.toLocaleString("fa-IR"));
});

test("a request for installments is rejected, and its down payment becomes credit", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const order = orderThat(shop, isRequest);
  const held = paidOf(order);
  await page.goto("/orders/installments");
  await expect(page.getByText(`۱ درخواست · مبلغ اقساطی ${toman(order.total - held)}`)).toBeVisible();
  shop.next(`/v0/orders/${order.id}`, { refuse: { status: 404, message: "سفارش در دسترس نیست" } });
  await press(page, /^رد درخواست اقساطی سفارش/);
  await expect(page.getByText("سفارش در دسترس نیست").first()).toBeVisible();
  await press(page, /^رد درخواست اقساطی سفارش/);
  await press(page, "همه به اعتبار مشتری");
  await page.getByRole("textbox", { name: "دلیل رد" }).fill("بدون ضامن");
  await press(page, "رد درخواست");
  await expect(page.getByText("درخواست اقساطی در انتظار تأیید نیست.")).toBeVisible();
  expect(paidOf(order)).toBe(0);
  await page.goto(`/orders/deposits?tab=receipts&customerId=${order.userId}`);
  await expect(page.getByText(toman(held)).first()).toBeVisible();
});

const isRequest = ({ installmentRequestedAt }: Order) => installmentRequestedAt !== null;
