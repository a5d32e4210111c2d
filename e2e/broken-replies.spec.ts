import { readdirSync } from "node:fs";
import type { Page } from "@playwright/test";
import { asRecord } from "@/core/errors";
import type { Service } from "../local-service/service";
import { expect, test } from "./fixtures";

/** Every screen of the route tree, as "finance/account/[accountId]". */
const SCREENS = readdirSync("src/app", { recursive: true, encoding: "utf8" })
  .filter((file) => file.endsWith(".tsx") && !/_layout|\+/.test(file))
  .map((file) => file.replace(/\.tsx$|\/?index\.tsx$|\(\w+\)\//g, ""))
  .sort();

/** The record that a screen opens: its id, or the list that it stands first in. */
const RECORDS: Record<string, string> = {
  "gl/[accountId]": "gl-1",
  "online/[orderId]": "/v0/online-orders",
  "purchase/[invoiceId]": "purchase-4",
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

const FAULTS: Record<string, Parameters<Service["always"]>[0]> = {
  "its lists null": { change: (reply) => withoutLists(reply) },
  "its records missing": { change: (reply) => ({ ...asRecord(reply), payload: null }) },
  "its replies unreadable": { malformed: true },
};

function withoutLists(value: unknown): unknown {
  const record = asRecord(value);
  if (!record) return value;
  if (Array.isArray(value)) return null;
  return Object.fromEntries(Object.entries(record).map(([name, member]) => [name, withoutLists(member)]));
}

for (const [name, fault] of Object.entries(FAULTS)) {
  test(`no screen is empty, loads for ever or has no way out with ${name}`, async ({ page, signIn, shop }) => {
    const records = await findRecords(shop);
    const addresses = SCREENS.map((screen) => addressOf(screen, records));
    await signIn();
    // Nothing of the shop is read yet.
    await page.goto("/about");
    await expect(page.getByText("درباره پارمل")).toBeVisible();
    await page.waitForLoadState("networkidle");
    shop.always(fault);

    const found: string[] = [];
    for (const address of addresses) {
      const problem = await page.evaluate(openAndJudge, address);
      if (problem) found.push(`${address}: ${problem}`);
    }
    expect(found).toEqual([]);
  });
}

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

/** Runs in the page: opens a screen, waits until it rests and says what is wrong with it. */
async function openAndJudge(address: string): Promise<string | undefined> {
  const REST_MS = 120;
  const LONGEST_MS = 6000;

  const isSeen = (element: Element) =>
    element.checkVisibility({ visibilityProperty: true, opacityProperty: true });
  const all = (selector: string) => [...document.querySelectorAll(selector)].filter(isSeen);
  const nameOf = (element: Element) => element.getAttribute("aria-label") ?? element.textContent ?? "";
  // The steps of a sale are no wait.
  const waits = () =>
    all("[role=progressbar], [aria-busy=true]").filter((one) => !nameOf(one).startsWith("مرحله"));
  const ways = () =>
    all("a, button, [role=button], [role=link], [role=tab]").filter((one) => !one.matches(":disabled, [aria-disabled=true]"));

  history.pushState(null, "", address);
  dispatchEvent(new PopStateEvent("popstate"));
  const start = performance.now();
  let text = "";
  for (let restedAt = start; performance.now() - start < LONGEST_MS; ) {
    await new Promise((done) => setTimeout(done, 20));
    const now = document.body.innerText;
    if (now !== text || waits().length > 0) restedAt = performance.now();
    text = now;
    if (performance.now() - restedAt > REST_MS) break;
  }

  const label = ways().map(nameOf);
  const said = text.replace(/\s+/g, " ").trim();
  if (said.includes("این صفحه باز نشد")) return "breaks";
  if (waits().length > 0 && !label.some((one) => /تلاش/.test(one))) return `loads for ever: ${said.slice(0, 80)}`;
  const nonsense = said.match(/.{0,20}\b(undefined|null|NaN|Invalid Date)\b.{0,20}/);
  if (nonsense) return `says "${nonsense[0]}"`;
  if (label.length === 0) return `has no way out: ${said.slice(0, 80)}`;
  const isTabBar = (element: Element) => element.closest("[role=tablist]") !== null;
  const content = all("#root *").some(
    (one) =>
      one.childElementCount === 0 &&
      one.getBoundingClientRect().top > 90 &&
      !isTabBar(one) &&
      (one.textContent?.trim() || one.matches("img, path, input, textarea")),
  );
  if (!content) return `is empty: ${said.slice(0, 80)}`;
}
