import type { Page } from "@playwright/test";
import { paymentMethodsOf } from "../local-service/payment-methods";
import { expect, test } from "./fixtures";

const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name, exact: true });
/** Ignores hidden texts: an older toast with the same text may still be in the page, behind the new one. */
const notice = (page: Page, text: string) =>
  expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible();

test("the app turns dark from the home tab, and stays so", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/dashboard");
  const openAppearance = async () => {
    await button(page, "تنظیمات").click();
    await button(page, "تنظیمات ظاهری").click();
  };
  await openAppearance();
  await expect(page.getByText("در حال حاضر غیرفعال است")).toBeVisible();
  await page.getByRole("switch", { name: "حالت شب" }).click();
  await expect(page.getByText("حالت شب", { exact: true })).toBeHidden();
  await page.reload();
  await openAppearance();
  await expect(page.getByText("در حال حاضر فعال است")).toBeVisible();
});

test("the shop gets a new name and the phone number that was missing", async ({ page, signIn, shop }) => {
  await signIn();
  await page.goto("/dashboard");
  const missing = button(page, "شماره تماس فروشگاه ثبت نشده است");
  await missing.click();
  await page.getByLabel("نام فروشگاه", { exact: true }).fill("نارون نو");
  await page.getByLabel("شماره تماس", { exact: true }).fill("۰۲۱ ۸۸۱۲۳۴۵۶");
  // What was typed is kept when the sheet is closed, and when the service rejects it.
  await button(page, "بستن شیت").click();
  await missing.click();
  shop.next("/v0/business/current", { method: "PATCH", refuse: "این نام پیش‌تر گرفته شده است" });
  await button(page, "ثبت اطلاعات فروشگاه").click();
  await notice(page, "این نام پیش‌تر گرفته شده است");
  await button(page, "ثبت اطلاعات فروشگاه").click();
  await notice(page, "اطلاعات فروشگاه ثبت شد");
  await expect(missing).toBeHidden();
  await expect(page.getByText("نارون نو")).toBeVisible();
  expect(shop.at("naroon").business.name).toBe("نارون نو");
});

test("a way of paying is renamed, a gateway set up and switched on, and nothing is lost by leaving", async ({
  page,
  signIn,
  shop,
}) => {
  await signIn();
  await page.goto("/dashboard");
  await button(page, "تنظیمات").click();
  await button(page, "روش‌های پرداخت").click();
  await button(page, "تنظیمات نقد").click();
  await page.getByRole("switch", { name: "نقد در پنل وب" }).click();
  await page.getByLabel("نام نمایشی نقد").fill("نقد سر صندوق");
  await button(page, "بازگشت").click();
  await button(page, "ادامه ویرایش").click();
  await button(page, "ذخیره روش‌های پرداخت").click();
  await notice(page, "روش‌های پرداخت ذخیره شد");
  const { availability, methods } = paymentMethodsOf(shop.at("naroon"));
  expect([availability.panel.CASH, availability.labels.CASH]).toEqual([false, "نقد سر صندوق"]);

  await button(page, "تنظیمات درگاه پرداخت").first().click();
  const gateway = page.getByRole("switch", { name: "فعال‌سازی درگاه پرداخت" }).first();
  await gateway.click();
  await button(page, "ذخیره تنظیمات درگاه پرداخت").click();
  await expect(page.getByText("Merchant را وارد کنید")).toBeVisible();
  await page.getByLabel("Merchant", { exact: true }).fill("naroon-1404");
  await button(page, "ذخیره تنظیمات درگاه پرداخت").click();
  await notice(page, "تنظیمات درگاه ذخیره شد");
  await expect(gateway).toBeChecked();
  expect(methods.find(({ type }) => type === "GATEWAY")).toMatchObject({ active: true });

  await page.getByRole("switch", { name: "درگاه پرداخت در بات فروش" }).click();
  await button(page, "بازگشت").click();
  await button(page, "خروج بدون ذخیره").click();
  await expect(page).toHaveURL(/\/dashboard$/);
  expect(availability.bot.GATEWAY).toBe(true);
});

test("a cashier sees what is theirs, and signs out", async ({ page, signIn }) => {
  await signIn({ as: "cashier" });
  await page.goto("/dashboard");
  await button(page, "تنظیمات").click();
  await expect(button(page, "حساب کاربری")).toBeVisible();
  for (const name of ["روش‌های پرداخت", "پیامک و اعتبار", "موجودی تولیدکننده"])
    await expect(button(page, name)).toBeHidden();
  await button(page, "خروج از حساب").last().click();
  await button(page, "خروج").click();
  await expect(page).toHaveURL(/\/onboarding/);
});
