/*
 * Plays three flows of the assistant in a browser: setting up a new shop in its chat, typing a
 * card number into a sheet, and following a handoff link to another account. `signIn` comes before
 * the first `goto` because it also puts the service into the state that the test starts from. The
 * steps of the setup build on one another, so one that fails stops the rest.
 */
import type { Page } from "@playwright/test";
import { drawPhoto } from "./draw-photo";
import { expect, test } from "./fixtures";

/**
 * Takes the last match, because the chat can still hold an earlier button of the same name.
 */
const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).last().click();

test("a new shop is set up in its chat, step by step, until it is open", async ({ page, signIn }) => {
  await signIn({ state: "shop in setup" });
  await page.goto("/");

  await press(page, "باز کردن فرم");
  // Sent while still empty, to see that the missing name is reported and the form can still be
  // filled in.
  await press(page, "ثبت مشخصات");
  await expect(page.getByText("نام فروشگاه را وارد کن")).toBeVisible();
  await page.getByLabel("نام فروشگاه", { exact: true }).fill("عطاری نارون");
  await press(page, "استان");
  await page.getByRole("checkbox", { name: "گیلان", exact: true }).click();
  await press(page, "شهر");
  await page.getByLabel("جست‌وجو در شهر").fill("شهرک نو");
  // The search offers to add the typed name itself as a city.
  await page.getByRole("checkbox", { name: "افزودن «شهرک نو»" }).click();
  await press(page, "ثبت مشخصات");

  await page.getByRole("radio", { name: "خوراکی" }).click();
  await press(page, "ادامه");

  await press(page, "انتخاب عکس");
  // The wait starts before the press that opens the chooser; started afterwards, it could miss the
  // event.
  const chooser = page.waitForEvent("filechooser");
  await press(page, "گالری");
  await (await chooser).setFiles(await drawPhoto(page, 600, 600));
  await press(page, "فرستادن عکس‌ها");

  await press(page, "تکمیل محصول‌ها");
  await press(page, "ثبت محصولات");
  await expect(page.getByText("نام و قیمت همهٔ محصول‌ها را وارد کن")).toHaveCount(1);
  await page.getByLabel("قیمت", { exact: true }).last().fill("450000");
  await press(page, "ثبت محصولات");

  await press(page, "همین رنگ");
  await page.getByRole("tab", { name: "بازارچه" }).click();
  await press(page, "این طرح را می‌خواهم");
  await press(page, "خوب است، منتشر شود");

  await expect(page.getByText("naroon.parmel.shop")).toBeVisible();
  await press(page, "ورود به پارمل");
  await expect(page).toHaveURL(/dashboard/);
});

test("a typed card number is forgotten when its sheet is closed", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/assistant");
  await press(page, "تنظیم دریافت پول");
  await page.getByRole("radio", { name: "کارت‌به‌کارت" }).click();
  // A locator is looked up again at each use, so this one serves both openings of the sheet.
  const card = page.getByLabel("شمارهٔ کارت", { exact: true });

  await press(page, "باز کردن فرم");
  await card.fill("۶۰۳۷۹۹۱۱۲۲۳۳۴۴۵۵");
  // Persian digits come back as Latin ones in groups of four.
  await expect(card).toHaveValue("6037 9911 2233 4455");
  await press(page, "بستن شیت");
  await expect(card).toBeHidden();
  await press(page, "باز کردن فرم");
  await expect(card).toHaveValue("");
});

test("a link of the web panel asks before it changes the account", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/onboarding/handoff?code=cashier@naroon&then=home");
  // The link alone only names the shop it leads to; the account changes after the next press.
  await expect(page.getByText(/وارد فروشگاه «خانه و خوراک نارون»/)).toBeVisible();
  await press(page, "ادامه");
  await expect(page).toHaveURL(/dashboard/);
  await page.goto("/onboarding/handoff?code=nobody@naroon");
  await expect(page.getByText("این کد دیگر کار نمی‌کند. از پنل یک کد تازه بگیر.")).toBeVisible();
});
