import { create } from "zustand";
import { persist, type StorageValue } from "zustand/middleware";
import { list, nullable, orNull, record, text } from "@/core/http/shape";
import { clearOnSwitch, ownedStorage } from "@/core/session/belongings";
import { useBusinessStore } from "@/core/session/business-store";
import { persistStorage } from "@/core/storage";
import type { ConversationMessage, LocalMessage, SendInput } from "@/domain/inbox/records";
import type { CachedTimeline } from "./timeline-cache";

/** The phone's own copy of a reply, as the timeline shows it. */
export type LocalReply = ConversationMessage & { local: LocalMessage };
/** Conversations of two shops can have the same number. */
type KeptReply = LocalReply & { businessId: string | null };
type Unanswered = { replies: KeptReply[] };

/** Null for what another version of the app has left in another form. */
const readSaved = orNull(
  record<Unanswered>({
    replies: list(
      record<KeptReply>({
        businessId: nullable(text),
        text: nullable(text),
        createdAt: text,
        local: record<LocalMessage>({ retry: record<SendInput>({ clientMessageId: text }) }),
      }),
    ),
  }),
);

/** Whoever has not tried again by then has answered otherwise, and it would stand in the thread for good. */
const KEPT_MS = 3 * 86_400_000;

const asFailed = ({ local, ...reply }: KeptReply): KeptReply => ({
  ...reply,
  local: { ...local, state: "failed" },
});

const stored = persistStorage<Unanswered>();

/** Earlier versions kept the replies of one shop at a time, and named it in the owner alone: "user/shop". */
async function readWithShop(key: string) {
  const kept: (StorageValue<Unanswered> & { owner?: string | null }) | null = await stored.getItem(key);
  const [owner, businessId] = kept?.owner?.split("/") ?? [];
  if (!kept || !businessId) return kept;
  const replies = (readSaved(kept.state)?.replies ?? []).map((reply) => ({ ...reply, businessId }));
  return { ...kept, owner, state: { replies } };
}

/** Replies to customers of which nobody knows yet that they arrived, the newest first. They outlive the app. */
export const useUnansweredReplies = create<Unanswered>()(
  persist((): Unanswered => ({ replies: [] }), {
    name: "unanswered-replies",
    storage: ownedStorage("user", { ...stored, getItem: readWithShop }),
    // The file of a picture may be gone after a restart.
    partialize: ({ replies }) => ({ replies: replies.filter(({ local }) => !local.retry.image) }),
    merge: (saved) => ({
      replies: (readSaved(saved)?.replies ?? [])
        .filter(({ createdAt }) => Date.now() - Date.parse(createdAt) < KEPT_MS)
        .map(asFailed),
    }),
  }),
);

clearOnSwitch("user", () => useUnansweredReplies.setState({ replies: [] }));
// A failure is not noted from another shop: what is on its way would stay "sending" for good.
clearOnSwitch("business", () =>
  useUnansweredReplies.setState(({ replies }) => ({ replies: replies.map(asFailed) })),
);

const without = (clientMessageIds: readonly unknown[]) =>
  useUnansweredReplies
    .getState()
    .replies.filter(({ local }) => !clientMessageIds.includes(local.clientMessageId));

export function keepReply(reply: LocalReply) {
  const { currentBusinessId: businessId } = useBusinessStore.getState();
  useUnansweredReplies.setState({
    replies: [{ ...reply, businessId }, ...without([reply.local.clientMessageId])],
  });
}

export const forgetReplies = (clientMessageIds: readonly unknown[]) =>
  useUnansweredReplies.setState({ replies: without(clientMessageIds) });

/** What a thread holds before the service has told of it. */
export function unansweredIn(conversationId: number): CachedTimeline {
  const { currentBusinessId } = useBusinessStore.getState();
  const items = useUnansweredReplies
    .getState()
    .replies.filter(
      (reply) => reply.conversationId === conversationId && reply.businessId === currentBusinessId,
    )
    .map((message) => ({ kind: "message" as const, message }));
  return { pages: [{ items, nextCursor: null, hasMore: false }], pageParams: [] };
}
