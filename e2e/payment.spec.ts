/*
 * Sells a pot through the order pages and checks how the sale is paid, recorded and shown
 * afterwards. Most tests call `openPayment` to reach the payment step, add payments with `pay`,
 * and then submit. `watchOrders` has to be called before the submission, since it tells new orders
 * from those already there. Refusals, lost replies and held requests are arranged just before the
 * step that meets them. Amounts are in tomans and follow from the pot's price in the sample shop.
 */
import type { Page } from "@playwright/test";
import { ordersOf } from "../local-service/orders/records";
import type { Service } from "../local-service/service";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

const POT = "قابلمه چدنی ۲۴ سانتی‌متری (قرمز)";
const POT_PRICE = 2_450_000;
/**
 * Pays 2,205,000 for the pot, which is 10 % below `POT_PRICE`.
 */
const COLLEAGUE = "کافه بهارستان";
/**
 * Has a credit of 2,000,000, less than the price of the pot, so a sale can use it up and still
 * need another payment.
 */
const WITH_CREDIT = "شهرزاد امینی";

const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });
const press = (page: Page, name: string) => button(page, name).click();
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
/**
 * Writes Persian digits and separators as the page does: 2450000 becomes "۲٬۴۵۰٬۰۰۰ تومان".
 */
const toman = (amount: number) => `${amount.toLocaleString("fa-IR")} تومان`;
/** Takes the last match, because an older toast may have the same text. */
const shows = (page: Page, text: string) => expect(page.getByText(text).last()).toBeVisible();

/** Returns a function that returns the orders recorded since this call. */
function watchOrders(shop: Service) {
  // Relies on `ordersOf` returning the list that the service itself adds to, with new orders at
  // the front. If 10 orders were known and there are 12 now, `slice(0, 2)` returns the two new
  // ones. Without a new order the result is empty.
  const orders = ordersOf(shop.at("naroon"));
  const known = orders.length;
  return () => orders.slice(0, orders.length - known);
}

/** Starts a sale of one pot, and goes through its first two steps to the payment. */
async function openPayment(page: Page, customer?: string, tap: "click" | "dblclick" = "click") {
  await page.goto("/order");
  await page.getByRole("radio", { name: "شعبه پیروزی" }).click();
  await press(page, `افزودن ${POT}`);
  await press(page, "ادامه");
  if (customer) {
    await press(page, "انتخاب مشتری");
    // Searches by the second word, such as "بهارستان" for "کافه بهارستان", so a customer passed
    // here needs a name of at least two words.
    await field(page, "جستجوی مشتری").fill(customer.split(" ")[1]);
    await page.getByRole("button", { name: customer }).click();
  }
  // Waiting for the summary below makes sure that later steps act on the payment page.
  await button(page, "ادامه به پرداخت")[tap]();
  await expect(page.getByText("خلاصه سفارش")).toBeVisible();
}

/** Adds a payment. Without an amount, it covers the rest of the sale. */
async function pay(page: Page, method: string, amount?: number) {
  await press(page, "ثبت پرداخت");
  await page.getByRole("radio", { name: method }).click();
  // Compared with `undefined`, so that an amount of 0 would be typed in too, instead of covering
  // the rest.
  if (amount !== undefined) await field(page, "مبلغ پرداخت").fill(String(amount));
  await press(page, "افزودن پرداخت");
  // The form must be gone before the next step, or a tap could come while it is still open.
  await expect(button(page, "افزودن پرداخت")).toBeHidden();
}

test("a sale is paid in several ways and makes room for the next one", async ({ page, shop, signIn }) => {
  await signIn();
  const newOrders = watchOrders(shop);
  await openPayment(page);
  // With nothing paid the whole sale would be owed, and a debt needs a customer.
  await press(page, "ثبت سفارش");
  await shows(page, "فروش نسیه بدون مشتری ثبت نمی‌شود");
  await pay(page, "کارت‌به‌کارت", 450_000);
  // Together with the 450,000 above this is 3,000,000 more than the price. Submitting leads to
  // "بازبینی" instead of a recorded sale. Once the cash row is deleted, the new one covers the
  // rest: 2,450,000 − 450,000 = 2,000,000.
  await pay(page, "نقد", 5_000_000);
  await press(page, "ثبت سفارش");
  await press(page, "بازبینی");
  await press(page, "حذف ردیف نقد");
  await pay(page, "نقد");
  await button(page, "ثبت سفارش").dblclick();
  await expect(page).toHaveURL(/order\/done/);
  await shows(page, toman(POT_PRICE));
  expect(newOrders()).toMatchObject([
    { total: POT_PRICE, paymentStatus: "PAID", payments: [{ amount: 450_000 }, { amount: 2_000_000 }] },
  ]);

  await press(page, "سفارش جدید");
  await expect(button(page, `افزودن ${POT}`)).toContainText("موجودی ۱");
  await page.getByRole("tab", { name: "سبد" }).click();
  await expect(page.getByText("سبد خالی است")).toBeVisible();
  await page.getByRole("tab", { name: "کالاها" }).click();
  await press(page, `افزودن ${POT}`);
  await page.getByRole("tab", { name: "سبد" }).click();
  await press(page, "پاک کردن سفارش");
  await press(page, "پاک شود");
  await expect(page.getByText("سبد خالی است")).toBeVisible();
});

test("the second tap of a double one never takes the step that has come up below it", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const newOrders = watchOrders(shop);
  // The second tap falls on the payment page if that has already come up under the pointer.
  await openPayment(page, WITH_CREDIT, "dblclick");
  await press(page, "ثبت پرداخت");
  await page.getByRole("radio", { name: "نقد" }).click();
  await button(page, "افزودن پرداخت").dblclick();
  // Fails if two cash rows exist, because the locator must match a single element.
  await expect(button(page, "حذف ردیف نقد")).toBeVisible();
  await expect(button(page, "افزودن پرداخت")).toBeHidden();
  // The cash covers the whole sale, so a second tap that reached "ثبت سفارش" could have recorded
  // it.
  expect(newOrders()).toEqual([]);
  await press(page, "ثبت سفارش");
  await expect(page).toHaveURL(/order\/done/);
  expect(newOrders()).toMatchObject([{ paymentStatus: "PAID" }]);
});

test("discounts, additions and their rounding are recorded as they were shown", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const newOrders = watchOrders(shop);
  await openPayment(page);
  await press(page, "افزودن تخفیف");
  // Two codes are entered at once, separated by a space. "naroon10" is accepted while the other is
  // reported and has to be removed.
  await page.getByPlaceholder(/^کد تخفیف/).fill("naroon10 گم‌شده");
  await press(page, "اعمال کد تخفیف");
  await shows(page, "کد تخفیف «گم‌شده» معتبر نیست");
  await press(page, "حذف کد گم‌شده");
  await page.getByRole("radio", { name: "تخفیف درصدی" }).click();
  await field(page, "درصد تخفیف").fill("12.5");
  await shows(page, "۱۲٫۵٪ تخفیف دستی");
  // The amount replaces the percentage: the expected total below contains 12,345 but no trace of
  // the 12.5 %.
  await page.getByRole("radio", { name: "تخفیف مبلغی" }).click();
  await field(page, "مبلغ تخفیف").fill("۱۲۳۴۵");
  await press(page, "تایید");

  await press(page, "افزودن اضافه یا کسر");
  await press(page, "ایجاد نوع جدید");
  await field(page, "نام نوع اضافه/کسر").fill("بیمه حمل");
  await press(page, "درصد");
  await press(page, "ثبت");
  await field(page, "درصد بیمه حمل").fill("1.25");
  await press(page, "افزودن");
  // The discounts are 10 % and 12,345. The insurance is 1.25 % of the discounted price without its tax of 10 %.
  const discounted = POT_PRICE * 0.9 - 12_345;
  // The discounted price is 2,205,000 − 12,345 = 2,192,655. Without tax that is about
  // 1,993,322.73, and 1.25 % of it is 24,916.53, rounded to 24,917. The total is 2,217,572.
  // Rounding at another step could give another sum.
  const insurance = Math.round((discounted / 1.1) * 0.0125);
  await shows(page, toman(discounted + insurance));
  await pay(page, "نقد");
  await press(page, "ثبت سفارش");
  await expect(page).toHaveURL(/order\/done/);
  expect(newOrders()).toMatchObject([
    { total: discounted + insurance, paymentStatus: "PAID", adjustments: [{ amount: insurance }] },
  ]);
});

test("what a customer owes has a limit, which only a reason passes", async ({ page, shop, signIn }) => {
  await signIn();
  const newOrders = watchOrders(shop);
  await openPayment(page, COLLEAGUE);
  // The page recognises this case by its code and asks for a reason, with which the sale can be
  // sent again. The refusal is used up by the first attempt.
  shop.next("/v0/orders", {
    method: "POST",
    refuse: { status: 409, code: "CREDIT_LIMIT_EXCEEDED", message: "بدهی این مشتری به سقف رسیده است." },
  });
  // Leaves 2,205,000 − 5,000 = 2,200,000 owed, the sum shown at the end.
  await pay(page, "نقد", 5_000);
  await press(page, "ثبت نسیه");
  await expect(page.getByText("بدهی این مشتری به سقف رسیده است.")).toBeVisible();
  await field(page, "دلیل عبور از سقف اعتبار").fill("آخر هفته تسویه می‌کند");
  await press(page, "ثبت با تأیید سقف");
  await expect(page).toHaveURL(/order\/done/);
  await shows(page, toman(2_200_000));
  // `others` must be empty, as the refused attempt may not leave an order behind.
  const [order, ...others] = newOrders();
  expect([order.paymentStatus, order.total, others.length]).toEqual(["PENDING", 2_205_000, 0]);
  await press(page, "مشاهده سفارش");
  await expect(page).toHaveURL(`/orders/${order.id}`);
});

test("a customer pays with their credit, and the rest in cash", async ({ page, shop, signIn }) => {
  await signIn();
  const newOrders = watchOrders(shop);
  await openPayment(page, WITH_CREDIT);
  await press(page, "پرداخت از اعتبار مشتری");
  await expect(button(page, "حذف ردیف پرداخت از اعتبار مشتری")).toBeVisible();
  await pay(page, "نقد");
  await press(page, "ثبت سفارش");
  // The credit covers 2,000,000 and the cash 450,000. The cash comes first in the record, although
  // the credit was applied first on the page.
  const payments = [{ amount: POT_PRICE - 2_000_000 }, { type: "DEPOSIT_APPLY", amount: 2_000_000 }];
  // Asks again until the order is there, because the click returns before the service has recorded
  // the sale.
  await expect.poll(newOrders).toMatchObject([{ paymentStatus: "PAID", payments }]);
  await expect(page).toHaveURL(/order\/done/);
  const { headers } = shop.session("owner");
  // Asks the service itself, with the owner's session, whether the credit is used up.
  const credit = await shop.request(`/v0/customer-deposits/credit/${newOrders()[0].userId}`, { headers });
  expect(await credit.json()).toMatchObject({ payload: { balance: 0 } });
});

test("credit that appears late is not spent by a tap meant for another button", async ({ page, signIn }) => {
  await signIn();
  // A placeholder until the promise below is created. Its callback runs at once, so `answer` is
  // the real resolver before anything calls it.
  let answer = () => {};
  const isAimed = new Promise<void>((resolve) => {
    answer = resolve;
  });
  // Holds back the credit until `answer` is called, then passes the request on as usual. It is
  // registered before the customer is chosen, so that no request slips through.
  await page.route("**/v0/customer-deposits/credit/*", (route) => isAimed.then(() => route.fallback()));
  await openPayment(page, WITH_CREDIT);
  // Runs in the page, because the tap must follow at once.
  const tap = page.evaluate(async () => {
    const find = (name: string) => document.querySelector(`[aria-label="${name}"]`);
    // The position is measured while the credit is still missing. The loop then checks on every
    // frame, and the click hits whatever lies at the old place once the credit button has
    // appeared.
    const aim = (find("ثبت پرداخت") as HTMLElement).getBoundingClientRect();
    while (!find("پرداخت از اعتبار مشتری")) await new Promise(requestAnimationFrame);
    const hit = document.elementFromPoint(aim.x + aim.width / 2, aim.y + aim.height / 2);
    (hit as HTMLElement).click();
  });
  // The evaluation above is not awaited before this call: it waits for the credit, which this call
  // lets through, so it would never end.
  answer();
  await tap;
  // Enabled only while the credit is unspent.
  await press(page, "پرداخت از اعتبار مشتری");
  await expect(button(page, "حذف ردیف پرداخت از اعتبار مشتری")).toBeVisible();
});

test("a deposit holds the goods until its day", async ({ page, shop, signIn }) => {
  await signIn();
  const newOrders = watchOrders(shop);
  await openPayment(page, COLLEAGUE);
  // Leaves 2,205,000 − 205,000 = 2,000,000, which the last page shows.
  await pay(page, "نقد", 205_000);
  await press(page, "ثبت با بیعانه و موعد تسویه");
  await press(page, "موعد تسویه ۲ هفته");
  // The due date stays selected when the user goes back a step and returns.
  await press(page, "بازگشت");
  await press(page, "ادامه به پرداخت");
  // A sale with a deposit is sent to an address of its own, not to "/v0/orders".
  shop.next("/v0/open-balances/deposit-orders", { refuse: "موعد این فروش دور است" });
  await press(page, "ثبت بیعانه");
  await expect(page.getByText("موعد این فروش دور است").last()).toBeVisible();
  await press(page, "موعد تسویه ۳ روز");
  await press(page, "ثبت بیعانه");
  await expect(page).toHaveURL(/order\/done/);
  await shows(page, toman(2_000_000));
  expect(newOrders()).toMatchObject([{ total: 2_205_000, payments: [{ amount: 205_000 }] }]);
  // Only the form of the date is checked, since its value depends on the day of the run.
  expect(newOrders()[0].depositDueDate).toMatch(/^\d{4}-\d\d-\d\d$/);
});

test("a sale in installments asks for its down payment", async ({ page, shop, signIn }) => {
  await signIn();
  const newOrders = watchOrders(shop);
  await openPayment(page, COLLEAGUE);
  await page.getByRole("switch", { name: "فروش اقساطی" }).click();
  // `pay` cannot be used here, because the button has another name in a sale by installments.
  await press(page, "ثبت پیش‌پرداخت");
  await page.getByRole("radio", { name: "نقد" }).click();
  await press(page, "افزودن پرداخت");
  await press(page, "ثبت اقساطی");
  await expect(page).toHaveURL(/order\/done/);
  await shows(page, "قسط ۳");
  const [order] = newOrders();
  // The down payment is a quarter of the price: 2,205,000 / 4 = 551,250. The other three quarters
  // make up the three installments.
  expect(order).toMatchObject({ installmentCount: 3, payments: [{ amount: 551_250 }] });
});

test("returned goods are exchanged and the difference is settled", async ({ page, shop, signIn }) => {
  await signIn();
  const newOrders = watchOrders(shop);
  // Looks for a finished, fully paid sale without returns whose first item was sold twice, so that
  // one piece can go back and one remains. The record found is read again at the end, where it
  // must show the return.
  const origin = ordersOf(shop.at("naroon")).find(
    ({ status, paymentStatus, items, saleReturns }) =>
      status === "COMPLETED" &&
      paymentStatus === "PAID" &&
      saleReturns.length === 0 &&
      items[0].quantity === 2,
  );
  if (!origin) throw new Error("the sample shop sold nothing twice");
  await page.goto(`/orders/${origin.id}/return`);
  await page
    .getByRole("textbox", { name: /^تعداد مرجوعی/ })
    .first()
    .fill("1");
  await press(page, "تعویض با کالای دیگر");
  await press(page, `افزودن ${POT}`);
  await press(page, "ادامه");
  await press(page, "ادامه به پرداخت");
  await expect(page.getByText("فاکتور تازه")).toBeVisible();
  await pay(page, "نقد");
  await press(page, "ثبت تعویض");
  await expect(page).toHaveURL(/order\/done/);
  expect(newOrders()).toHaveLength(1);
  expect(origin.saleReturns).toMatchObject([{ items: [{ quantity: 1 }] }]);
});

test("a sale is recorded once, whatever becomes of the replies", async ({ page, shop, signIn }) => {
  await signIn();
  const newOrders = watchOrders(shop);
  await openPayment(page);
  await pay(page, "نقد");
  shop.next("/v0/orders", { method: "POST", refuse: "صندوق این شعبه بسته است" });
  await press(page, "ثبت سفارش");
  await shows(page, "صندوق این شعبه بسته است");
  expect(newOrders()).toEqual([]);

  // After this submission the page cannot tell whether the sale was recorded.
  await loseReply(page, "**/v0/orders");
  await press(page, "ثبت سفارش");
  await shows(page, "اتصال به سرور برقرار نشد. اینترنت را بررسی کنید و دوباره تلاش کنید.");
  // The reload drops what the page held in memory. The sale must still be there to submit, and
  // submitting it again must not add a second order.
  await page.reload();
  await button(page, "ثبت سفارش").dblclick();
  await expect(page).toHaveURL(/order\/done/);
  expect(newOrders()).toHaveLength(1);
});

test("who goes back while a sale is being recorded learns that it was", async ({ page, signIn }) => {
  await signIn();
  await openPayment(page);
  await pay(page, "نقد");
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  // Stops the request before it reaches the service, so the sale is still being recorded when the
  // user goes back.
  await page.route("**/v0/orders", async (route) => {
    await held;
    await route.continue();
  });
  await press(page, "ثبت سفارش");
  await page.goBack();
  // The cart cannot be opened: products added now would be cleared along with the recorded sale.
  await expect(page).toHaveURL(/order\/payment/);
  // Let go only after the address was checked. Earlier, the sale could have finished before the
  // step back was tested.
  release();
  await shows(page, "فروش ثبت شد");
});

test("a sale that the service has already is shown where it is recorded", async ({ page, shop, signIn }) => {
  await signIn();
  const newOrders = watchOrders(shop);
  await openPayment(page);
  await pay(page, "نقد");
  // This code means that the sale exists already, so the page leads to the list of sales.
  shop.next("/v0/orders", {
    method: "POST",
    refuse: { status: 409, code: "OPEN_BALANCE_IDEMPOTENCY_CONFLICT", message: "این فروش پیش‌تر ثبت شده است" },
  });
  await press(page, "ثبت سفارش");
  await expect(page.getByText("این فروش پیش‌تر ثبت شده است")).toBeVisible();
  await press(page, "مشاهده در فهرست فروش‌ها");
  await expect(page).toHaveURL(/orders$/);
  // Stays empty because the service refused the request instead of recording a sale.
  expect(newOrders()).toEqual([]);
});
