import { test } from "./fixtures";
for (const width of [320, 360]) test(`walk ${width}`, async ({ page, signIn }) => {
  await signIn({ state: "long names" });
  await page.setViewportSize({ width, height: 640 });
  const shot = (n: string) => page.screenshot({ path: `/tmp/shots/w${width}-${n}.png` });
  const open = async (list: string, n: string, row: RegExp) => {
    await page.goto(list); await page.waitForTimeout(1200);
    await page.getByRole("button", { name: row }).filter({ visible: true }).first().click();
    await page.waitForTimeout(1200); await shot(n);
  };
  await open("/finance/parties", "party", /سیدمحمد/);
  await page.mouse.wheel(0, 500); await page.waitForTimeout(400); await shot("party2");
  await open("/finance/documents", "doc", /سیدمحمد/);
  await open("/finance/accounts", "account", /گردش حساب/);
  await open("/finance/cheques", "cheque", /سیدمحمد/);
  await open("/finance/accounting/trial-balance", "ledger", /کد/);
});
