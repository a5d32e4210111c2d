/*
 * Checks the home tab: its figures, its tasks, its suggested improvements and the notifications.
 * Besides pressing what a user would press, the tests reach into the service: they add an order to
 * its records, read its notifications and make it refuse chosen paths. Refusals are set up before
 * `goto`, so that they meet the first requests of the page.
 */
import type { Page } from "@playwright/test";
import { notificationsOf } from "../local-service/notifications";
import { ordersOf } from "../local-service/orders/records";
import { expect, test } from "./fixtures";

/**
 * `exact` applies to string names only; a regular expression may match any part of a name, so the
 * counts in front of a text can be left out.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name, exact: true });
/** Ignores hidden texts: an older toast with the same text may still be in the page, behind the new one. */
const notice = (page: Page, text: string) =>
  expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible();

test("the home tab shows what waits, and leads to it", async ({ page, signIn, shop }) => {
  await signIn();
  await page.goto("/");
  await expect(page.getByText("فروش امروز")).toBeVisible();
  await button(page, /رسید پرداخت منتظر بررسی است/).click();
  await expect(page.getByText("صف: رسیدهای کارت‌به‌کارت منتظر بررسی")).toBeVisible();

  // When the user returns to the tab, an order that was placed meanwhile is at the top.
  const orders = ordersOf(shop.at("naroon"));
  // A copy of the first order, changed where it matters: without a user it is listed as a guest's,
  // the present time makes it "just now", and the id returns in the address checked below.
  orders.push({ ...orders[0], id: 99_999, userId: null, createdAt: new Date().toISOString() });
  await page.getByRole("tab", { name: "خانه" }).click();
  await expect(page.getByText("همین حالا")).toBeVisible();
  await button(page, "مشتری مهمان").first().click();
  await expect(page).toHaveURL(/\/orders\/99999$/);
});

test("an improvement is hidden, brought back by the notice, hidden again and found among the hidden", async ({
  page,
  signIn,
}) => {
  await signIn();
  await page.goto("/dashboard");
  const item = button(page, /محصول عکس ندارد/);
  const hide = async () => {
    // Holds the mouse button down for 700 ms, a long press, which brings up the choice to hide the
    // item.
    await item.click({ delay: 700 });
    await button(page, "مخفی کن").click();
    await notice(page, "به مخفی‌ها منتقل شد");
    await expect(item).toBeHidden();
  };
  await hide();
  await button(page, "برگردان").first().click();
  await expect(item).toBeVisible();

  await hide();
  await button(page, "مخفی‌ها").click();
  // Pressing an item among the hidden ones brings it back, which leaves that list empty.
  await item.click();
  await expect(page.getByText("موردی مخفی نیست")).toBeVisible();
  await button(page, "بستن شیت").click();
  await expect(item).toBeVisible();
});

test("when figures or tasks fail to load, the home tab says so and offers another try", async ({
  page,
  signIn,
  shop,
}) => {
  await signIn({ as: "manager" });
  // Each refusal is used up by one request. The counts must fit the number of requests that the
  // app makes before each message: with too few, a repeated request succeeds and the message never
  // shows; with too many, the last retry still fails.
  const fail = (path: string, times: number) => {
    for (let time = 0; time < times; time += 1) shop.next(path, { refuse: { status: 500 } });
  };
  fail("/v0/dashboard", 3);
  fail("/v0/dashboard/attention", 4);
  await page.goto("/dashboard");
  await expect(page.getByText("خطا در دریافت اطلاعات خانه")).toBeVisible();
  await button(page, "تلاش دوباره").click();
  await expect(page.getByText("بخشی از کارها دریافت نشد")).toBeVisible();
  await button(page, "تلاش مجدد").click();
  await expect(page.getByText("نیازمند رسیدگی")).toBeVisible();
  await expect(page.getByText("بخشی از کارها دریافت نشد")).toBeHidden();
});

test("whoever is refused the figures finds work and sale all the same", async ({ page, signIn, shop }) => {
  await signIn();
  for (let time = 0; time < 3; time += 1) shop.next("/v0/dashboard", { refuse: { status: 403 } });
  await page.goto("/dashboard");
  // The visible parts are awaited first, because `toBeHidden` would pass at once on a page that
  // has not drawn anything yet.
  await expect(button(page, "سفارش جدید")).toBeVisible();
  await expect(page.getByText("نیازمند رسیدگی")).toBeVisible();
  await expect(page.getByText("فروش امروز")).toBeHidden();
});

test("notifications lead to what they are about and are read", async ({ page, signIn, shop }) => {
  await signIn();
  await page.goto("/dashboard");
  await button(page, "اعلان‌ها").click();
  await expect(page.getByText("۳ خوانده‌نشده")).toBeVisible();
  await button(page, "سفارش آنلاین جدید").click();
  await expect(page).toHaveURL(/\/orders\/online\//);
  await page.goBack();
  // Three were unread and one was opened, so two remain.
  await expect(page.getByText("۲ خوانده‌نشده")).toBeVisible();
  await button(page, "خواندن همه").click();
  await expect(page.getByText("۲ خوانده‌نشده")).toBeHidden();
  // Looks into the service's records, because the screen alone would not show that the reading was
  // stored.
  expect(notificationsOf(shop.at("naroon")).every((one) => one.readAt)).toBe(true);
  // Pressed with a key, because the button moves as long as the list renders the rows above it.
  await button(page, "بارگذاری بیشتر").press("Enter");
  await expect(button(page, "بارگذاری بیشتر")).toBeHidden();
});
