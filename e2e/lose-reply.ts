import type { Page } from "@playwright/test";

/**
 * Breaks the connection of the next change to this address after the service has carried it out. When the service
 * itself breaks it, the browser repeats the request.
 */
export function loseReply(page: Page, url: string) {
  let isLost = false;
  return page.route(url, async (route) => {
    if (isLost || route.request().method() === "GET") return route.fallback();
    isLost = true;
    await route.fetch();
    await route.abort("connectionreset");
  });
}
