/*
 * Records, reverses and searches finance documents in the browser and checks their effect on the
 * service's books and stock. Balances are taken before an action and compared by difference, so
 * the tests do not depend on the totals of the sample. Several tests lose a reply or have it
 * refused and then repeat the action, which must take effect once. The last two rewrite the reply
 * that lists the accounts, to see how the app settles on a currency.
 */
import type { Page } from "@playwright/test";
import { moneyBalance, partyBalance } from "../local-service/finance/books";
import { recordTransfer } from "../local-service/finance/record-transfer";
import { recordVoucher } from "../local-service/finance/record-voucher";
import { booksOf } from "../local-service/finance/records";
import { findVariant, quantityIn } from "../local-service/inventory/stock";
import type { Service } from "../local-service/service";
import { todayIso } from "../src/domain/dates/jalali";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

const inFront = { visible: true };
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).filter(inFront);
/**
 * Takes the last visible match, because a sheet or a newer screen comes after what it covers.
 */
const press = (page: Page, name: string | RegExp) => button(page, name).last().click();
const shows = (page: Page, text: string | RegExp) =>
  expect(page.getByText(text).filter(inFront).last()).toBeVisible();
/**
 * Passes at once if the text has not been drawn yet, so call it after waiting for something else
 * on the same screen.
 */
const lacks = (page: Page, text: string | RegExp) =>
  expect(page.getByText(text).filter(inFront)).toHaveCount(0);
const books = (shop: Service) => booksOf(shop.at("naroon"));

const CASPIAN = "csupplier0001";
const CAST_IRON = 10;
const stockOf = (shop: Service, branchId: number) => {
  const found = findVariant(shop.at("naroon"), CAST_IRON);
  return found ? quantityIn(found.variant, branchId) : Number.NaN;
};

test("a purchase brings goods into the branch and is owed to the supplier", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const [stock, owed] = [stockOf(shop, 1), partyBalance(books(shop), CASPIAN)];
  await page.goto("/finance/record-purchase");
  // No branch is chosen yet. Products can be added once there is one.
  await expect(button(page, "افزودن کالا")).toBeDisabled();
  await press(page, "ثبت فاکتور خرید");
  await shows(page, "شعبه را انتخاب کنید.");
  await shows(page, "تأمین‌کننده را انتخاب کنید.");
  await shows(page, "دست‌کم یک کالا اضافه کنید.");
  await press(page, "انتخاب تامین‌کننده");
  await page.getByText("پخش ظروف آشپزخانه کاسپین").last().click();
  await page.getByRole("radio", { name: "شعبه پیروزی" }).click();

  await press(page, "افزودن کالا");
  await page.getByLabel("جستجوی کالا با بارکد، نام یا SKU").fill("CK-10");
  // Waits until the search has narrowed the list to one product. A click before that could hit
  // another one.
  await expect(button(page, /^افزودن قابلمه چدنی/)).toHaveCount(1);
  await press(page, /^افزودن قابلمه چدنی/);
  await page.getByRole("textbox", { name: "تعداد", exact: true }).last().fill("4");
  await page.getByRole("textbox", { name: "قیمت خرید" }).last().fill("1000000");
  await press(page, "افزودن به سند");
  await press(page, "تأیید کالاهای انتخاب‌شده و بازگشت به سند");

  await page.getByLabel("درصد مالیات").fill("10");
  await page.getByLabel("تخفیف فاکتور").fill("500000");
  await shows(page, "بهای کالا در انبار");
  // Searches all stored values for the discount, so the test need not know the key of the draft.
  const isKept = () =>
    page.evaluate(() => Object.values(localStorage).join().includes('"discountTotal":500000'));
  // The draft is stored some time after typing. Reloading earlier could lose the discount, which
  // was typed last.
  await expect.poll(isKept).toBe(true);
  await page.reload();
  await shows(page, "پیش‌نویس قبلی بازیابی شد");

  // The service records the purchase, but the app does not learn of it and reports a failure.
  await loseReply(page, "**/v0/purchases/record-with-receipt");
  await press(page, "ثبت فاکتور خرید");
  await shows(page, "ثبت نشد");
  // The draft is gone: if it were restored and recorded, the products would be added to the stock a second time.
  expect(await isKept()).toBe(false);
  await press(page, "ثبت فاکتور خرید");
  await shows(page, "فاکتور خرید ثبت شد");
  // The purchase was sent twice, so 8 more pieces would mean that it was recorded twice.
  expect(stockOf(shop, 1)).toBe(stock + 4);
  // 4 pieces at 1,000,000 are 4,000,000, less the discount 3,500,000, and with 10% tax 3,850,000.
  // What the shop owes lowers the balance of the party.
  expect(partyBalance(books(shop), CASPIAN)).toBe(owed - 3_850_000);

  await page.goto(`/finance/party/${CASPIAN}`);
  await shows(page, /^فاکتور خرید ۴/);
  await page.goto("/finance/purchase/purchase-4");
  await shows(page, "۳٬۸۵۰٬۰۰۰ تومان");
});

test("a payment is taken back with a reason, and its invoice is owed again", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const bank = moneyBalance(books(shop), "bank");
  await page.goto("/finance/documents?type=PAYMENT");
  // The space after the number keeps documents such as 10 or 12 from matching.
  await press(page, /^پخش ظروف آشپزخانه کاسپین، شمارهٔ ۱ /);
  await press(page, "برگشت سند");
  // The button stays disabled until a reason is given.
  await expect(button(page, "برگشت بخورد")).toBeDisabled();
  await press(page, "مبلغ اشتباه");
  shop.next("/v0/treasury/vouchers/voucher-1/reverse", { refuse: "دورهٔ مالی بسته است" });
  await press(page, "برگشت بخورد");
  await shows(page, "دورهٔ مالی بسته است");
  // The reason is not picked again: it has to survive the refusal.
  await press(page, "برگشت بخورد");
  await shows(page, "سند برگشت خورد");
  await shows(page, /علت: مبلغ اشتباه$/);
  await expect(button(page, "برگشت سند")).toHaveCount(0);
  expect(moneyBalance(books(shop), "bank")).toBe(bank + 27_100_000);
  await page.goto(`/finance/party/${CASPIAN}`);
  await shows(page, /· برگشت‌خورده$/);
});

test("an expense on credit is paid in part, once", async ({ page, shop, signIn }) => {
  await signIn();
  const cash = moneyBalance(books(shop), "cashbox");
  await page.goto("/finance/documents?type=EXPENSE&status=unpaid");
  await press(page, /^کرایهٔ حمل ظروف/);
  await press(page, "پرداخت");
  await expect(page.getByLabel("مبلغ پرداخت")).toHaveValue("3100000");
  // One more than the 3,100,000 still owed, the smallest amount that must be rejected.
  await page.getByLabel("مبلغ پرداخت").fill("3100001");
  await press(page, "ثبت پرداخت");
  await shows(page, "مبلغ از ماندهٔ این هزینه بیشتر است.");
  await page.getByLabel("مبلغ پرداخت").fill("1000000");
  await loseReply(page, "**/pay");
  await press(page, "ثبت پرداخت");
  // The button is enabled again once the app has given up on the lost reply. Then the same payment
  // is sent anew.
  await expect(button(page, "ثبت پرداخت")).toBeEnabled();
  await press(page, "ثبت پرداخت");
  await shows(page, "پرداخت ثبت شد");
  await shows(page, "پرداخت جزئی");
  // Both attempts together may take 1,000,000 from the cashbox, not 2,000,000.
  expect(moneyBalance(books(shop), "cashbox")).toBe(cash - 1_000_000);
});

test("a draft that waits for a manager is still a draft", async ({ page, shop, signIn }) => {
  await signIn({ as: "manager" });
  // Without this permission the manager can ask for the voucher to be made final but cannot
  // approve it. It is revoked before the voucher is opened.
  const manager = shop.shop.memberships.find(({ roleKey }) => roleKey === "manager");
  Object.assign(manager ?? {}, { revokedPermissions: ["finance.approve"] });
  const { id } = recordVoucher(books(shop), {
    direction: "PAYMENT",
    counterRole: "OWNER_DRAWINGS",
    lines: [{ method: "BANK_TRANSFER", financialAccountId: "bank", amount: 60_000_000 }],
    day: todayIso(),
    status: "DRAFT",
  });
  // Read after the draft was recorded, so the comparison below covers just the attempt to make it
  // final.
  const bank = moneyBalance(books(shop), "bank");
  await page.goto(`/finance/voucher/${id}`);
  await press(page, "قطعی کردن");
  await press(page, "قطعی شود");
  await shows(page, "برای تأیید ارسال شد");
  await shows(page, "پیش‌نویس");
  await lacks(page, "سند قطعی شد");
  expect(moneyBalance(books(shop), "bank")).toBe(bank);
});

test("a search finds a transfer that is pages away", async ({ page, shop, signIn }) => {
  await signIn();
  const move = { fromAccountId: "cashbox", toAccountId: "bank", amount: 10_000, day: todayIso() };
  // With the 2 transfers of the sample this makes 67. At 30 a page they fill three pages, so a
  // search through the loaded page alone would not do.
  for (let count = 0; count < 65; count += 1) recordTransfer(books(shop), move);
  await page.goto("/finance/documents?type=TRANSFER");
  await shows(page, "جمع ۳۰ از ۶۷ انتقال");
  await press(page, "شماره، حساب یا شرح");
  await page.getByRole("textbox", { name: "شماره، حساب یا شرح" }).fill("واریز نقد هفته");
  await press(page, /^صندوق پیروزی ← حساب جاری/);
  await shows(page, "مسیر پول");
});

/**
 * Lets the request reach the service and changes the currency code in its reply. Passing
 * `response` along keeps the status and the headers. It must be called before the page asks for
 * the accounts.
 */
const keepBooksInRials = (page: Page) =>
  page.route("**/v0/treasury/accounts*", async (route) => {
    const response = await route.fetch();
    const inRials = (await response.text()).replaceAll('"currencyCode":"TMN"', '"currencyCode":"IRR"');
    await route.fulfill({ response, body: inRials });
  });

test("where the books are kept in rials, a purchase asks for rials throughout", async ({ page, signIn }) => {
  await signIn();
  await keepBooksInRials(page);
  await page.goto("/finance/record-purchase");
  await page.getByRole("radio", { name: "شعبه پیروزی" }).click();
  await press(page, "افزودن کالا");
  await press(page, /^افزودن قابلمه چدنی/);
  await page.getByRole("textbox", { name: "قیمت خرید" }).last().fill("1000000");
  await shows(page, "ریال");
  // Follows the wait for the rial, so the currency is known by now and no toman may be left.
  await lacks(page, "تومان");
  await press(page, "افزودن به سند");
  await press(page, "تأیید کالاهای انتخاب‌شده و بازگشت به سند");
  await shows(page, "۱٬۰۰۰٬۰۰۰ ریال");
  await lacks(page, "تومان");

  // The app remembers the currency for when the accounts cannot be loaded.
  await page.route("**/v0/treasury/accounts*", (route) => route.abort());
  // This loads the app anew, so the currency must come from what it stored, not from memory.
  await page.goto("/finance/record-expense");
  await shows(page, "ریال");
  await lacks(page, "تومان");
});

test("who has typed an amount before the currency of the books came is told of it", async ({
  page,
  signIn,
}) => {
  await signIn();
  // The accounts cannot be loaded, so the app does not know the currency and takes the amount as
  // tomans.
  await page.route("**/v0/treasury/accounts*", (route) => route.abort());
  await page.goto("/finance/record-expense");
  await page.getByRole("textbox", { name: /^مبلغ هزینه/ }).fill("2000000");
  await shows(page, "دو میلیون تومان");
  // Playwright tries the route added last first, so this one wins over the one that aborts.
  await keepBooksInRials(page);
  await press(page, /^پرداخت از/);
  await shows(page, "مبلغ‌های بخش مالی به ریال است");
  // The digits stay as typed and just the unit changes: 2,000,000 is now two million rials, not
  // twenty million.
  await shows(page, "دو میلیون ریال");
});
