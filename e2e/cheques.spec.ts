/*
 * Follows cheques, approval requests and the balances of parties through the finance screens.
 * Sheets and earlier screens stay in the page, so the helpers look at visible elements and differ
 * in which match they take: `press` the first, `confirm` the last. Where money moves, the balance
 * is read from the service's books before and after.
 */
import type { Page } from "@playwright/test";
import { moneyBalance } from "../local-service/finance/books";
import { booksOf } from "../local-service/finance/records";
import { expect, test } from "./fixtures";

const inFront = { visible: true };
const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).filter(inFront).first().click();
/**
 * Taps a button in a sheet. Wait for the sheet before calling this: the button that opened it may have the same name,
 * and is still in the page.
 */
const confirm = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true }).filter(inFront).last().click();
const shows = (page: Page, text: string | RegExp) =>
  expect(page.getByText(text).filter(inFront).first()).toBeVisible();

test("a received cheque is put into the bank and cleared there", async ({ page, signIn, shop }) => {
  await signIn();
  const books = booksOf(shop.at("naroon"));
  // Read before the cheque moves, since the sample account need not start at zero.
  const before = moneyBalance(books, "savings");
  await page.goto("/finance/cheques");
  await press(page, /^رستوران ایوان، چک ۷۷۲۳۱۰/);

  await press(page, "خواباندن به حساب");
  await press(page, "انتخاب حساب");
  await press(page, "پس‌انداز مالیات");
  // Waits until the sheet shows the chosen account. The button that opened the sheet has the same
  // name as the one that confirms.
  await shows(page, "بانک · بانک رسالت");
  await confirm(page, "خواباندن به حساب");
  await shows(page, "وضعیت چک تغییر کرد");

  await press(page, "وصول شد");
  // Again the sheet must be there first, or `confirm` could hit the button behind it.
  await shows(page, /پول چک به حساب بانک نشست/);
  await confirm(page, "وصول شد");
  await shows(page, "۳ مرحله");
  // A cleared cheque must not offer to be cleared a second time.
  await expect(page.getByRole("button", { name: "وصول شد" }).filter(inFront)).toHaveCount(0);
  // Two moves were made, but the 22,500,000 of the cheque must be added once.
  expect(moneyBalance(books, "savings")).toBe(before + 22_500_000);
});

test("a refused move keeps what was typed", async ({ page, signIn, shop }) => {
  await signIn();
  await page.goto("/finance/cheques?segment=active");
  await press(page, /^کافه بهارستان، چک ۱۱۸۸۴۲/);
  await press(page, "برگشت خورد");
  await page.getByLabel("علت").fill("امضا با نمونه یکی نیست");
  // The refusal below is tied to a path with the cheque's id, while the test knows the number
  // printed on the screen.
  const [{ id }] = booksOf(shop.at("naroon")).cheques.filter(({ number }) => number === "118842");
  shop.next(`/v0/treasury/cheques/${id}/transition`, { refuse: "دورهٔ مالی بسته است" });
  await confirm(page, "برگشت خورد");
  await shows(page, "دورهٔ مالی بسته است");
  await expect(page.getByLabel("علت")).toHaveValue("امضا با نمونه یکی نیست");
  // Confirms again without typing. The refusal was used up, so the reason that was kept now
  // reaches the service.
  await confirm(page, "برگشت خورد");
  await shows(page, "علت: امضا با نمونه یکی نیست");
});

test("a request is approved and leads to its document", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/finance/approvals");
  await press(page, /^پرداخت ۱۸٬۴۰۰٬۰۰۰ تومان/);
  await press(page, "تأیید");
  await confirm(page, "تأیید و ثبت");
  await shows(page, "درخواست تأیید و ثبت شد");
  await expect(page.getByRole("link", { name: "سند: سند پرداخت" })).toBeVisible();
});

test("whoever made a request can only take it back", async ({ page, signIn }) => {
  await signIn({ as: "manager" });
  await page.goto("/finance/approvals");
  await press(page, /^تعمیر یخچال/);
  await shows(page, /^این درخواست را خودتان ثبت کرده‌اید/);
  // Exact, because other labels may contain this word. The explanation is awaited first, so that
  // the screen has loaded when the button is counted.
  await expect(page.getByRole("button", { name: "تأیید", exact: true })).toHaveCount(0);
  await press(page, "پس گرفتن درخواست");
  await page.getByLabel("علت").fill("مبلغ را اشتباه زدم");
  await confirm(page, "پس گرفته شود");
  await shows(page, "ردکننده");
  await shows(page, "مبلغ را اشتباه زدم");
});

test("whom the shop owes, and since when", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/finance/parties");
  await shows(page, "جمع طلب شما");
  await page.getByRole("tab", { name: "بستانکاران" }).click();
  await press(page, "پخش ظروف آشپزخانه کاسپین، بدهی");
  await shows(page, "شما به این شخص بدهکارید");
  await shows(page, "کرایهٔ حمل ظروف تا مغازه");
  await press(page, "فیلتر");
  // The debt is older than today, so this range has no entries, yet the opening balance must still
  // be shown.
  await page.getByRole("radio", { name: "امروز" }).click();
  await press(page, "اعمال");
  await shows(page, "در این بازه گردشی نیست");
  await shows(page, "مانده ابتدای دوره");
  await press(page, "پیامک مانده");
  await press(page, "ارسال پیامک");
  await shows(page, "مانده با پیامک ارسال شد");
});
