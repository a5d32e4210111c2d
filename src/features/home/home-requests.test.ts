/*
 * Runs the home tab's data hooks against a local service that is started anew for each test, and
 * checks what ends up in the query cache. The tests cover hiding and restoring attention items,
 * the dashboard figures, reading notifications, live updates and notification settings. Refusals,
 * slow replies and lost connections are arranged through `app.service.next` just before the
 * request they are meant for. Since the hooks update asynchronously, most results are awaited with
 * `waitFor`.
 */
import { focusManager } from "@tanstack/react-query";
import { act, waitFor } from "@testing-library/react";
import { NETWORK_ERROR_MESSAGE } from "@/core/errors";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import { queryClient } from "@/core/query-client";
import { attentionLanes } from "@/domain/home/attention-queue";
import { Toast } from "@/ui/toast";
import { notificationsOf } from "../../../local-service/notifications";
import { connectSockets } from "../../../test/chat-socket";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { restored, useAttention, useSetAttentionState } from "./attention-queries";
import { dashboardApi } from "./dashboard-api";
import {
  useMarkAllNotificationsRead,
  useMarkNotificationRead,
  useNotificationList,
  useNotificationSettings,
  useUnreadNotificationCount,
  useUpdateNotificationSettings,
} from "./notifications/api";
import { useNotificationStream } from "./notifications/use-notification-stream";

// Replaces the router module, so that hooks which call `useFocusEffect` can be mounted without a
// navigator. The effect itself does not run.
jest.mock("expo-router", () => ({ useFocusEffect: () => {} }));

let app: ReturnType<typeof startService>;
let toast: jest.SpyInstance;

beforeEach(async () => {
  // The query client is shared by the whole module. Without this, a test could start with the
  // cached data of the one before.
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
  toast = jest.spyOn(Toast, "show").mockReturnValue("");
  // Spying on a method that is already a spy returns the same spy, so calls from an earlier test
  // are cleared here.
  toast.mockClear();
});

test("an item that is hidden leaves its lane and comes back", async () => {
  const attention = mountHook(useAttention);
  const change = mountHook(useSetAttentionState);
  await waitFor(() => expect(attention.current.isSuccess).toBe(true));
  const lanes = () => attentionLanes(attention.current.data);
  // Takes the first item of the lane, which is why the restored item is later expected at index 0
  // again.
  const [{ key }] = lanes().improvement;
  const isHidden = () => lanes().hidden.some((item) => item.key === key);

  await act(() => change.current.mutateAsync({ key, hidden: true }));
  await waitFor(() => expect(isHidden()).toBe(true));
  expect(lanes().improvement.some((item) => item.key === key)).toBe(false);
  // Sends the same change as the undo button of the improvement sheet.
  await act(() => change.current.mutateAsync(restored(key)));
  await waitFor(() => expect(lanes().improvement[0].key).toBe(key));

  app.service.next(`/v0/dashboard/attention/${key}/state`, { refuse: "تغییر ممکن نیست" });
  // The refused mutation rejects, so the error is swallowed here. What counts is the toast with
  // the service's message and that the item is not left hidden.
  await act(() => change.current.mutateAsync({ key, hidden: true }).catch(() => {}));
  expect(toast).toHaveBeenLastCalledWith({ type: "error", text1: "خطا", text2: "تغییر ممکن نیست" });
  expect(isHidden()).toBe(false);
});

test("the figures come for the sections that were asked for, or with the reason why not", async () => {
  const ask = () => dashboardApi.getStats({ sections: ["revenue", "menus"] });
  expect(Object.keys(await ask())).toEqual(["revenue", "menus"]);
  // The section names travel as one parameter, and the comma between them is encoded as %2C.
  expect(app.calls().at(-1)).toBe("GET /v0/dashboard?sections=revenue%2Cmenus");
  const revenue = { total: 12, series: { today: 12 } };
  // This reply holds more than was asked for. The expected result below has neither `series` nor
  // `recentOrders`, so extra fields must not get through.
  app.service.next("/v0/dashboard", {
    change: () => ({ payload: { revenue, recentOrders: {}, menus: [] } }),
  });
  expect(await ask()).toEqual({ revenue: { total: 12 }, menus: [] });
  // A refusal can come with status 200, so the HTTP status alone does not tell whether the request
  // succeeded.
  app.service.next("/v0/dashboard", { refuse: { status: 200, message: "گزارش آماده نیست" } });
  await expect(ask()).rejects.toThrow("گزارش آماده نیست");
  app.service.next("/v0/dashboard", { lost: true });
  await expect(ask()).rejects.toThrow(NETWORK_ERROR_MESSAGE);
});

test("what is read shows at once, and the server has the last word", async () => {
  const list = mountHook(useNotificationList);
  const count = mountHook(useUnreadNotificationCount);
  const readOne = mountHook(useMarkNotificationRead);
  const readAll = mountHook(useMarkAllNotificationsRead);
  await waitFor(() => expect(count.current.data).toBe(3));
  await waitFor(() => expect(list.current.hasNextPage).toBe(true));
  const unread = () =>
    list.current.data?.pages.flatMap((page) => page.items).filter((item) => !item.readAt).length;

  const [first] = list.current.data?.pages[0].items ?? [];
  await act(() => readOne.current.mutateAsync(first.id));
  // Both caches must agree: one of three unread notifications was read, which leaves 2 in the list
  // and 2 in the count.
  await waitFor(() => expect([unread(), count.current.data]).toEqual([2, 2]));

  // The delay leaves time to see the optimistic zeros before the refusal arrives. The refetch that
  // follows then brings both numbers back to 2.
  app.service.next("/v0/notifications/read-all", { refuse: "نشد", slow: 50 });
  act(() => readAll.current.mutate());
  await waitFor(() => expect([unread(), count.current.data]).toEqual([0, 0]));
  await waitFor(() => expect(readAll.current.isError).toBe(true));
  await waitFor(() => expect([unread(), count.current.data]).toEqual([2, 2]));

  await act(() => list.current.fetchNextPage());
  await waitFor(() => expect(list.current.hasNextPage).toBe(false));
});

test("the list has what came while the app was in the background", async () => {
  const list = mountHook(useNotificationList);
  await waitFor(() => expect(list.current.isSuccess).toBe(true));
  const all = notificationsOf(app.service.at("naroon"));
  // The array belongs to the service, so adding to it in place changes what the next request
  // returns. The copy gets an id of its own to be told apart from the original.
  all.unshift({ ...all[0], id: 902 });
  // The query library refetches stale queries when the focus returns, so the focus has to be lost
  // first. The list is stale at once because its `staleTime` is 0.
  for (const isInFront of [false, true]) act(() => focusManager.setFocused(isInFront));
  await waitFor(() => expect(list.current.data?.pages[0].items[0].id).toBe(902));
});

test("the bell hears of what has just happened", async () => {
  connectSockets(app.service);
  const count = mountHook(useUnreadNotificationCount);
  mountHook(useNotificationStream);
  await waitFor(() => expect(count.current.data).toBe(3));
  await act(() => chatWebSocket.connect());
  const all = notificationsOf(app.service.at("naroon"));
  all.unshift({ ...all[0], id: 901 });
  // The message carries only a type and no notification. The count can therefore rise from 3 to 4
  // only by asking the service again.
  for (const client of app.service.shop.clients) client.send({ type: "NOTIFICATION_NEW" });
  await waitFor(() => expect(count.current.data).toBe(4));
  // The socket is shared like the query client, so it is closed here and does not stay connected
  // after the test.
  chatWebSocket.disconnect();
});

test("one switch of one event changes nothing else", async () => {
  const settings = mountHook(useNotificationSettings);
  const update = mountHook(useUpdateNotificationSettings);
  await waitFor(() => expect(settings.current.isSuccess).toBe(true));
  const before = settings.current.data?.events ?? [];
  const [{ key }] = before;
  await act(() => update.current.mutateAsync({ events: { [key]: { push: false } } }));
  // Only `push` of the first event may differ. Its `inApp` value and the other events must stay as
  // they were, although the patch does not mention them.
  const after = [{ ...before[0], push: false }, ...before.slice(1)];
  await waitFor(() => expect(settings.current.data?.events).toEqual(after));
});
