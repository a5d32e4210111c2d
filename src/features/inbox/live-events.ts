import type { QueryClient } from "@tanstack/react-query";
import type { ConversationSummary, InboxLiveEvent } from "@/domain/inbox/records";
import { applySummaries } from "./inbox-cache";
import { conversationKeys } from "./query-keys";
import { patchMessageStatus, upsertEvent, upsertMessage } from "./timeline-cache";

const COUNT_DELAY_MS = 1500;

/** True after the first "event.created". An older service does not send these, so timelines are refetched instead. */
let serviceSendsEvents = false;
let countTimer: ReturnType<typeof setTimeout> | undefined;

/** Refetches the number of unread conversations, only once for a burst of changes. */
export function refreshUnreadCount(cache: QueryClient) {
  if (countTimer) return;
  countTimer = setTimeout(() => {
    countTimer = undefined;
    void cache.invalidateQueries({ queryKey: conversationKeys.unreadCount });
  }, COUNT_DELAY_MS);
}

export function applyEvents(cache: QueryClient, events: readonly unknown[], myAdminId: number | null) {
  for (const event of events as readonly InboxLiveEvent[]) {
    switch (event.type) {
      case "conversation.updated":
        applyConversation(cache, event.conversation, myAdminId);
        break;
      case "message.created":
        upsertMessage(cache, event.message);
        break;
      case "event.created":
        serviceSendsEvents = true;
        upsertEvent(cache, event.event);
        break;
      case "message.updated":
        patchMessageStatus(
          cache,
          event.conversationId,
          event.messageId,
          event.deliveryStatus,
          event.deliveryErrorCode,
        );
    }
  }
}

function applyConversation(cache: QueryClient, now: ConversationSummary, myAdminId: number | null) {
  const before = cache.getQueryData<ConversationSummary>(conversationKeys.detail(now.id));
  applySummaries(cache, [now], myAdminId);
  refreshUnreadCount(cache);
  if (serviceSendsEvents || !before) return;
  const hasNewRow =
    before.status !== now.status ||
    before.assigneeAdminId !== now.assigneeAdminId ||
    before.responder !== now.responder;
  if (hasNewRow) void cache.invalidateQueries({ queryKey: conversationKeys.timeline(now.id) });
}
