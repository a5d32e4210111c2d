import { expect, test } from "./fixtures";
import { prepareWalk } from "./walk";

test.use({ viewport: { width: 320, height: 640 } });

const SCREENS = [
  "/dashboard",
  "/manage?type=products",
  "/manage?type=invoices",
  "/manage?type=inventory-documents",
  "/orders",
  "/orders/online",
  "/orders/open-balances",
  "/orders/deposits?tab=receipts",
  "/orders/installments",
  "/orders/60",
  "/installments/1",
  "/finance",
  "/finance/accounts",
  "/finance/account/cashbox",
  "/finance/activity",
  "/finance/documents",
  "/finance/cheques",
  "/finance/parties",
  "/finance/journal",
  "/finance/chart",
  "/finance/gl/gl-1",
  "/finance/trial-balance",
];

test("the smallest phone shows amounts of twelve digits whole", async ({ page, signIn }) => {
  await signIn({ state: "long names" });
  await page.addInitScript(prepareWalk);
  await page.goto("/about");
  await expect(page.getByText("درباره پارمل")).toBeVisible();
  const found: string[] = [];
  const look = async (address: string) => {
    for (const problem of await page.evaluate(findBadAmounts)) found.push(`${address}: ${problem}`);
  };
  for (const address of SCREENS) {
    await page.evaluate((to) => goTo(to), address);
    await look(address);
  }
  await page.evaluate(() => goTo("/order"));
  await page.getByRole("radio", { name: /^شعبه پیروزی/ }).click();
  await page
    .getByRole("button", { name: /^افزودن قابلمه/ })
    .first()
    .click();
  await page.getByRole("tab", { name: "سبد" }).click();
  await page.getByRole("button", { name: /^تغییر قیمت/ }).click();
  await look("the cart");
  expect(found).toEqual([]);
});

/** Runs in the page: lists the amounts on the screen that are wrapped, cut off or covered by other text. */
async function findBadAmounts(): Promise<string[]> {
  const LONGEST_MS = 20_000;
  /** How many pixels of a text's box may be hidden horizontally and vertically: the letters do not fill the box. */
  const [ASIDE, ABOVE] = [1, 4];
  const AMOUNT = /[۰-۹]+(?:[٬٫][۰-۹]+)+/g;

  const texts = (root: Element) => {
    const found: Text[] = [];
    const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
    while (walker.nextNode()) found.push(walker.currentNode as Text);
    // Ignores an order's receipt, which is rendered outside the screen to be sent as a picture.
    const isBeside = (element: Element) =>
      (element.closest("[aria-hidden=true]")?.getBoundingClientRect().right ?? 1) <= 0;
    return found.filter(
      ({ parentElement }) =>
        parentElement?.checkVisibility({ visibilityProperty: true, opacityProperty: true }) &&
        !isBeside(parentElement),
    );
  };
  const rangeOf = (text: Text, start = 0, end = text.length) => {
    const range = document.createRange();
    range.setStart(text, start);
    range.setEnd(text, end);
    return range;
  };

  /**
   * Returns the part of a box that no ancestor clips. Ignores clipping by the nearest scrollable ancestor and
   * everything around it, because the user can scroll to the rest.
   */
  const visiblePart = (text: Text, { left, right, top, bottom }: DOMRect) => {
    const part = { left, right, top, bottom };
    let [isFreeAside, isFreeAbove] = [false, false];
    for (let frame = text.parentElement; frame; frame = frame.parentElement) {
      const { overflowX, overflowY } = getComputedStyle(frame);
      const edge = frame.getBoundingClientRect();
      isFreeAside ||= /auto|scroll/.test(overflowX) && frame.scrollWidth > frame.clientWidth;
      isFreeAbove ||= /auto|scroll/.test(overflowY);
      if (!isFreeAside && overflowX !== "visible") {
        part.left = Math.max(part.left, edge.left);
        part.right = Math.min(part.right, edge.right);
      }
      if (!isFreeAbove && overflowY !== "visible") {
        part.top = Math.max(part.top, edge.top);
        part.bottom = Math.min(part.bottom, edge.bottom);
      }
    }
    return part;
  };
  const isCut = (text: Text, box: DOMRect) => {
    const part = visiblePart(text, box);
    const aside = box.width - (part.right - part.left);
    return aside > ASIDE || part.top - box.top > ABOVE || box.bottom - part.bottom > ABOVE;
  };
  const isCovered = (text: Text, box: DOMRect) =>
    texts(text.parentElement?.closest("[role=button], [role=link]") ?? document.createElement("p")).some(
      (other) => {
        if (other.parentElement?.contains(text) || text.parentElement?.contains(other)) return false;
        const { left, right, top, bottom } = visiblePart(other, rangeOf(other).getBoundingClientRect());
        return (
          Math.min(right, box.right) - Math.max(left, box.left) > ASIDE &&
          Math.min(bottom, box.bottom) - Math.max(top, box.top) > 2 * ABOVE
        );
      },
    );

  const end = performance.now() + LONGEST_MS;
  while (performance.now() < end) {
    await untilRest(end);
    const amounts = texts(document.body).flatMap((text) =>
      Array.from(text.data.matchAll(AMOUNT), ({ index, 0: amount }) => {
        const range = rangeOf(text, index, index + amount.length);
        const box = range.getBoundingClientRect();
        const isBroken = new Set(Array.from(range.getClientRects(), ({ top }) => Math.round(top))).size > 1;
        const problem =
          (isBroken && "is broken") ||
          (isCut(text, box) && "is cut") ||
          (isCovered(text, box) && "is covered");
        return { amount, problem };
      }),
    );
    if (amounts.length === 0) continue;
    return amounts.flatMap(({ amount, problem }) => (problem ? `${amount} ${problem}` : []));
  }
  return ["shows no amount"];
}
