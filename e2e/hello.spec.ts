/*
 * Expects the greeting on the start page after the default sign-in.
 */
import { expect, test } from "./fixtures";

test("the app greets a signed-in owner", async ({ page, signIn }) => {
  await signIn();
  await page.goto("/");
  await expect(page.getByText("سلام")).toBeVisible();
});
