import { test as base } from "@playwright/test";
import { listen } from "../local-service/listen";
import type { SampleUser } from "../local-service/sample/people";
import { createService, type Service } from "../local-service/service";
import type { StateName } from "../local-service/states";
import { pressOnlyInReach } from "./in-reach";
import { writeSession } from "./session";

interface ForEachTest {
  /** This test's service, with a fresh sample shop. `shop.next(path, { lost: true })` loses that path's next reply. */
  shop: Service;
  /** Signs in before the page loads: as the user of `state` or, if set, as the sample user `as`. */
  signIn: (options?: { state?: StateName; as?: SampleUser }) => Promise<void>;
}

interface ForEachWorker {
  server: { service: Service; address: string };
}

export const test = base.extend<ForEachTest, ForEachWorker>({
  server: [
    // biome-ignore lint/correctness/noEmptyPattern: from this pattern, Playwright reads which fixtures this one needs
    async ({}, use) => {
      const service = createService();
      const { port, close } = await listen(service, 0, process.env.WEB_DIR ?? "dist-web");
      await use({ service, address: `http://localhost:${port}` });
      await close();
    },
    { scope: "worker" },
  ],
  page: async ({ page }, use) => {
    pressOnlyInReach(page);
    await use(page);
  },
  baseURL: ({ server }, use) => use(server.address),
  shop: [
    async ({ server }, use) => {
      server.service.enter("sample shop");
      await use(server.service);
    },
    { auto: true },
  ],
  signIn: ({ page, shop }, use) =>
    use(async ({ state = "sample shop", as } = {}) => {
      const session = shop.enter(state);
      await writeSession(page, as ? shop.session(as) : session);
    }),
});

export { expect } from "@playwright/test";
