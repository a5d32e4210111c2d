import type { Page } from "@playwright/test";
import { MAIN_SHOP } from "../local-service/sample/people";
import { terminalsOf } from "../local-service/terminals/records";
import { chargeCard } from "./charge-card";
import { expect, test } from "./fixtures";

const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });

async function pick(page: Page, label: string, option: string) {
  await button(page, `انتخاب ${label}`).click();
  await page.getByRole("radio", { name: option }).click();
  await expect(page.getByRole("radio", { name: option })).toBeHidden();
}

test("a card terminal is added, tried and changed", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/bank-terminals");
  await button(page, "افزودن به کارتخوان‌ها").click();
  await field(page, "نام کارتخوان").fill("کارتخوان صندوق دو");
  await pick(page, "شعبه", "شعبه نارمک");
  await pick(page, "شرکت پرداخت", "سداد");
  await field(page, "آدرس IP").fill("pos.local");
  await button(page, "ذخیره کارتخوان").click();
  await expect(page.getByText("آدرس کارتخوان در شبکه فروشگاه را وارد کنید")).toBeVisible();
  await field(page, "آدرس IP").fill("۱۹۲.۱۶۸.۱.۴۰");
  await field(page, "پورت").fill("۹۰۹۰");
  await button(page, "ذخیره کارتخوان").click();
  await expect(page.getByText("کارتخوان ذخیره شد")).toBeVisible();

  await button(page, "بررسی اتصال").click();
  await expect(page.getByText("پرداخت با کارتخوان در این نسخه برنامه ممکن نیست.")).toBeVisible();

  await field(page, "نام کارتخوان").fill("کارتخوان انبار نارمک");
  await button(page, "ذخیره کارتخوان").click();
  await expect(page.getByText("کارتخوان ذخیره شد")).toBeVisible();
  await button(page, "بستن").click();
  await expect(page.getByText("۳ دستگاه")).toBeVisible();
  await page.getByRole("button", { name: "کارتخوان انبار نارمک، فعال" }).click();
  await expect(page.getByText("192.168.1.40", { exact: true })).toBeVisible();
  await expect(page.getByText("9090", { exact: true })).toBeVisible();
});

test("a change made elsewhere stays, and so does one's own", async ({ page, shop, signIn }) => {
  await signIn();
  await page.goto("/bank-terminals/edit?id=naroon-sadad");
  await field(page, "نام کارتخوان").fill("کارتخوان پیشخوان");
  const [terminal] = terminalsOf(shop.at(MAIN_SHOP)).terminals;
  Object.assign(terminal, { settlementNote: "هر شب", version: terminal.version + 1 });
  await button(page, "ذخیره کارتخوان").click();
  await expect(page.getByText("کارتخوان ذخیره شد")).toBeVisible();
  expect(terminal).toMatchObject({ name: "کارتخوان پیشخوان", settlementNote: "هر شب" });
});

test("a charged card without an order is followed up to its refund", async ({ page, shop, signIn }) => {
  await signIn();
  await chargeCard(shop, { refundedRial: "1000000" });
  await page.goto("/bank-terminals/pending");
  await page.getByRole("button", { name: "جزئیات دریافت ۴٬۸۰۰٬۰۰۰ ریال، بانک تأیید کرده است" }).click();
  await expect(page.getByText("100000123")).toBeVisible();
  await button(page, "بازگشت وجه کارتخوان").click();
  await expect(page.getByText("3800000 IRR")).toBeVisible();
  await expect(page.getByText("حواله ۱۲")).toBeVisible();
  await expect(page.getByText("پرداخت با کارتخوان در این نسخه برنامه ممکن نیست.").last()).toBeVisible();
});
