import type { Page } from "@playwright/test";
import { moneyBalance } from "../local-service/finance/books";
import { booksOf } from "../local-service/finance/records";
import type { Service } from "../local-service/service";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

const inFront = { visible: true };
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).filter(inFront);
const press = (page: Page, name: string | RegExp) => button(page, name).last().click();
const choose = (page: Page, name: string | RegExp) =>
  page.getByRole("radio", { name, exact: true }).filter(inFront).click();
const shows = (page: Page, text: string | RegExp) =>
  expect(page.getByText(text).filter(inFront).first()).toBeVisible();
const balanceOf = (shop: Service, account: string) => moneyBalance(booksOf(shop.at("naroon")), account);

test("a customer pays a part of the debt by bank transfer", async ({ page, shop, signIn }) => {
  await signIn();
  const before = balanceOf(shop, "savings");
  await page.goto("/finance/record-voucher?direction=RECEIPT");
  await press(page, "ثبت دریافت");
  await shows(page, "مشخص کنید پول را از چه کسی گرفته‌اید.");
  await page.getByLabel("مبلغ دریافت").fill("1200000");
  await press(page, "شخص");
  await press(page, /^رستوران ایوان/);
  await choose(page, "حواله بانکی");
  await press(page, "واریز به");
  await press(page, "پس‌انداز مالیات");
  await press(page, "ثبت دریافت");
  await shows(page, "دریافت ثبت شد");
  expect(balanceOf(shop, "savings")).toBe(before + 1_200_000);
  await expect(button(page, "ثبت دریافت")).toHaveCount(0);
});

test("an installment is collected in its contract, not by a receipt", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/finance/record-voucher?direction=RECEIPT");
  await press(page, "شخص");
  await press(page, /^هوشنگ پارسا/);
  await expect(button(page, /^تسویهٔ کامل/)).toBeVisible();
  await press(page, "شخص");
  // The receipt cannot be recorded before the warning has had a chance to appear.
  shop.next("/v0/installments", { slow: 3000 });
  await press(page, /^لیلا حیدری/);
  await expect(button(page, "ثبت دریافت")).toBeDisabled();
  await shows(page, "قرارداد اقساطی باز دارد؛ قسط را در خود قرارداد دریافت کنید.");
  await expect(button(page, /^تسویهٔ کامل/)).toHaveCount(0);
  await press(page, "قرارداد ۲۰۱");
  await expect(page).toHaveURL(/\/installments\/1$/);
});

test("after a part of a debt is paid, the rest settles it", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/finance/party/csupplier0001");
  await press(page, "ثبت پرداخت");
  await press(page, /^تسویهٔ کامل/);
  const owed = Number(await page.getByLabel("مبلغ پرداخت").inputValue());
  await page.getByLabel("مبلغ پرداخت").fill("1000000");
  shop.next("/v0/parties/csupplier0001", { slow: 5000 });
  await press(page, "ثبت پرداخت");
  await shows(page, "پرداخت ثبت شد");
  await press(page, "ثبت پرداخت");
  await press(page, /^تسویهٔ کامل/);
  await expect(page.getByLabel("مبلغ پرداخت")).toHaveValue(String(owed - 1_000_000));
});

test("a received cheque is passed on to a supplier", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/finance/record-voucher?direction=PAYMENT&method=CHEQUE");
  await page.getByRole("tab", { name: "خرج چک دریافتی" }).click();
  const pickCheque = async () => {
    await press(page, "چک دریافتی");
    await press(page, /^رستوران ایوان، چک ۷۷۲۳۱۰/);
    await expect(page.getByLabel("مبلغ پرداخت")).toHaveValue("22500000");
  };
  const amount = page.getByLabel("مبلغ پرداخت");
  // The cheque's amount must not be recorded as cash, but an amount typed after it must stay.
  for (const typed of ["", "5000000"]) {
    await pickCheque();
    if (typed) await amount.fill(typed);
    await choose(page, "نقد");
    await expect(amount).toHaveValue(typed);
    await choose(page, "چک");
  }
  await pickCheque();
  await press(page, "شخص");
  await page.getByLabel("جستجوی طرف حساب").fill("کاسپین");
  await press(page, /^پخش ظروف/);
  await press(page, "ثبت پرداخت");
  await shows(page, "خرج چک ثبت شد");
  const cheque = booksOf(shop.at("naroon")).cheques.find(({ number }) => number === "772310");
  expect(cheque?.status).toBe("ENDORSED");
});

test("a large payment waits for a manager and is not called paid", async ({ page, shop, signIn }) => {
  await signIn({ as: "manager" });
  const manager = shop.shop.memberships.find(({ roleKey }) => roleKey === "manager");
  Object.assign(manager ?? {}, { revokedPermissions: ["finance.approve"] });
  const before = balanceOf(shop, "bank");
  await page.goto("/finance/record-voucher?direction=PAYMENT&method=BANK");
  await page.getByLabel("مبلغ پرداخت").fill("60000000");
  await page.getByRole("tab", { name: "بدون شخص" }).click();
  await choose(page, "برداشت مالک");
  await press(page, "پرداخت از");
  await press(page, "حساب جاری");
  await press(page, "ثبت پرداخت");
  await shows(page, "برای تأیید ارسال شد");
  expect(balanceOf(shop, "bank")).toBe(before);
});

test("the keyboard and the browser's way back keep to what lies in front", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/finance");
  await press(page, "دریافت");
  await page.getByLabel("مبلغ دریافت").fill("1200000");
  // Does not await `page.goBack`: if the app handles the back button itself, there is no navigation to wait for.
  const goBack = () => void page.goBack().catch(() => {});
  const cross = button(page, "بستن شیت");

  await press(page, "شخص");
  await expect(cross).toBeVisible();
  await page.keyboard.press("Tab");
  await expect(cross).toBeFocused();
  await page.keyboard.press("Escape");
  await expect(cross).toHaveCount(0);
  await expect(button(page, "شخص")).toBeFocused();

  await press(page, "شخص");
  await expect(cross).toBeVisible();
  goBack();
  await expect(cross).toHaveCount(0);
  goBack();
  await shows(page, "خروج بدون ثبت؟");
  await press(page, "خروج");
  await shows(page, "خلاصهٔ این ماه");
});

test("an expense whose reply was lost is recorded once", async ({ page, shop, signIn }) => {
  await signIn();
  const before = balanceOf(shop, "cashbox");
  await page.goto("/finance/record-expense");
  await page.getByLabel("مبلغ هزینه").fill("450000");
  await page.getByLabel("شرح هزینه").fill("اجاره انبار");
  await press(page, "انتخاب نوع هزینهٔ پیشنهادی اجاره");
  await loseReply(page, "**/v0/expenses/record");
  await press(page, "ثبت هزینه");
  await shows(page, "ثبت نشد");
  await press(page, "ثبت هزینه");
  await shows(page, "هزینه ثبت شد");
  expect(balanceOf(shop, "cashbox")).toBe(before - 450_000);
});

test("cash goes from the till to the bank with a fee", async ({ page, shop, signIn }) => {
  await signIn();
  const before = [balanceOf(shop, "cashbox"), balanceOf(shop, "bank")];
  await page.goto("/finance/record-transfer?fromAccountId=cashbox");
  await page.getByLabel("مبلغ انتقال").fill("700000");
  await press(page, "حساب مقصد");
  await press(page, "حساب جاری");
  await press(page, "افزودن کارمزد بانکی");
  await page.getByLabel("کارمزد بانکی").fill("5000");
  await press(page, "ثبت انتقال");
  await expect(page.getByText(/مشخص کنید این وجه مال کدام شیفت است/)).toBeInViewport();
  await choose(page, "بین دو شیفت");
  await press(page, "ثبت انتقال");
  await shows(page, "انتقال ثبت شد");
  expect([balanceOf(shop, "cashbox"), balanceOf(shop, "bank")]).toEqual([
    before[0] - 705_000,
    before[1] + 700_000,
  ]);
});

const PIXEL = Buffer.from(
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==",
  "base64",
);

async function sendPhoto(page: Page) {
  await press(page, "پرکردن جادویی با صدا یا عکس");
  await press(page, "عکس بده");
  const chooser = page.waitForEvent("filechooser");
  await press(page, "فایل‌ها");
  await (await chooser).setFiles({ name: "bill.png", mimeType: "image/png", buffer: PIXEL });
  await shows(page, "این عکس برای پر کردن فرم ارسال شود؟");
  await press(page, "چرخاندن صفحهٔ ۱");
  // Going back does not discard the photo.
  await page.keyboard.press("Escape");
  await press(page, "ارسال");
}

test("a photo of a bill fills the expense, and the user has the last word", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/finance/record-expense");
  await sendPhoto(page);
  await shows(page, "۴ فیلد پر شد، ۱ مورد نیاز به بررسی");
  await expect(page.getByLabel("مبلغ هزینه")).toHaveValue("2000000");
  await press(page, "انتخاب آب، برق و گاز");
  await expect(button(page, "نوع هزینه")).toContainText("آب، برق و گاز");
  await press(page, "برگرداندن فرم به پیش از پرکردن جادویی");
  await expect(page.getByLabel("مبلغ هزینه")).toHaveValue("");

  await page.getByLabel("شرح هزینه").fill("قبض");
  await press(page, "بستن");
  await shows(page, "خروج بدون ثبت؟");
  await press(page, "ادامه");
  await expect(page.getByLabel("شرح هزینه")).toHaveValue("قبض");
  await press(page, "بستن");
  await press(page, "خروج");
  await expect(page.getByLabel("شرح هزینه")).toHaveCount(0);
});

test("a photo of a note fills an invoice at the shop's prices", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/invoice");
  shop.next("/v0/form-magic/sales-checkout", { refuse: "عکس خوانا نیست" });
  await sendPhoto(page);
  await shows(page, "عکس خوانا نیست");
  const service = { kind: "SERVICE", name: "نصب", quantity: 1, unitPrice: null, variantId: null };
  shop.next("/v0/form-magic/sales-checkout", {
    change: (reply) =>
      JSON.parse(JSON.stringify(reply), (key, value) => (key === "lines" ? [...value, service] : value)),
  });
  await press(page, "ارسال دوباره");
  await shows(page, "۳ فیلد پر شد");
  await shows(page, "«نصب» قیمت ندارد؛ قیمت را وارد کنید.");
  await expect(button(page, "صدور فاکتور")).toBeDisabled();
  await press(page, "ویرایش ردیف نصب");
  await page.getByLabel("قیمت واحد").fill("500000");
  await press(page, "تایید ردیف");
  await expect(button(page, "صدور فاکتور")).toBeEnabled();
});
