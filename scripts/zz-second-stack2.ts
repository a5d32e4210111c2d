// experiment: session without a business / ended, while a pushed screen lies over the tabs
import { chromium } from "@playwright/test";
import { findChromium } from "../e2e/chromium";
import { writeSession } from "../e2e/session";
import { listen } from "../local-service/listen";
import { createService } from "../local-service/service";
import { openFrontDoor } from "./front-door";
import { sharedPort } from "./dev-server";
/**
 * Opens the app with a session, ends that session on the service while the page is still open,
 * taps a button, and prints where the navigation ended.
 */
async function main() {
  const service = createService();
  const { port, close } = await listen(service, 0, undefined);
  const door = await openFrontDoor({ appPort: sharedPort, servicePort: port });
  const browser = await chromium.launch({ executablePath: findChromium() });
  // Stays a string because it is evaluated inside the page. A route "x" holding nested routes "p"
  // and "q" gives "x/p+q", and one without nested state gives "x/".
  const names = "JSON.stringify(JSON.parse(window.__dump()).routes[0].state.routes.map(r => r.name + '/' + ((r.state && r.state.routes.map(x=>x.name).join('+')) || '')))";
  for (const kind of ["signout"]) {
    const page = await (await browser.newContext({ baseURL: door.address, viewport: { width: 390, height: 844 }, reducedMotion: "reduce" })).newPage();
    // A handler that does nothing leaves these sockets unconnected to the server, so no reload
    // message can disturb the run.
    await page.routeWebSocket(/\/(hot|message)\b/, () => {});
    page.on("console", (l) => l.text().startsWith("ZZ") && console.log(l.text()));
    // Patches the bundle on its way to the page. split and join replace each occurrence literally,
    // and "MISSING" means that the bundle no longer contains the searched text, so that edit has
    // no effect.
    await page.route(/\.bundle\?/, async (route) => { const r = await route.fetch(); let t = await r.text(); for (const [a, b] of EDITS) { if (!t.includes(a)) console.log("MISSING", a); t = t.split(a).join(b); } await route.fulfill({ response: r, body: t }); });
    await page.addInitScript({ path: "/tmp/second/w/init.js" });
    await writeSession(page, service.enter("sample shop"));
    const urls: string[] = [];
    // Registered before goto, so that the first navigation is in the list too.
    page.on("framenavigated", (f) => urls.push(new URL(f.url()).pathname));
    await page.goto("/");
    await page.getByText("سفارش جدید").waitFor();
    await page.waitForLoadState("networkidle");
    if (kind === "signout") service.shop.sessions.clear();
    else for (const s of service.shop.sessions.values()) s.businessId = null;
    await page.getByText("سفارش جدید").click();
    await page.waitForTimeout(3000);
    console.log("after", await page.evaluate(names), urls.join(" "));
    await page.screenshot({ path: `/tmp/second/w/${kind}.png` });
    if (kind === "business") {
      await page.getByRole("button", { name: "ورود به کسب‌وکار" }).click().catch((e) => console.log(e.message.slice(0, 100)));
      await page.waitForTimeout(2500);
      console.log("chosen", await page.evaluate(names), urls.join(" "));
    }
  }
  await browser.close(); door.close(); await close();
}
main().catch((e) => { console.error(e); process.exitCode = 1; });

/**
 * Assigned after main() has started, but main gives way at its first await, long before a bundle
 * request reads it. The added console.log returns undefined, so || goes on to the function's
 * former body.
 */
var EDITS: [string, string][] = [
  ["const leaveFor = screen =>", "console.log('ZZ guard effect', isAuthenticated, currentBusinessId, isLoaded, isLoading, loading, restored); const leaveFor = screen => console.log('ZZ leave', screen, JSON.stringify(navigation.getState().routes.map(r => r.name))) ||"],
];
