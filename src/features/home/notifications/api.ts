/*
 * Reads and changes notifications and their settings over HTTP and keeps the results in the query
 * cache. Each mutation first writes the expected result to the cache, then sends the request, and
 * refetches when it is over. No earlier state is saved for a rollback: after a failure, the
 * refetch brings back what the server holds. All of this relies on the shared query keys, whose
 * prefixes decide which entries a cancel, write or refetch reaches.
 */
import {
  type InfiniteData,
  type Query,
  type QueryClient,
  useInfiniteQuery,
  useMutation,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { GENERIC_ERROR_MESSAGE } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { amount, anything, count, label, list, listOrEmpty, orNull, record, text } from "@/core/http/shape";
import type {
  NotificationEventSetting,
  NotificationItem,
  NotificationPage,
  NotificationSettings,
  NotificationSettingsPatch,
} from "@/domain/notifications/records";

const PAGE_SIZE = 30;
/**
 * Within these 30 seconds a newly mounted reader uses the cached count. An explicit refetch takes
 * no notice of it.
 */
const COUNT_FRESH_MS = 30_000;

type ListFilter = { unreadOnly: boolean };

/**
 * Keys match by prefix: `all` covers the lists, the count and the settings, and `lists` covers the
 * list with either filter. A key that leaves its prefix would be missed by the cancels and
 * refetches.
 */
export const notificationKeys = {
  all: ["notifications"] as const,
  lists: () => ["notifications", "list"] as const,
  list: (filter: ListFilter) => ["notifications", "list", filter] as const,
  unreadCount: () => ["notifications", "unread-count"] as const,
  settings: () => ["notifications", "settings"] as const,
};

const LOAD_FAILED = "دریافت اعلان‌ها انجام نشد";

const readPage = record<NotificationPage>({
  items: listOrEmpty(record<NotificationItem>({ id: amount, title: label })),
  nextCursor: orNull(amount),
});
const readSettings = record<NotificationSettings>({
  events: list(record<NotificationEventSetting>({ key: text })),
});

async function fetchPage({ unreadOnly }: ListFilter, cursor: number | undefined): Promise<NotificationPage> {
  // `false` becomes undefined, so the query holds `unreadOnly` only when it is true. The first
  // page has no cursor.
  const query = { limit: PAGE_SIZE, cursor, unreadOnly: unreadOnly || undefined };
  return readReply(await api.v0.notifications.get({ query }), LOAD_FAILED, readPage).payload;
}

export function useNotificationList({ unreadOnly = false }: Partial<ListFilter> = {}) {
  return useInfiniteQuery({
    queryKey: notificationKeys.list({ unreadOnly }),
    queryFn: ({ pageParam }) => fetchPage({ unreadOnly }, pageParam),
    initialPageParam: undefined as number | undefined,
    // The cursor is null on the last page, which makes `hasNextPage` false.
    getNextPageParam: (page) => page.nextCursor,
    staleTime: 0,
  });
}

export function useUnreadNotificationCount() {
  return useQuery({
    queryKey: notificationKeys.unreadCount(),
    queryFn: async () => {
      const result = await api.v0.notifications["unread-count"].get();
      return readReply(result, LOAD_FAILED, record<{ unreadCount: number }>({ unreadCount: count })).payload
        .unreadCount;
    },
    staleTime: COUNT_FRESH_MS,
  });
}

/**
 * Marks the matching items as read in each cached list, whatever its filter. Items that were read
 * before keep their `readAt`, and a list without data stays as it is. Nothing is removed, so an
 * item stays in an unread-only list until the next refetch.
 */
function setListItemsRead(queryClient: QueryClient, isMeant: (item: NotificationItem) => boolean) {
  const readAt = new Date().toISOString();
  const mark = (item: NotificationItem) => (isMeant(item) && !item.readAt ? { ...item, readAt } : item);
  queryClient.setQueriesData<InfiniteData<NotificationPage>>(
    { queryKey: notificationKeys.lists() },
    (list) =>
      list && { ...list, pages: list.pages.map((page) => ({ ...page, items: page.items.map(mark) })) },
  );
}

export function refetchNotificationQueries(queryClient: QueryClient) {
  return Promise.all([
    // Skip lists that are loading their next page: a refetch would cancel that request.
    queryClient.refetchQueries({ queryKey: notificationKeys.lists(), predicate: loadsNoFurtherPage }),
    queryClient.refetchQueries({ queryKey: notificationKeys.unreadCount() }),
  ]);
}

/**
 * `fetchMore` is set only while an infinite query loads a further page, so an ordinary refetch in
 * progress does not exclude a list. The constant may stand below its use, because it is read only
 * when the function above is called.
 */
const loadsNoFurtherPage = ({ state }: Query) =>
  state.fetchStatus !== "fetching" || !state.fetchMeta?.fetchMore;

/**
 * Returns a mutation that marks notifications as read, first in the cache, then on the server. Afterwards it refetches
 * the notifications, even if the request failed.
 */
function useMarkRead<T>(
  send: (target: T) => Promise<ApiResult<unknown>>,
  isMeant: (item: NotificationItem, target: T) => boolean,
  countAfter: (count: number) => number,
) {
  const queryClient = useQueryClient();
  return useMutation({
    onMutate: async (target: T) => {
      // Cancel requests in flight, because their responses would restore the old state.
      await queryClient.cancelQueries({ queryKey: notificationKeys.all });
      setListItemsRead(queryClient, (item) => isMeant(item, target));
      // Before the first count has loaded there is nothing to calculate from. Returning undefined
      // then leaves the cache entry untouched.
      queryClient.setQueryData<number>(notificationKeys.unreadCount(), (count) =>
        typeof count === "number" ? countAfter(count) : undefined,
      );
    },
    mutationFn: async (target: T) => readReply(await send(target), GENERIC_ERROR_MESSAGE, anything),
    // The promise is returned so that the mutation stays pending until the refetches are done.
    onSettled: () => refetchNotificationQueries(queryClient),
  });
}

/**
 * A cached count of 3 becomes 2 at once, and 0 stays 0. The refetch then replaces this estimate
 * with the server's number.
 */
export const useMarkNotificationRead = () =>
  useMarkRead(
    (id: number) => api.v0.notifications({ id }).read.post(),
    (item, id) => item.id === id,
    (count) => Math.max(0, count - 1),
  );

/**
 * Needs no target, so callers run `mutate()` without an argument. It covers items on pages that
 * are not loaded too, hence the count goes straight to 0.
 */
export const useMarkAllNotificationsRead = () =>
  useMarkRead<void>(
    () => api.v0.notifications["read-all"].post(),
    () => true,
    () => 0,
  );

/**
 * With `enabled` false the query does not fetch by itself, so a caller can wait until the settings
 * are to be seen.
 */
export function useNotificationSettings({ enabled = true } = {}) {
  return useQuery({
    queryKey: notificationKeys.settings(),
    queryFn: async () => {
      const result = await api.v0.notifications.settings.get();
      return readReply(result, "تنظیمات اعلان‌ها یافت نشد", readSettings).payload;
    },
    enabled,
  });
}

export function useUpdateNotificationSettings() {
  const queryClient = useQueryClient();
  const queryKey = notificationKeys.settings();
  return useMutation({
    onMutate: async ({ events }: NotificationSettingsPatch) => {
      await queryClient.cancelQueries({ queryKey });
      // Lays the patch over the cached events. For an event with both switches on, `{ push: false
      // }` turns off `push` and keeps `inApp`. An event that is missing from the patch spreads
      // undefined, which adds nothing.
      queryClient.setQueryData<NotificationSettings>(
        queryKey,
        (settings) =>
          settings && {
            ...settings,
            events: settings.events.map((event) => ({ ...event, ...events[event.key] })),
          },
      );
    },
    mutationFn: async ({ events }: NotificationSettingsPatch) =>
      readReply(await api.v0.notifications.settings.put({ events }), GENERIC_ERROR_MESSAGE, anything),
    // Runs after failure too, and then puts a refused switch back to the server's value.
    onSettled: () => queryClient.refetchQueries({ queryKey }),
  });
}
