import type { Page } from "@playwright/test";
import { MAIN_SHOP, SAMPLE_USERS } from "../local-service/sample/people";
import type { Service } from "../local-service/service";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

const card = (page: Page, name: string) => page.getByRole("button", { name });
const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).click();
const branchName = (page: Page) => page.getByRole("textbox", { name: "نام شعبه" });

async function openBranches(page: Page) {
  await page.goto("/manage");
  await press(page, "انتخاب بخش ویترین");
  // The list of options is outside the screen until it has been measured, and a click there would scroll the page.
  const branches = page.getByText("شعب", { exact: true });
  await expect(branches).toBeInViewport();
  await branches.click();
}

test("products are found by name, code and filters", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/manage");
  await expect(card(page, "قابلمه چدنی")).toBeVisible();

  await page.getByRole("button", { name: "جستجو در محصولات" }).click();
  const search = page.getByPlaceholder("جستجو در محصولات");
  const [tea, pot] = ["چای سرگل لاهیجان", "قابلمه چدنی"];
  for (const [words, found, other] of [
    ["لاهیجان چای", tea, pot],
    ["6264120000102", pot, tea],
  ]) {
    await search.fill(words);
    await expect(card(page, other)).toBeHidden();
    await expect(card(page, found)).toBeVisible();
  }
  await search.fill("کفش کوهنوردی");
  await expect(page.getByText("نتیجه‌ای برای “کفش کوهنوردی” یافت نشد")).toBeVisible();
  await page.getByRole("button", { name: "بستن جستجو" }).click();

  await page.getByRole("button", { name: "فیلترهای محصولات" }).click();
  await page.getByRole("button", { name: "دسته‌بندی:" }).click();
  await page.getByText("شوینده و نظافت").last().click();
  await expect(card(page, "قابلمه چدنی")).toBeHidden();
  await expect(card(page, "شوینده و نظافت").first()).toBeVisible();
  await page.getByRole("button", { name: "فیلترهای محصولات" }).click();
  await expect(page.getByRole("button", { name: "دسته‌بندی: شوینده و نظافت" })).toBeVisible();
});

test("a link from the home tab lists only the products without a price", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/manage?missing=price");
  await expect(card(page, "آجیل شب یلدا")).toBeVisible();
  await expect(card(page, "قابلمه چدنی")).toBeHidden();
  await page.getByRole("button", { name: "جستجو در محصولات" }).click();
  await page.getByPlaceholder("جستجو در محصولات").fill("قابلمه");
  await expect(page.getByText("نتیجه‌ای برای “قابلمه” یافت نشد")).toBeVisible();
  await page.getByRole("button", { name: "بستن جستجو" }).click();
  await press(page, "برداشتن فیلتر بدون قیمت فروش");
  await expect(card(page, "قابلمه چدنی")).toBeVisible();
});

test("the section that was asked for is remembered, as far as the user may see it", async ({
  page,
  signIn,
}) => {
  await signIn({ as: "cashier" });
  await page.goto("/manage?type=branches");
  await expect(card(page, "قابلمه چدنی")).toBeVisible();
  await page.goto("/manage?type=categories");
  await expect(card(page, "پخت‌وپز")).toBeVisible();
  await page.goto("/manage");
  await expect(card(page, "پخت‌وپز")).toBeVisible();
  await expect(page.getByRole("button", { name: "افزودن به دسته‌بندی‌ها" })).toBeHidden();
});

test("a branch is created and renamed", async ({ page, signIn }) => {
  await signIn();
  await openBranches(page);
  await press(page, "افزودن به شعب");
  await press(page, "ذخیره شعبه");
  await expect(page.getByText("لطفاً نام شعبه را وارد کنید").first()).toBeVisible();
  await branchName(page).fill(" شعبه تجریش ");
  await press(page, "شعبه والد (اختیاری)");
  await page.getByRole("radio", { name: "شعبه پیروزی" }).click();
  await press(page, "ذخیره شعبه");
  await expect(card(page, "شعبه تجریش زیرمجموعه شعبه پیروزی")).toBeVisible();

  await card(page, "شعبه تجریش").click();
  await expect(branchName(page)).toHaveValue("شعبه تجریش");
  await branchName(page).fill("شعبه قیطریه");
  await press(page, "شعبه والد (اختیاری)");
  await page.getByRole("radio", { name: "بدون شعبه والد" }).click();
  await press(page, "بستن فرم");
  await press(page, "خیر");
  await press(page, "ذخیره شعبه");
  await expect(card(page, "شعبه قیطریه")).toBeVisible();
  await expect(card(page, "زیرمجموعه شعبه پیروزی")).toHaveCount(1);
  await expect(card(page, "شعبه تجریش")).toBeHidden();
});

const refuse =
  (refusal: string | { status: number; message: string }) => async (_page: Page, shop: Service) =>
    shop.next("/v0/branches/2", { method: "PATCH", refuse: refusal });

for (const [name, spoil, message] of [
  ["refused", refuse("این نام تکراری است"), "این نام تکراری است"],
  ["refused under a success status", refuse({ status: 200, message: "نشد" }), "نشد"],
  ["lost", (page: Page) => loseReply(page, "**/v0/branches/2"), "اتصال به سرور برقرار نشد"],
] as const) {
  test(`a save that is ${name} keeps the form and what was typed`, async ({ page, shop, signIn }) => {
    await signIn();
    await openBranches(page);
    await card(page, "شعبه نارمک").click();
    await branchName(page).fill("شعبه هفت‌حوض");
    await spoil(page, shop);
    await press(page, "ذخیره شعبه");
    await expect(page.getByText(message).first()).toBeVisible();
    await expect(branchName(page)).toHaveValue("شعبه هفت‌حوض");
    await press(page, "ذخیره شعبه");
    await expect(card(page, "شعبه هفت‌حوض")).toBeVisible();
  });
}

test("a branch that does not load cannot be overwritten", async ({ page, shop, signIn }) => {
  await signIn();
  await openBranches(page);
  shop.next("/v0/branches/2", { refuse: "سرور در دسترس نیست" });
  await card(page, "شعبه نارمک").click();
  await expect(page.getByText("خطا در بارگذاری شعبه")).toBeVisible();
  await expect(page.getByRole("button", { name: "ذخیره شعبه" })).toBeHidden();
  await press(page, "تلاش مجدد");
  await expect(branchName(page)).toHaveValue("شعبه نارمک");
});

test("a cashier has no access to the branches", async ({ page, signIn }) => {
  await signIn({ as: "cashier" });
  await page.goto("/branch");
  await expect(page.getByText("شما به این بخش دسترسی ندارید")).toBeVisible();
  await expect(page.getByText("«مدیریت شعب")).toBeVisible();
});

test("a right that is taken away is gone without a new sign-in", async ({ page, shop, signIn }) => {
  await page.clock.install();
  await signIn({ as: "manager" });
  await openBranches(page);
  await expect(card(page, "شعبه نارمک")).toBeVisible();

  const membership = shop.shop.memberships.find(
    ({ personId, businessId }) => personId === SAMPLE_USERS.manager.id && businessId === MAIN_SHOP,
  );
  Object.assign(membership ?? {}, { revokedPermissions: ["settings.branches"] });
  await page.clock.fastForward("01:00");
  await page.evaluate(() => document.dispatchEvent(new Event("visibilitychange")));
  await expect(card(page, "شعبه نارمک")).toBeHidden();
  await expect(card(page, "قابلمه چدنی")).toBeVisible();
});
