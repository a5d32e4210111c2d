import type { Page } from "@playwright/test";
import { moneyBalance } from "../local-service/finance/books";
import { recordTransfer } from "../local-service/finance/record-transfer";
import { booksOf } from "../local-service/finance/records";
import { addDays, isoToJalali, jalaliMonthBounds, todayIso } from "../src/domain/dates/jalali";
import { expect, test } from "./fixtures";

const inFront = { visible: true };
const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).filter(inFront).first().click();
const shows = (page: Page, text: string | RegExp) =>
  expect(page.getByText(text).filter(inFront).first()).toBeVisible();

test("an account's ledger, from its newest line to the days that the user picks", async ({
  page,
  signIn,
  shop,
}) => {
  await signIn();
  const books = booksOf(shop.at("naroon"));
  const monthBegan = jalaliMonthBounds(isoToJalali(todayIso())).from;
  recordTransfer(books, {
    fromAccountId: "bank",
    toAccountId: "savings",
    amount: 2_000_000,
    description: "کنار گذاشتن برای مالیات",
    day: addDays(monthBegan, -1),
  });
  const balance = moneyBalance(books, "savings").toLocaleString("fa-IR");

  await page.goto("/finance/accounts");
  await shows(page, "مبلغ حساب‌های واسط در موجودی نقد و بانک حساب نمی‌شود.");
  await press(page, "پس‌انداز مالیات، گردش حساب");
  await shows(page, "مانده فعلی");
  await shows(page, balance);
  await shows(page, "کنار گذاشتن برای مالیات");

  await press(page, "فیلتر");
  await page.getByRole("radio", { name: "این ماه" }).click();
  await press(page, "اعمال");
  await shows(page, "در این بازه گردشی نیست");
  await shows(page, "مانده ابتدای دوره");
  await press(page, "حذف فیلتر این ماه");
  await shows(page, "کنار گذاشتن برای مالیات");

  await press(page, "انتقال از این حساب");
  await expect(page).toHaveURL(/record-transfer\?fromAccountId=savings$/);
});

test("accounts that could not be read are read again", async ({ page, signIn, shop }) => {
  await signIn();
  for (let time = 0; time < 3; time += 1) {
    shop.next("/v0/treasury/accounts", { refuse: { status: 500, message: "حساب‌ها در دسترس نیستند" } });
  }
  await page.goto("/finance/accounts");
  // The app retries twice before it shows the error.
  await expect(page.getByText("حساب‌ها در دسترس نیستند").filter(inFront)).toBeVisible();
  await press(page, "تلاش مجدد");
  await shows(page, "صندوق پیروزی");
});

test("recent activity by its kind", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/finance/activity");
  await shows(page, "اجارهٔ مغازه");
  await page.getByRole("tab", { name: /^پرداخت، / }).click();
  await expect(page.getByText("اجارهٔ مغازه").filter(inFront)).toHaveCount(0);
  await page.getByRole("button", { name: /^پرداخت، چای گلستان/ }).click();
  await expect(page).toHaveURL(/\/finance\/party\/csupplier0002$/);
});

test("expenses older than the recent activity are among the documents", async ({ page, signIn, shop }) => {
  await signIn();
  const { vouchers } = booksOf(shop.at("naroon"));
  const effectiveDate = new Date().toISOString();
  const receipts = Array.from({ length: 50 }, (_, n) => ({ ...vouchers[0], id: `new${n}`, effectiveDate }));
  vouchers.unshift(...receipts);
  await page.goto("/finance/activity");
  await page.getByRole("tab", { name: "هزینه، ۰" }).click();
  await shows(page, "«هزینه» میان آخرین ۵۰ سند نیست");
  await press(page, "دیدن سندهای قبلی");
  await shows(page, "اجارهٔ مغازه");
});
