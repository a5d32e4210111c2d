import type { Page } from "@playwright/test";

/**
 * Breaks the connection of the next request to this URL that is not a GET, after the service has carried it out. If the
 * service itself broke the connection, the browser would send the request again.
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
