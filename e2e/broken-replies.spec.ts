import { readdirSync } from "node:fs";
import { asRecord } from "@/core/errors";
import type { Service } from "../local-service/service";
import { expect, test } from "./fixtures";
import { prepareWalk } from "./walk";

/** The paths of all screens in the route tree, such as "finance/account/[accountId]". */
const SCREENS = readdirSync("src/app", { recursive: true, encoding: "utf8" })
  .filter((file) => file.endsWith(".tsx") && !/_layout|\+/.test(file))
  .map((file) => file.replaceAll("\\", "/").replace(/\.tsx$|\/?index\.tsx$|\(\w+\)\//g, ""))
  .sort();

/** For each parameter in these paths, the id of a record, or the URL path of a list whose first record is opened. */
const RECORDS: Record<string, string> = {
  "gl/[accountId]": "gl-1",
  "online/[orderId]": "/v0/online-orders",
  "purchase/[invoiceId]": "purchase-3",
  "[accountId]": "cashbox",
  "[approvalId]": "approval-4",
  "[batchId]": "1",
  "[branchId]": "2",
  "[categoryId]": "3",
  "[chatId]": "5001",
  "[chequeId]": "cheque-2",
  "[conversationId]": "300",
  "[currencyId]": "2",
  "[customerId]": "2",
  "[documentId]": "60",
  "[enrichmentId]": "1",
  "[entryId]": "entry-53",
  "[expenseId]": "expense-5",
  "[invoiceId]": "7",
  "[orderId]": "60",
  "[partyId]": "party-1",
  "[planId]": "1",
  "[productId]": "4",
  "[runId]": "407",
  "[stockDocumentId]": "/v0/stock/documents",
  "[supplierId]": "1",
  "[transferId]": "transfer-1",
  "[unitId]": "2",
  "[voucherId]": "voucher-8",
};

/** Returns a fault that replaces every value in a reply with what `to` returns. */
const members = (to: (name: string, value: unknown) => unknown) => ({
  change: (reply: unknown): unknown => JSON.parse(JSON.stringify(reply), to),
});

/** Matches the names of some properties that may be null in replies. Every screen must work without them. */
const SPARE =
  /^(beyond|checkoutLinks|columns|firstName|openCarts|parents|recentOrders|roles|sources|tags|warnings)$/;
const WITHOUT_SPARE = "what it may leave out null";

const FAULTS: Record<string, Parameters<Service["always"]>[0]> = {
  "its lists null": members((_, value) => (Array.isArray(value) ? null : value)),
  [WITHOUT_SPARE]: members((name, value) =>
    // The `meta` of finance reports, which has a `fiscalYearName`, may be null. Other replies need `meta` for paging.
    SPARE.test(name) || asRecord(value)?.fiscalYearName ? null : value,
  ),
  "its records missing": { change: (reply) => ({ ...asRecord(reply), payload: null }) },
  "its replies unreadable": { malformed: true },
};

for (const [name, fault] of Object.entries(FAULTS)) {
  test(`no screen is empty, loads for ever or has no way out with ${name}`, async ({
    page,
    signIn,
    shop,
  }) => {
    await signIn();
    const records = await findRecords(shop);
    const addresses = SCREENS.map((screen) => addressOf(screen, records));
    await page.addInitScript(prepareWalk);
    // This screen loads no data of the shop, so nothing is cached yet.
    await page.goto("/about");
    await expect(page.getByText("درباره پارمل")).toBeVisible();
    await page.waitForLoadState("networkidle");
    shop.always(fault);

    const found: string[] = [];
    page.on("console", (line) => {
      if (line.text().startsWith("A screen could not be drawn")) found.push(line.text());
    });
    for (const address of addresses) {
      const problem = await page.evaluate(openAndJudge, { address, mayFail: name !== WITHOUT_SPARE });
      if (problem) found.push(`${address}: ${problem}`);
    }
    expect(found).toEqual([]);
  });
}

test("what was read stays on its screen when it cannot be read anew", async ({ page, shop, signIn }) => {
  await signIn();
  await page.addInitScript(prepareWalk);
  await page.goto("/about");
  await page.waitForLoadState("networkidle");
  const walk = async () => {
    const found: (string | null)[] = [];
    for (const address of [
      "/orders",
      "/orders/open-balances",
      "/installments/1",
      "/notifications",
      "/inventory/low-stock",
      ...["products", "customers", "invoices", "branches"].map((type) => `/manage?type=${type}`),
    ])
      found.push(await page.evaluate(openAndJudge, { address, mayFail: false }));
    return found.filter(Boolean);
  };
  expect(await walk()).toEqual([]);
  shop.always({ malformed: true });
  // Six minutes later, the cached data is stale.
  await page.evaluate(() => {
    const now = Date.now;
    Date.now = () => now() + 6 * 60_000;
  });
  expect(await walk()).toEqual([]);
});

test("from a screen that broke the user goes home, or on with a new reply", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const openBroken = async () => {
    const nonsense = members((name, value) => (name === "description" ? {} : value));
    shop.next("/v0/accounting/journal", nonsense);
    await page.goto("/finance/journal");
  };
  await openBroken();
  await page.getByRole("button", { name: "رفتن به خانه" }).click();
  await expect(page.getByRole("tab", { name: "خانه" })).toBeVisible();
  await openBroken();
  await page.getByRole("button", { name: "تلاش دوباره" }).click();
  await expect(page.getByText("فروش ۱۰۴۵۸")).toBeVisible();
});

test("the sign-in does not wait for fonts that never come", async ({ page }) => {
  await page.route("**/*.ttf", () => {});
  await page.goto("/", { waitUntil: "commit" });
  await expect(page.getByRole("button", { name: "دریافت کد" })).toBeVisible();
});

test("a tab whose script was lost opens with the next try", async ({ page, signIn }) => {
  await signIn();
  await page.route("**/second-script-*", (route) => route.abort());
  await page.goto("/dashboard");
  await page.getByRole("tab", { name: "سفارشات" }).click();
  const again = page.getByRole("button", { name: "تلاش دوباره" });
  await expect(again).toBeVisible();
  await page.unroute("**/second-script-*");
  await again.click();
  await expect(page.getByRole("button", { name: "ثبت سفارش" })).toBeVisible();
});

async function findRecords(shop: Service) {
  const { headers } = shop.session("owner");
  const records: [string, string][] = [];
  for (const [parameter, record] of Object.entries(RECORDS)) {
    if (record.startsWith("/")) {
      const reply = await (await shop.request(record, { headers })).text();
      records.push([parameter, reply.match(/"id":"([^"]+)/)?.[1] ?? ""]);
    } else records.push([parameter, record]);
  }
  return records;
}

function addressOf(screen: string, records: [string, string][]) {
  const address = records.reduce(
    (path, [parameter, id]) => path.replace(parameter, parameter.replace(/\[.*/, id)),
    screen,
  );
  if (address.includes("[")) throw new Error(`Name a record for ${screen}.`);
  return `/${address}`;
}

/** Runs in the page: opens a screen, waits until it no longer changes, and returns what is wrong with it, or null. */
async function openAndJudge({
  address,
  mayFail,
}: {
  address: string;
  mayFail: boolean;
}): Promise<string | null> {
  const LONGEST_MS = 20_000;
  const HEADER_HEIGHT = 60;

  const all = (selector: string) =>
    [...document.querySelectorAll(selector)].filter((element) =>
      element.checkVisibility({ visibilityProperty: true, opacityProperty: true }),
    );
  const nameOf = (element: Element) => element.getAttribute("aria-label") ?? element.textContent ?? "";
  const isContent = (element: Element) =>
    (element.matches("img, path, input, textarea") || (!element.childElementCount && element.textContent)) &&
    element.getBoundingClientRect().top > HEADER_HEIGHT &&
    !element.closest("[role=tablist]");

  const judge = (text: string) => {
    if (text.includes("این صفحه باز نشد")) return "breaks (see above)";
    if (!mayFail && /بارگذاری نشد|ناموفق بود|خطا در/.test(text)) return "fails";
    const ways = all("a, button, input, [role=button], [role=link], [role=tab]")
      .filter((way) => !way.matches(":disabled, [aria-disabled=true]"))
      .map(nameOf);
    // Two things look as if they were loading for ever, but are fine: a sale's step indicator, which has the role of a
    // progress bar, and the screen that tells the user not to wait while the service creates products from photos.
    const waits = all("[role=progressbar], [aria-busy=true]").filter(
      (one) => !nameOf(one).startsWith("مرحله"),
    );
    const isFree = text.includes("لازم نیست منتظر بمانی") || ways.some((way) => way.includes("تلاش"));
    if (waits.length > 0 && !isFree) return "loads for ever";
    if (ways.length === 0) return "has no way out";
    if (!all("#root *").some(isContent)) return "is empty";
    const nonsense = text.match(/.{0,20}\b(undefined|null|NaN|Invalid Date)\b/);
    return nonsense && `says "${nonsense[0]}"`;
  };

  goTo(address);
  const end = performance.now() + LONGEST_MS;
  let text: string;
  let problem: string | null;
  do {
    await untilRest(end);
    // biome-ignore lint/performance/useDomNodeTextContent: `textContent` would include the hidden tabs
    text = document.body.innerText;
    problem = judge(text);
  } while (problem && !/^(breaks|fails)/.test(problem) && performance.now() < end);
  return problem && `${problem}: ${text.replace(/\s+/g, " ").slice(0, 80)}`;
}
