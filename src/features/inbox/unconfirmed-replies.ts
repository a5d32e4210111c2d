import { create } from "zustand";
import { persist, type StorageValue } from "zustand/middleware";
import { list, nullable, orNull, record, text } from "@/core/http/shape";
import { clearOnSwitch, ownedStorage } from "@/core/session/belongings";
import { useBusinessStore } from "@/core/session/business-store";
import { persistStorage } from "@/core/storage";
import type { ConversationMessage, LocalMessage, SendInput } from "@/domain/inbox/records";
import type { CachedTimeline } from "./timeline-cache";

/** The local copy of a reply, as the timeline shows it. */
export type LocalReply = ConversationMessage & { local: LocalMessage };
/** With the shop's id, since conversations of two shops can have the same id. */
type KeptReply = LocalReply & { businessId: string | null };
type Unconfirmed = { replies: KeptReply[] };

/** Returns null if another version of the app saved the replies in another format. */
const readSaved = orNull(
  record<Unconfirmed>({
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

/**
 * Replies older than this are dropped when the app starts: a user who has not retried by then has probably answered in
 * another way, and the failed reply would stay in the thread indefinitely.
 */
const KEPT_MS = 3 * 86_400_000;

const asFailed = ({ local, ...reply }: KeptReply): KeptReply => ({
  ...reply,
  local: { ...local, state: "failed" },
});

const stored = persistStorage<Unconfirmed>();

/** Also reads the format of earlier versions: replies of one shop, whose id is only in `owner`, as "user/shop". */
async function readWithShop(key: string) {
  const kept: (StorageValue<Unconfirmed> & { owner?: string | null }) | null = await stored.getItem(key);
  const [owner, businessId] = kept?.owner?.split("/") ?? [];
  if (!kept || !businessId) return kept;
  const replies = (readSaved(kept.state)?.replies ?? []).map((reply) => ({ ...reply, businessId }));
  return { ...kept, owner, state: { replies } };
}

/** Replies that the service has not confirmed yet, newest first. They are restored after a restart of the app. */
export const useUnconfirmedReplies = create<Unconfirmed>()(
  persist((): Unconfirmed => ({ replies: [] }), {
    name: "unanswered-replies",
    storage: ownedStorage("user", { ...stored, getItem: readWithShop }),
    // Replies with a picture are not saved, because the picture's file may be gone after a restart.
    partialize: ({ replies }) => ({ replies: replies.filter(({ local }) => !local.retry.image) }),
    merge: (saved) => ({
      replies: (readSaved(saved)?.replies ?? [])
        .filter(({ createdAt }) => Date.now() - Date.parse(createdAt) < KEPT_MS)
        .map(asFailed),
    }),
  }),
);

clearOnSwitch("user", () => useUnconfirmedReplies.setState({ replies: [] }));
// `sendReply` records no failures after a switch, so replies in flight would stay "sending" indefinitely.
clearOnSwitch("business", () =>
  useUnconfirmedReplies.setState(({ replies }) => ({ replies: replies.map(asFailed) })),
);

const without = (clientMessageIds: readonly unknown[]) =>
  useUnconfirmedReplies
    .getState()
    .replies.filter(({ local }) => !clientMessageIds.includes(local.clientMessageId));

export function keepReply(reply: LocalReply) {
  const { currentBusinessId: businessId } = useBusinessStore.getState();
  useUnconfirmedReplies.setState({
    replies: [{ ...reply, businessId }, ...without([reply.local.clientMessageId])],
  });
}

export const forgetReplies = (clientMessageIds: readonly unknown[]) =>
  useUnconfirmedReplies.setState({ replies: without(clientMessageIds) });

/** Returns the thread's unconfirmed replies as a timeline. `useThread` merges them with the first response. */
export function unconfirmedIn(conversationId: number): CachedTimeline {
  const { currentBusinessId } = useBusinessStore.getState();
  const items = useUnconfirmedReplies
    .getState()
    .replies.filter(
      (reply) => reply.conversationId === conversationId && reply.businessId === currentBusinessId,
    )
    .map((message) => ({ kind: "message" as const, message }));
  return { pages: [{ items, nextCursor: null, hasMore: false }], pageParams: [] };
}
