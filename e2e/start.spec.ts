import { expect, test } from "./fixtures";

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
