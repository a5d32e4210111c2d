import type { Page } from "@playwright/test";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).click();

async function askForCode(page: Page, mobile: string) {
  await page.goto("/");
  await field(page, "شماره موبایل").fill(mobile);
  await press(page, "دریافت کد");
}

async function enterPassword(page: Page, username: string, password: string) {
  await page.getByRole("tab", { name: "رمز عبور" }).click();
  await field(page, "نام کاربری").fill(username);
  await field(page, "رمز عبور").fill(password);
  await press(page, "ورود");
}

const typeCode = (page: Page, code: string) => field(page, "کد تایید").fill(code);

/** Ignores hidden texts: an older toast with the same text may still be in the page, behind the new one. */
const notice = (page: Page, text: string) =>
  expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible();

const isInShop = (page: Page) => expect(page.getByRole("tab", { name: "خانه" })).toBeVisible();

/** Returns a list with one entry for each time that the app opens this path from now on. */
function countVisits(page: Page, path: string) {
  const visits: string[] = [];
  page.on("framenavigated", (frame) => {
    if (new URL(frame.url()).pathname === path) visits.push(path);
  });
  return visits;
}

test("a member of one shop signs in with the code from the SMS and stays signed in", async ({ page }) => {
  await askForCode(page, "۰۹۱۲۱۱۱۰۰۰۲");
  await typeCode(page, "۱۲۳-۴۵۶");
  await isInShop(page);
  await page.reload();
  await isInShop(page);
});

test("an owner of two shops signs in with a password and chooses one", async ({ page, shop }) => {
  await page.goto("/");
  await enterPassword(page, "owner", "wrong");
  await notice(page, "نام کاربری یا رمز عبور اشتباه است");
  await enterPassword(page, " owner ", "parmel1404");
  await page.getByRole("radio", { name: "گل‌فروشی یاس" }).click();
  await press(page, "ورود به کسب‌وکار");
  await isInShop(page);
  expect([...shop.shop.sessions.values()].at(-1)?.businessId).toBe("yas");
});

test("a wrong code and an expired one can be followed by the right one", async ({ page, shop }) => {
  await askForCode(page, "09121110002");
  await typeCode(page, "111111");
  await notice(page, "کد تایید اشتباه است");
  for (const challenge of shop.shop.challenges.values()) challenge.expiresAt = 0;
  await typeCode(page, "123456");
  await notice(page, "کد منقضی شده بود. کد جدید ارسال شد");
  await typeCode(page, "123456");
  await isInShop(page);
});

test("without a connection the user reads why, and tries again", async ({ page, context }) => {
  await page.goto("/");
  await field(page, "شماره موبایل").fill("09121110002");
  await context.setOffline(true);
  await press(page, "دریافت کد");
  await notice(page, "اینترنت");
  await context.setOffline(false);
  await press(page, "دریافت کد");
  await expect(field(page, "کد تایید")).toBeVisible();
});

test("a member without the mobile app signs out, and the session is gone", async ({ page, signIn }) => {
  await signIn({ state: "no mobile access" });
  await page.goto("/");
  await press(page, "خروج از حساب");
  await expect(field(page, "شماره موبایل")).toBeVisible();
  await page.reload();
  await expect(field(page, "شماره موبایل")).toBeVisible();
});

test("an owner switches to another business; the practice copy is not offered", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/");
  await press(page, "تغییر کسب‌وکار");
  await expect(page.getByRole("radio")).toHaveCount(2);
  await expect(page.getByRole("radio", { name: "خانه و خوراک نارون" })).toBeChecked();
  await page.getByRole("radio", { name: "گل‌فروشی یاس" }).click();
  await press(page, "ورود به کسب‌وکار");
  await isInShop(page);
  await expect(page.getByText("گل‌فروشی یاس")).toBeVisible();
});

test("a change of business without any answer leaves the choice in front", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/");
  await press(page, "تغییر کسب‌وکار");
  await page.getByRole("radio", { name: "گل‌فروشی یاس" }).click();
  await loseReply(page, "**/v0/auth/select-business");
  await page.route("**/v0/auth/profile", (route) => route.abort(), { times: 1 });
  await press(page, "ورود به کسب‌وکار");
  await notice(page, "خطا در انتخاب کسب‌وکار");
  await expect(page.getByRole("button", { name: "انصراف" })).toBeHidden();
  await page.getByRole("radio", { name: "گل‌فروشی یاس" }).click();
  await press(page, "ورود به کسب‌وکار");
  await isInShop(page);
  await expect(page.getByText("گل‌فروشی یاس")).toBeVisible();
});

test("an invited cashier completes the account and is not sent to build a shop", async ({ page, shop }) => {
  await askForCode(page, "09121110006");
  await typeCode(page, "123456");
  await expect(page.getByText("به «خانه و خوراک نارون» خوش آمدید")).toBeVisible();
  await field(page, "نام").fill("مهسا");
  await field(page, "نام خانوادگی").fill("رحیمی");
  await field(page, "نام کاربری").fill("owner");
  await field(page, "رمز عبور").fill("mahsa-1404");
  await press(page, "ثبت و ادامه");
  await expect(page.getByText("این نام کاربری قبلاً ثبت شده است")).toBeVisible();
  await field(page, "نام کاربری").fill("mahsa");
  shop.next("/v0/auth/businesses", { refuse: { status: 500 } });
  await press(page, "ثبت و ادامه");
  await press(page, "ورود به کسب‌وکار");
  await isInShop(page);
});

test("every address leads whoever has not signed in to the sign-in", async ({ page }) => {
  for (const path of ["/", "/dashboard", "/finance", "/product/5"]) {
    await page.goto(path);
    await expect(page).toHaveURL(/\/onboarding$/);
    await expect(field(page, "شماره موبایل")).toBeVisible();
  }
});

test("an ended session leads to the sign-in once, however many requests it fails", async ({
  page,
  signIn,
}) => {
  await signIn({ state: "signed-out session" });
  const visits = countVisits(page, "/onboarding");
  const refused: string[] = [];
  page.on("response", (response) => response.status() === 401 && refused.push(response.url()));
  // On this screen, the app starts with several requests, which are all rejected. The home tab would send only one.
  await page.goto("/orders/1001");
  await expect(field(page, "شماره موبایل")).toBeVisible();
  await page.waitForLoadState("networkidle");
  expect(refused.length).toBeGreaterThan(1);
  expect(visits).toHaveLength(1);
});

test("a session that loses its business in the middle of the work gets it back", async ({
  page,
  signIn,
  shop,
}) => {
  await signIn();
  // Unlike the home tab, this screen sends no requests by itself once it has loaded.
  await page.goto("/notifications");
  const readAll = page.getByRole("button", { name: "خواندن همه" });
  await expect(readAll).toBeVisible();
  await page.waitForLoadState("networkidle");
  for (const session of shop.shop.sessions.values()) session.businessId = null;
  await readAll.click();
  await press(page, "ورود به کسب‌وکار");
  await isInShop(page);
});

test("a session without a business leads to the choice once", async ({ page, signIn, shop }) => {
  await signIn();
  for (const session of shop.shop.sessions.values()) session.businessId = null;
  const visits = countVisits(page, "/onboarding/select-business");
  await page.goto("/dashboard");
  await press(page, "ورود به کسب‌وکار");
  expect(visits).toHaveLength(1);
  await isInShop(page);
});

test("a new owner registers, builds a shop with its address and lands in it", async ({ page, shop }) => {
  await page.goto("/");
  await press(page, "ثبت نام");
  await field(page, "نام کاربری").fill("sara");
  await field(page, "رمز عبور").fill("sara-1404");
  await field(page, "شماره موبایل").fill("09121119999");
  await press(page, "ایجاد حساب");
  await typeCode(page, "123456");

  await field(page, "نام").fill("سارا");
  await field(page, "نام خانوادگی").fill("احمدی");
  await press(page, "ثبت و ادامه");

  shop.shop.businesses[0].slug = "narvn";
  await press(page, "تنظیمات بیشتر");
  await field(page, "اسم فروشگاه").fill("نارون");
  await expect(field(page, "آدرس سایت")).toHaveValue("narvn-2");
  await field(page, "چی می‌فروشی؟").fill("لباس و شال دست‌دوز");
  await expect(page.getByRole("radio", { name: "پوشاک و مد" })).toBeChecked();
  await field(page, "آدرس سایت").fill("narvn");
  await notice(page, "این آدرس را قبلاً کسی گرفته");
  await field(page, "آدرس سایت").fill("Naroon Sara");
  await notice(page, "naroon-sara.parmel.shop آزاد است.");
  await press(page, "سایتم را بساز");
  await isInShop(page);
  expect(shop.shop.businesses.at(-1)).toMatchObject({ name: "نارون", slug: "naroon-sara" });
});
