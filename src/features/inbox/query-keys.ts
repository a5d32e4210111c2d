import type { InboxFilters } from "@/domain/inbox/records";

export const conversationKeys = {
  all: ["conversations"] as const,
  lists: ["conversations", "list"] as const,
  list: (filters: InboxFilters) => ["conversations", "list", filters] as const,
  unread: ["conversations", "unread"] as const,
  unreadCount: ["conversations", "unread-count"] as const,
  tags: ["conversations", "tags"] as const,
  savedReplies: (search: string) => ["conversations", "saved-replies", search] as const,
  contactPanel: (id: number) => ["conversations", "contact-panel", id] as const,
  assignees: ["conversations", "assignees"] as const,
  detail: (id: number) => ["conversations", "detail", id] as const,
  timelines: ["conversations", "timeline"] as const,
  timeline: (id: number) => ["conversations", "timeline", id] as const,
  team: ["conversations", "team"] as const,
};
