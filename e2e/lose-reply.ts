import type { Page } from "@playwright/test";

/**
 * Breaks the connection of the next request to this address after the service has carried it out. When the service
 * itself breaks it, the browser repeats the request.
 */
export const loseReply = (page: Page, url: string) =>
  page.route(
    url,
    async (route) => {
      await route.fetch();
      await route.abort("connectionreset");
    },
    { times: 1 },
  );
