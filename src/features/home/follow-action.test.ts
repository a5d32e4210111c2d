/*
 * Runs `followAction` as different sample users and checks where each action ends up: a screen, a
 * settings editor, the browser, a chat or a refusal. Sign-in and permissions go through the local
 * service, while the router, toast and browser calls are spied on. The expected results therefore
 * depend on what the owner and the cashier may do in the sample data.
 */
import { router } from "expo-router";
import { Linking } from "react-native";
import { useAccessStore } from "@/core/access/access-store";
import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { Toast } from "@/ui/toast";
import type { SampleUser } from "../../../local-service/sample/people";
import { startService } from "../../../test/service";
import { followAction } from "./follow-action";

const push = jest.spyOn(router, "push");
const toast = jest.spyOn(Toast, "show");
const openURL = jest.spyOn(Linking, "openURL");

beforeEach(() => {
  // This drops implementations as well as recorded calls, so the stub for `push` must be set after
  // it.
  jest.resetAllMocks();
  push.mockImplementation(() => {});
  // The store outlives a single test. An editor left open by one case would make `isOpen` true at
  // the start of the next.
  useUiOverlayStore.setState({ settingsEditor: null });
});

async function signIn(user: SampleUser) {
  await startService().signIn(user);
  // `followAction` checks permissions as soon as it runs, so they must be loaded before a test
  // follows an action.
  await useAccessStore.getState().refresh("naroon");
}

const action = (key: string, params?: Record<string, string>) => ({ key, label: "", params });

test("the same action twice makes two visits", async () => {
  await signIn("owner");
  await followAction(action("orders.unfinished"));
  await followAction(action("orders.unfinished"));
  const [first, second] = push.mock.calls.map(([href]) => (href as { params: object }).params);
  expect(first).toMatchObject({ tab: "other" });
  // The tab is the same in both visits. They differ in `actionNonce`, which goes up by one with
  // each opened screen, for example from "1" to "2".
  expect(second).not.toEqual(first);
});

test.each([
  ["a settings editor", action("settings.currency")],
  ["a screen", action("payments.terminal_recovery")],
])("%s opens for those who may use it", async (_, wanted) => {
  const isOpen = () => useUiOverlayStore.getState().settingsEditor !== null || push.mock.calls.length > 0;
  // The refused user comes first: `isOpen` looks at everything since the test began, so a
  // successful visit before this would hide a wrong one.
  await signIn("cashier");
  await followAction(wanted);
  expect(isOpen()).toBe(false);
  expect(toast).toHaveBeenCalledWith({ type: "info", text1: "به این بخش دسترسی ندارید" });
  await signIn("owner");
  await followAction(wanted);
  expect(isOpen()).toBe(true);
});

test("what no screen shows becomes a chat, a page, or a refusal", async () => {
  await signIn("owner");
  // The web route yields an address, but opening it fails, so the action falls through to the
  // chat.
  openURL.mockRejectedValue(new Error("no browser"));
  await followAction(action("web", { href: "https://example.com" }), { assistantPrompt: "کمک" });
  const opened = { pathname: "/chat/[chatId]", params: expect.objectContaining({ initialMessage: "کمک" }) };
  expect(push).toHaveBeenCalledWith(opened);

  openURL.mockResolvedValue(true);
  // An order without an `id` has no route, and there is no prompt for a chat, so the `href` is
  // opened as the last resort.
  await followAction(action("order", { href: "https://example.com/b" }));
  expect(openURL).toHaveBeenLastCalledWith("https://example.com/b");

  await signIn("cashier");
  await followAction(action("guide.step"), { assistantPrompt: "کمک" });
  expect(toast).toHaveBeenLastCalledWith({ type: "info", text1: "به دستیار دسترسی ندارید" });
  // The one push is the owner's chat from the start of the test. The refused cashier adds none.
  expect(push).toHaveBeenCalledTimes(1);
});
