import { useInfiniteQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { whenRestored } from "@/core/storage";
import type { TimelineItem } from "@/domain/inbox/records";
import { conversationsApi } from "./conversations-api";
import { isConversationId } from "./inbox-queries";
import { conversationKeys } from "./query-keys";
import { type CachedTimeline, itemKey, storeTimeline, toThreadItems } from "./timeline-cache";
import { forgetReplies, unconfirmedIn, useUnconfirmedReplies } from "./unconfirmed-replies";

/** The messages and events of one conversation, newest first. */
export function useThread(id: number) {
  const query = useInfiniteQuery({
    queryKey: conversationKeys.timeline(id),
    queryFn: async ({ pageParam }) => {
      const page = await conversationsApi.timeline(id, pageParam);
      await whenRestored(useUnconfirmedReplies);
      forgetReplies(page.items.map((item) => item.kind === "message" && item.message.clientMessageId));
      return { ...page, items: toThreadItems(page.items) };
    },
    initialPageParam: null as string | null,
    getNextPageParam: ({ hasMore, nextCursor }) => (hasMore ? nextCursor : null),
    staleTime: 30_000,
    // After a live message, the cached timeline counts as just fetched, although it may lack earlier messages.
    refetchOnMount: "always",
    // Never garbage-collected, because a reply that the service rejected exists only in this cache until it is retried.
    gcTime: Number.POSITIVE_INFINITY,
    structuralSharing: (cached, next) =>
      storeTimeline((cached as CachedTimeline | undefined) ?? unconfirmedIn(id), next as CachedTimeline),
    enabled: isConversationId(id),
  });
  const items = useMemo(() => {
    const byKey = new Map<string, TimelineItem>();
    for (const item of query.data?.pages.flatMap((page) => page.items) ?? []) {
      if (!byKey.has(itemKey(item))) byKey.set(itemKey(item), item);
    }
    return [...byKey.values()];
  }, [query.data]);
  return { ...query, items };
}
