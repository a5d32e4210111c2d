import { createElement } from "react";
import { act, create } from "react-test-renderer";
import { setCurrentPathname } from "@/core/navigation/pathname";
import { startService } from "../../test/service";
import { useNotificationTaps } from "./synchronisers";
// Imported before the test starts, because without Jest's cache, this alone would exceed the test's time limit.
import "react-native-reanimated";

const mockPhone = { open: jest.fn(), tap: (_response: object) => {} };

jest.mock("expo-router", () => ({ router: { push: (href: string) => mockPhone.open(href) } }));
jest.mock("expo-notifications", () => ({
  getLastNotificationResponseAsync: async () => null,
  addNotificationResponseReceivedListener: (listener: typeof mockPhone.tap) => {
    mockPhone.tap = listener;
  },
}));

it("a tapped notification opens its page, unless that page is already in front", async () => {
  jest.spyOn(console, "warn").mockImplementation(() => {});
  await startService().signIn("owner");
  await act(async () => void create(createElement(() => useNotificationTaps() ?? null)));
  await act(() => new Promise((done) => setTimeout(done, 700)));
  const tap = () => act(async () => mockPhone.tap({ notification: { request: { content: {} } } }));
  setCurrentPathname("/notifications");
  await tap();
  expect(mockPhone.open).not.toHaveBeenCalled();
  setCurrentPathname("/dashboard");
  await tap();
  expect(mockPhone.open).toHaveBeenCalledWith("/notifications");
});
