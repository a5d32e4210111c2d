import { chromium } from "@playwright/test";
import { findChromium } from "../e2e/chromium";
import { writeSession } from "../e2e/session";
import { listen } from "../local-service/listen";
import { createService } from "../local-service/service";
import { openFrontDoor } from "./front-door";

(async () => {
  const service = createService();
  const { port, close } = await listen(service, 0);
  const door = await openFrontDoor({ appPort: 8090, servicePort: port });
  const browser = await chromium.launch({ executablePath: findChromium() });
  const page = await browser.newPage({
    baseURL: door.address,
    viewport: { width: 390, height: 844 },
    locale: "fa-IR",
    reducedMotion: "reduce",
  });
  page.setDefaultTimeout(8000);
  await page.routeWebSocket(/\/(hot|message)\b/, () => {});
  page.on("console", (l) => l.type() === "error" && console.log("console:", l.text().slice(0, 300)));
  await writeSession(page, service.enter("sample shop"));
  await page.goto("/scratch-money");
  const see = async (label: string, note: string) => {
    const input = page.getByLabel(label);
    const shown = await input.evaluate((el) => el.parentElement?.firstElementChild?.textContent);
    const alerts = await page.getByRole("alert").allTextContents();
    console.log(
      note,
      "| input",
      JSON.stringify(await input.inputValue()),
      "| shown",
      shown,
      "| alerts",
      alerts,
      "|",
      (await page.getByText(/^value/).allTextContents()).join(" ; "),
    );
  };
  const a = page.getByLabel("مبلغ", { exact: true });
  await a.focus();
  await page.waitForTimeout(100);
  await page.keyboard.type("12500");
  await see("مبلغ", "typed 12500 over all");
  await page.keyboard.type(".");
  await see("مبلغ", "point");
  await page.keyboard.press("Tab");
  await see("مبلغ", "blur while invalid");
  await a.focus();
  await page.waitForTimeout(100);
  await page.keyboard.press("End");
  await page.keyboard.press("Backspace");
  await see("مبلغ", "point deleted");
  await page.keyboard.insertText("۳");
  await see("مبلغ", "persian 3");
  await page.keyboard.type("a");
  await see("مبلغ", "letter");
  await page.keyboard.press("Backspace");
  const q = page.getByLabel("ساکت");
  await q.focus();
  await page.waitForTimeout(100);
  await page.keyboard.type("70.");
  await see("ساکت", "silent point");
  await page.keyboard.type("5");
  await see("ساکت", "next digit");
  await page.keyboard.type(".");
  await page.keyboard.press("Tab");
  await see("ساکت", "silent point + blur");
  const f = page.getByLabel("ارزی");
  await f.focus();
  await page.waitForTimeout(100);
  await page.keyboard.type("12.");
  await see("ارزی", "12. in USD");
  await page.keyboard.type("340");
  await see("ارزی", "12.340");
  await page.keyboard.press("Tab");
  await see("ارزی", "blur");
  console.log(
    await page
      .locator("text=$")
      .first()
      .evaluate((el) => el.parentElement?.outerHTML.slice(0, 600)),
  );
  await page.getByLabel("واحد پول").first().click();
  await page.waitForTimeout(400);
  await page.screenshot({ path: "/tmp/money/picker.png" });
  await page.getByText("تومان - تومان ایران").click();
  await see("ارزی", "toman chosen");
  await page.screenshot({ path: "/tmp/money/after.png" });
  await browser.close();
  door.close();
  await close();
})().catch((e) => {
  console.error(e);
  process.exit(1);
});
