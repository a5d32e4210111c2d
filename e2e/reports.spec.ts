import type { Page } from "@playwright/test";
import { expect, test } from "./fixtures";

const inFront = { visible: true };
const press = (page: Page, name: string | RegExp, role: "button" | "link" | "radio" | "tab" = "button") =>
  page.getByRole(role, { name }).filter(inFront).first().click();
const shown = (page: Page, text: string | RegExp) => page.getByText(text).filter(inFront).first();
const PROFIT_LOSS = "/v0/accounting/reports/profit-loss";

test("from the reports to the profit of a quarter, an account behind it and one of its entries", async ({
  page,
  signIn,
}) => {
  await signIn();
  await page.goto("/finance/reports");
  await press(page, "سود و زیان");
  await expect(shown(page, "سود خالص")).toBeVisible();

  await press(page, "فیلتر");
  await press(page, "سه ماه اخیر", "radio");
  await press(page, "اعمال");
  await expect(page).toHaveURL(/profit-loss\?period=last3Months$/);

  await press(page, "فروش کالا، گردش حساب");
  await expect(page).toHaveURL(/\/finance\/gl\/.*period=last3Months/);
  await expect(shown(page, "مانده پایان دوره")).toBeVisible();
  await press(page, /^سند .*فروش/, "link");
  await expect(shown(page, "این سند یعنی…")).toBeVisible();
  await expect(shown(page, /^سند تراز است/)).toBeVisible();

  await press(page, "بازگشت");
  await press(page, "بازگشت");
  await expect(shown(page, "سه ماه اخیر")).toBeVisible();
});

test("a profit is compared with the period before it and with no other", async ({ page, signIn, shop }) => {
  await signIn();
  await page.goto("/finance/reports/profit-loss");
  await page.getByRole("switch", { name: "مقایسه با دوره قبل" }).click();
  const change = page.getByText(/^[▲▼=] /);
  await expect(change.first()).toBeVisible();

  // Last month's profit is already cached. For the comparison, the app requests the month before, which is rejected.
  const refusal = { refuse: { status: 400, message: "دفتر این ماه بسته است" }, slow: 1000 };
  for (const fault of [refusal, refusal, refusal]) shop.next(PROFIT_LOSS, fault);
  await press(page, "فیلتر");
  await press(page, "ماه قبل", "radio");
  await press(page, "اعمال");
  await expect(page.getByRole("button", { name: "حذف فیلتر ماه قبل" })).toBeVisible();
  expect(await change.count()).toBe(0);
  await expect(shown(page, "مقایسه انجام نشد: دفتر این ماه بسته است")).toBeVisible();
  await expect(shown(page, "خلاصه")).toBeVisible();
});

test("claims by age, and the trial balance without the accounts at zero", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/finance/reports/aging");
  await expect(shown(page, "۷ شخص")).toBeVisible();
  await press(page, /^۱ تا ۳۰ روز/);
  await expect(shown(page, "اشخاص · ۱ تا ۳۰ روز")).toBeVisible();
  await press(page, "بدهی", "tab");
  await expect(page).toHaveURL(/aging\?side=PAYABLE$/);

  await page.goto("/finance/trial-balance");
  await expect(shown(page, "مانده ۲۹")).toBeVisible();
  await press(page, "کل", "tab");
  await page.getByRole("checkbox", { name: "فقط حساب‌های دارای مانده" }).click();
  await expect(page).toHaveURL(/level=GENERAL&only=balance$/);
});

test("who may not see amounts compares the sales by quantity", async ({ page, signIn, shop }) => {
  await signIn({ as: "manager" });
  for (const membership of shop.shop.memberships) membership.revokedPermissions = ["sales.view_amounts"];
  await page.goto("/finance/reports/sales");
  await expect(shown(page, /^[۰-۹]+ عدد$/)).toBeVisible();
  await expect(page.getByText("فروش خالص", { exact: true })).toHaveCount(0);
  await expect(page.getByText("برگشت و تخفیف")).toHaveCount(0);
});
