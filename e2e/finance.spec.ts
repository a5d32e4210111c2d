import type { Page } from "@playwright/test";
import { permissionsOf } from "../local-service/context";
import { expect, test } from "./fixtures";

const inFront = { visible: true };
const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).filter(inFront).first().click();
const shows = (page: Page, text: string | RegExp) =>
  expect(page.getByText(text).filter(inFront).first()).toBeVisible();

test("from the home tab to the shop's money, its periods and a receipt", async ({ page, signIn, shop }) => {
  await signIn();
  await page.goto("/dashboard");
  await press(page, "همهٔ بخش مالی");
  await expect(page).toHaveURL(/\/finance$/);
  await shows(page, "خلاصهٔ این ماه");
  await shows(page, /۴ حساب · موجودی و گردش هر حساب/);
  await shows(page, "رستوران ایوان");

  // This month's figures stay on the screen while today's are loading, but must disappear if the service denies
  // access to today's.
  shop.next("/v0/reports/finance/dashboard", { refuse: { status: 403, message: "گزارش روز بسته است" } });
  await page.getByRole("tab", { name: "امروز" }).click();
  await expect(page.getByText(/^خلاصهٔ/)).toHaveCount(0);
  await shows(page, "موجودی نقد و بانک");

  await press(page, "ثبت سریع");
  await press(page, "چک دریافتی");
  await expect(page).toHaveURL(/record-voucher\?direction=RECEIPT&method=CHEQUE$/);
});

test("a shop without accounts is told where to begin", async ({ page, signIn }) => {
  await signIn({ state: "empty shop" });
  await page.goto("/finance");
  await shows(page, "هنوز صندوق یا حساب بانکی ندارید");
  await shows(page, "این هفته چکی سررسید نمی‌شود.");
});

test("a cashier sees nothing of the money", async ({ page, signIn }) => {
  await signIn({ as: "cashier" });
  await page.goto("/finance");
  await shows(page, "شما به این بخش دسترسی ندارید");
  await expect(page.getByText("موجودی نقد و بانک")).toBeHidden();
});

test("whose rights were cut down to one report is still led there", async ({ page, signIn, shop }) => {
  await signIn({ as: "manager" });
  await page.goto("/finance");
  await shows(page, /۴ حساب · موجودی و گردش هر حساب/);
  const kept = ["mobile.access", "reports.sales.performance"];
  for (const one of shop.shop.memberships.filter(({ roleKey }) => roleKey === "manager")) {
    // Keeps the bundles that contain a kept permission, because revoking a bundle also revokes its parts.
    const isKept = (key: string) => kept.some((right) => right === key || right.startsWith(`${key}.`));
    one.revokedPermissions = [...permissionsOf(one)].filter((key) => !isKept(key));
  }
  // Until the app has loaded the new permissions, it uses the old ones. The new ones are held back here until the
  // service has rejected a request.
  const refused = page.waitForResponse((reply) => reply.url().includes("/v0/treasury/accounts"));
  await page.route("**/v0/admin/me", async (route) => {
    await refused;
    await route.continue();
  });
  await page.reload();
  expect((await refused).status()).toBe(403);
  await press(page, "همه گزارش‌ها گزارش‌ها");
  await expect(page).toHaveURL(/\/finance\/reports$/);
});
