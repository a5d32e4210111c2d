import { waitFor } from "@testing-library/react";
import { readHook } from "../../../test/read-hook";
import { startService } from "../../../test/service";
import { shopStartSession } from "../session/shop-start-session";
import { refreshSetupMode, useSetupGate, useSetupModeStore } from "./setup-mode-store";

const STATUS = "/v0/subscriptions/current";
let app: ReturnType<typeof startService>;
const gate = () => readHook(useSetupGate);

beforeEach(async () => {
  app = startService();
  useSetupModeStore.setState({ statusByBusiness: {}, chatByBusiness: {}, failedFor: null });
  await app.signIn("owner");
});
afterEach(() => jest.useRealTimers());

it("holds a shop in setup, also when the next request fails", async () => {
  const shop = app.service.shop.businesses.find((one) => one.id === "naroon");
  if (shop) shop.access = "setup";
  expect(gate()).toBe("pending");
  await refreshSetupMode();
  expect(gate()).toBe("setup");
  app.service.next(STATUS, { lost: true });
  await refreshSetupMode();
  expect(gate()).toBe("setup");
});

it("opens the app when the status never comes", async () => {
  app.service.next(STATUS, { slow: 60_000 });
  jest.useFakeTimers();
  const refreshed = refreshSetupMode();
  await jest.advanceTimersByTimeAsync(8000);
  await refreshed;
  expect(gate()).toBe("open");
});

it.each(["before the request", "during the request"])(
  "asks again once the server's business is settled: unsure %s",
  async (moment) => {
    if (moment === "before the request") shopStartSession.markUnsure("naroon");
    const refreshed = refreshSetupMode();
    shopStartSession.markUnsure("naroon");
    await refreshed;
    expect(gate()).toBe("pending");
    shopStartSession.markSure();
    await waitFor(() => expect(gate()).toBe("open"));
    expect(useSetupModeStore.getState().statusByBusiness.naroon).toBe("active");
  },
);
