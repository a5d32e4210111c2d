import type { Page } from "@playwright/test";

/**
 * Breaks the connection of the next changing request after the service has carried it out. (When the service
 * itself breaks it, the browser repeats the request.)
 */
export const loseReply = (page: Page, url: string) =>
  page.route(url, async (route) => {
    if (route.request().method() === "GET") return route.fallback();
    await page.unroute(url);
    await route.fetch();
    await route.abort("connectionreset");
  });
