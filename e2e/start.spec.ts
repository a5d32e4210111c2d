import { expect, test } from "./fixtures";
import { writeSession } from "./session";

test("the app opens on the home of the owner's shop, one press away from the orders", async ({
  page,
  signIn,
}) => {
  await signIn();
  await page.goto("/");
  await expect(page.getByText("خانه و خوراک نارون")).toBeVisible();
  await page.getByRole("tab", { name: "سفارشات" }).click();
  await expect(page).toHaveURL(/\/orders$/);
});

for (const [path, text] of [
  ["/branch/2", "ویرایش شعبه"],
  ["/category/3", "ویرایش دسته‌بندی"],
]) {
  test(`a reload of ${path} leads to the same screen`, async ({ page, signIn }) => {
    await signIn();
    await page.goto(path);
    await expect(page.getByText(text)).toBeVisible();
    await expect(page).toHaveURL(path);
    await page.reload();
    await expect(page.getByText(text)).toBeVisible();
  });
}

test("a shop that is still being set up goes on in its practice copy", async ({ page, shop }) => {
  shop.at("yas").business.access = "setup";
  await writeSession(page, shop.session("owner", "yas"));
  await page.goto("/branch/2");
  await expect(page.getByRole("tab", { name: "خانه" })).toBeVisible();
  expect([...shop.shop.sessions.values()].at(-1)?.businessId).toBe("yas-practice");
});
