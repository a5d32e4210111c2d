import {
  type InfiniteData,
  type Query,
  type QueryClient,
  useInfiniteQuery,
  useMutation,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import { parseApiError } from "@/core/http/dashboard-payload";
import { ApiError } from "@/core/http/read-payload";
import type {
  NotificationItem,
  NotificationPage,
  NotificationSettings,
  NotificationSettingsPatch,
} from "@/domain/notifications/records";

const PAGE_SIZE = 30;
const COUNT_FRESH_MS = 30_000;

type ListFilter = { unreadOnly: boolean };

export const notificationKeys = {
  all: ["notifications"] as const,
  lists: () => ["notifications", "list"] as const,
  list: (filter: ListFilter) => ["notifications", "list", filter] as const,
  unreadCount: () => ["notifications", "unread-count"] as const,
  settings: () => ["notifications", "settings"] as const,
};

/** The payload, or null when the reply has none. */
function getPayload(result: ApiResult<unknown>): Record<string, unknown> | null {
  const reply = asRecord(result.data);
  if (result.error || reply?.success === false) {
    const failure = result.error ?? reply;
    throw new ApiError(parseApiError(failure, "خطای نامشخص"), result.status, result.error?.value ?? reply);
  }
  return asRecord(reply?.payload) ?? null;
}

async function fetchPage({ unreadOnly }: ListFilter, cursor: number | undefined): Promise<NotificationPage> {
  const query = { limit: PAGE_SIZE, cursor, unreadOnly: unreadOnly || undefined };
  const { items, nextCursor, unreadCount } = getPayload(await api.v0.notifications.get({ query })) ?? {};
  return {
    items: Array.isArray(items) ? items : [],
    nextCursor: typeof nextCursor === "number" ? nextCursor : null,
    unreadCount: typeof unreadCount === "number" ? unreadCount : 0,
  };
}

export function useNotificationList({ unreadOnly = false }: Partial<ListFilter> = {}) {
  return useInfiniteQuery({
    queryKey: notificationKeys.list({ unreadOnly }),
    queryFn: ({ pageParam }) => fetchPage({ unreadOnly }, pageParam),
    initialPageParam: undefined as number | undefined,
    getNextPageParam: (page) => page.nextCursor,
  });
}

export function useUnreadNotificationCount() {
  return useQuery({
    queryKey: notificationKeys.unreadCount(),
    queryFn: async () => {
      const count = getPayload(await api.v0.notifications["unread-count"].get())?.unreadCount;
      return typeof count === "number" ? count : 0;
    },
    staleTime: COUNT_FRESH_MS,
  });
}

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
    // A further page that the user has asked for would be broken off.
    queryClient.refetchQueries({ queryKey: notificationKeys.lists(), predicate: loadsNoFurtherPage }),
    queryClient.refetchQueries({ queryKey: notificationKeys.unreadCount() }),
  ]);
}

const loadsNoFurtherPage = ({ state }: Query) =>
  state.fetchStatus !== "fetching" || !state.fetchMeta?.fetchMore;

/** Shown at once; afterwards the server has the last word, also after a failure. */
function useReading<T>(
  send: (target: T) => Promise<ApiResult<unknown>>,
  isMeant: (item: NotificationItem, target: T) => boolean,
  countAfter: (count: number) => number,
) {
  const queryClient = useQueryClient();
  return useMutation({
    onMutate: async (target: T) => {
      // A reply that was asked for before would bring the old state back.
      await queryClient.cancelQueries({ queryKey: notificationKeys.all });
      setListItemsRead(queryClient, (item) => isMeant(item, target));
      queryClient.setQueryData<number>(notificationKeys.unreadCount(), (count) =>
        typeof count === "number" ? countAfter(count) : undefined,
      );
    },
    mutationFn: async (target: T) => getPayload(await send(target)),
    onSettled: () => refetchNotificationQueries(queryClient),
  });
}

export const useMarkNotificationRead = () =>
  useReading(
    (id: number) => api.v0.notifications({ id }).read.post(),
    (item, id) => item.id === id,
    (count) => Math.max(0, count - 1),
  );

export const useMarkAllNotificationsRead = () =>
  useReading<void>(
    () => api.v0.notifications["read-all"].post(),
    () => true,
    () => 0,
  );

export function useNotificationSettings({ enabled = true } = {}) {
  return useQuery({
    queryKey: notificationKeys.settings(),
    queryFn: async () => {
      const settings = getPayload(await api.v0.notifications.settings.get());
      if (!settings) throw new Error("تنظیمات اعلان‌ها یافت نشد");
      return settings as NotificationSettings;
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
      getPayload(await api.v0.notifications.settings.put({ events })),
    onSettled: () => queryClient.refetchQueries({ queryKey }),
  });
}
