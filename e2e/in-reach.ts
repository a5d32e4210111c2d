import type { Locator, Page } from "@playwright/test";

/** Runs in the page: waits until the element's centre is in the window, or until the user could scroll it there. */
async function comeIntoReach(element: Element) {
  const spotIn = (box: Element, from: { x: number; y: number } | null) => {
    const { left, top, right, bottom } = box.getBoundingClientRect();
    const isIn = from && from.x >= left && from.x <= right && from.y >= top && from.y <= bottom;
    return isIn ? from : { x: (left + right) / 2, y: (top + bottom) / 2 };
  };
  const scrolls = (box: Element) => {
    const { overflowX, overflowY } = getComputedStyle(box);
    const byUser = /auto|scroll/;
    return (
      (byUser.test(overflowY) && box.scrollHeight > box.clientHeight) ||
      (byUser.test(overflowX) && box.scrollWidth > box.clientWidth)
    );
  };
  const end = performance.now() + 5000;
  // If the element disappears or is hidden, the click itself waits for it or fails.
  while (element.isConnected && element.getClientRects().length > 0) {
    let spot = spotIn(element, null);
    for (let box = element.parentElement; box; box = box.parentElement)
      if (scrolls(box)) spot = spotIn(box, spot);
    if (spot.x >= 0 && spot.x <= innerWidth && spot.y >= 0 && spot.y <= innerHeight) return;
    if (performance.now() > end)
      throw new Error(`What is pressed lies out of sight, at ${Math.round(spot.x)}, ${Math.round(spot.y)}.`);
    await new Promise(requestAnimationFrame);
  }
}

let isWatched = false;

/**
 * Makes tests fail if they click an element that a user could not reach. Playwright itself scrolls to every element
 * that it clicks, even to those in a sheet that never opened.
 */
export function pressOnlyInReach(page: Page) {
  if (isWatched) return;
  isWatched = true;
  const locators: Pick<Locator, "click" | "dblclick"> = Object.getPrototypeOf(page.locator("body"));
  for (const name of ["click", "dblclick"] as const) {
    const press = locators[name];
    locators[name] = async function (this: Locator, options) {
      await this.evaluate(comeIntoReach, undefined, options);
      return press.call(this, options);
    };
  }
}
