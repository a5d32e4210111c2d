/*
 * Runs the inbox's hooks, cache and socket against a local service, and checks what both the user
 * and the customer end up with. Tests prepare the service's next answer for a path with
 * `service.next`, act through the mounted hooks, and then compare the screen's items with the
 * service's own records. The socket, the query client and the store of unconfirmed replies are
 * shared by the whole module, so each test must leave them empty for the next.
 */
import { act, cleanup, waitFor } from "@testing-library/react";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { UNREAD_FILTERS } from "@/domain/inbox/records";
import { productCard } from "../../../local-service/inbox/cards";
import { addMessage, change } from "../../../local-service/inbox/changes";
import { inboxOf } from "../../../local-service/inbox/records";
import { MAIN_SHOP, SECOND_SHOP } from "../../../local-service/sample/people";
import { connectSockets } from "../../../test/chat-socket";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { connectUploads } from "../../../test/uploads";
import { resync, startConversationSync } from "./conversation-sync";
import { useInboxList } from "./inbox-queries";
import { conversationKeys } from "./query-keys";
import { useUnconfirmedReplies } from "./unconfirmed-replies";
import { useSendMessage } from "./use-send-message";
import { useThread } from "./use-thread";
import { announceViewing } from "./viewing-presence";

const { service, signIn, calls } = startService();
const network = connectSockets(service);
const uploads = connectUploads(service);
const ID = 300;
const ME = 1;
const MESSAGES = `/v0/conversations/${ID}/messages`;
/**
 * A function, because `service.enter` runs in `beforeEach`, after these constants are set.
 */
const place = () => service.at(MAIN_SHOP);
const conversation = (id = ID) => {
  const found = inboxOf(place()).conversations.find(({ summary }) => summary.id === id);
  if (!found) throw new Error(`no conversation ${id}`);
  return found;
};
/**
 * Counts in the service's records and not in the cache, so a duplicate that the screen hides would
 * still be found.
 */
const received = (text: string) =>
  conversation().items.filter((item) => item.kind === "message" && item.message.text === text).length;

beforeEach(async () => {
  service.enter("sample shop");
  inboxOf(place()).pace = null;
  for (const level of ["log", "warn", "error"] as const)
    jest.spyOn(console, level).mockImplementation(() => {});
  await signIn("owner");
});
// Without this, a cached thread, a failed reply or an open connection would carry over into the
// next test.
afterEach(() => {
  chatWebSocket.disconnect();
  queryClient.clear();
  useUnconfirmedReplies.setState({ replies: [] });
  network.cut();
});

/**
 * Mounts the thread and its sender together, as they share the cached timeline, and waits for the
 * first load. The returned helpers read `screen.current` when called, because each render replaces
 * it.
 */
async function openThread() {
  const screen = mountHook(() => ({ thread: useThread(ID), sender: useSendMessage(ID, ME) }));
  await waitFor(() => expect(screen.current.thread.isSuccess).toBe(true));
  return {
    screen,
    sender: () => screen.current.sender,
    /** The newest messages, as text and status: "sending" or "failed" for a local copy, else the delivery status. */
    shown: (count: number) =>
      screen.current.thread.items
        .flatMap((item) => (item.kind === "message" ? [item.message] : []))
        .slice(0, count)
        .map(({ text, local, deliveryStatus }) => [text, local?.state ?? deliveryStatus]),
    // The thread starts with its newest item, so a reply that has just failed is the first one.
    // Throws if that item has no local copy, instead of letting a test go on with the wrong
    // message.
    failed: () => {
      const [item] = screen.current.thread.items;
      if (item?.kind !== "message" || !item.message.local) throw new Error("nothing failed");
      return item.message.local;
    },
  };
}

test("a reply whose answer got lost is tried again and reaches the customer once", async () => {
  const { sender, shown, failed, screen } = await openThread();
  // The service handles the request, but the sender never gets the answer and has to treat the
  // reply as failed.
  service.next(MESSAGES, { lost: true });
  await act(async () => expect(await sender().sendNew("سلام")).toBe(false));
  expect(shown(1)).toEqual([["سلام", "failed"]]);

  // `retry` carries the `clientMessageId` of the first attempt, by which the service recognizes
  // the reply. That is why `received` stays at 1.
  await act(async () => expect(await sender().send(failed().retry)).toBe(true));
  // The second row is an older message of the sample data. It shows that the local copy was
  // replaced and does not stand beside the service's copy.
  expect(shown(2)).toEqual([
    ["سلام", "PENDING"],
    ["اگر امروز سفارش بدهم، تا پنجشنبه می‌رسد؟", "DELIVERED"],
  ]);
  expect(received("سلام")).toBe(1);

  service.next(MESSAGES, { refuse: "مشتری مسدود است" });
  await act(async () => expect(await sender().sendNew("دوباره")).toBe(false));
  // A fetched timeline does not contain the refused reply. The refetch must keep the local copy,
  // together with the reason for the refusal.
  await act(async () => void (await screen.current.thread.refetch()));
  expect(failed().error).toBe("مشتری مسدود است");
});

test("a reply that an earlier version of the app could not send still waits after the update", async () => {
  // This stored form has neither a `state` in `local` nor a `businessId` in the reply; the shop
  // appears only in `owner`. The reply must still be shown as failed.
  const local = { clientMessageId: "a", retry: { clientMessageId: "a", text: "سلام" } };
  const reply = { conversationId: ID, text: "سلام", createdAt: new Date().toISOString(), local };
  const kept = { state: { replies: [reply] }, version: 0, owner: `${ME}/${MAIN_SHOP}` };
  localStorage.setItem("unanswered-replies", JSON.stringify(kept));
  // The store was created on import, before the entry was written to `localStorage`, so it has to
  // read it again.
  await useUnconfirmedReplies.persist.rehydrate();
  const { shown } = await openThread();
  expect(shown(1)).toEqual([["سلام", "failed"]]);
});

test("a reply that is refused after the shop was changed waits in its own", async () => {
  const { sender } = await openThread();
  service.next(MESSAGES, { refuse: "مشتری مسدود است" });
  // The promise is awaited only after the switch, so the refusal arrives while another shop is
  // current. The reply must keep the shop in which it was written.
  await act(async () => {
    const sending = sender().sendNew("سلام");
    useBusinessStore.setState({ currentBusinessId: SECOND_SHOP });
    await sending;
  });
  expect(useUnconfirmedReplies.getState().replies).toMatchObject([{ text: "سلام", businessId: MAIN_SHOP }]);
});

test("two presses to send a message again give the customer one more copy", async () => {
  const { sender, screen } = await openThread();
  await act(() => sender().sendNew("سلام"));
  const [item] = screen.current.thread.items;
  if (item?.kind !== "message") throw new Error("no message");
  // Both calls start in the same tick, before a render could disable a button, so the sender
  // itself has to turn down the second. `Promise.all` keeps the order of the calls, hence [true,
  // false].
  const presses = () => Promise.all([1, 2].map(() => sender().resendAsNew(item.message)));
  await act(async () => expect(await presses()).toEqual([true, false]));
  // The original and one copy.
  expect(received("سلام")).toBe(2);
});

test("an image that went up is not uploaded again, and no message goes without it", async () => {
  const { sender, failed } = await openThread();
  const image = { uri: "data:image/png;base64,AAAA", name: "قوری.png", mimeType: "image/png" };
  // Counts the attempts to send a message, including refused ones, which `received` would not
  // show.
  const posts = () => calls().filter((call) => call === `POST ${MESSAGES}`).length;
  const before = posts();
  service.next("/v0/assets/upload", { refuse: "بعداً" });
  await act(async () => expect(await sender().sendNew(null, image)).toBe(false));
  // The upload was refused, so not even a request for the message may go out.
  expect(posts()).toBe(before);

  uploads.sent.length = 0;
  // The first retry uploads the image, but then the message is refused. The second has to reuse
  // that upload, so one entry in `uploads.sent` covers both.
  service.next(MESSAGES, { refuse: "بعداً" });
  await act(async () => expect(await sender().send(failed().retry)).toBe(false));
  await act(async () => expect(await sender().send(failed().retry)).toBe(true));
  expect(uploads.sent).toHaveLength(1);
});

test("product cards reach the customer once, however often the answer gets lost", async () => {
  const { sender } = await openThread();
  const cards = () =>
    conversation().items.filter((item) => item.kind === "message" && item.message.payload?.productCard)
      .length;
  const address = `/v0/conversations/${ID}/product-cards`;
  service.next(address, { lost: true });
  // The first call fails for the sender, although the service has added the card. The second has
  // the same contents, so it reuses the key and adds nothing.
  await act(async () => {
    await expect(sender().sendProductCards([10])).rejects.toThrow();
    await sender().sendProductCards([10]);
  });
  expect(cards()).toBe(1);
  // The call before succeeded, which ends that attempt. The same product now gets a new key and is
  // a second message.
  await act(() => sender().sendProductCards([10]));
  expect(cards()).toBe(2);

  // The service sends the product card, but its response is lost. `resendAsNew` must still use a new idempotency key.
  service.next(address, { lost: true });
  await act(() => expect(sender().sendProductCards([10])).rejects.toThrow());
  // The service keeps its items oldest first, unlike the thread on the screen, so the card just
  // sent is the last one.
  const last = conversation().items.at(-1);
  if (last?.kind !== "message") throw new Error("no message");
  await act(async () => expect(await sender().resendAsNew(last.message)).toBe(true));
  // Two from before, one whose answer was lost, and one from `resendAsNew`. With the key of the
  // lost attempt, it would stay at 3.
  expect(cards()).toBe(4);
});

test("product cards are sent again as cards, together with their text", async () => {
  const { sender } = await openThread();
  // Added directly to the service's records, as one message that has both cards and a text. The
  // empty array drops a product for which there is no card.
  const message = addMessage(place(), conversation(), {
    direction: "OUTBOUND",
    text: "این دو موجودند",
    payload: { productCards: [10, 11].flatMap((id) => productCard(place(), id) ?? []) },
  });
  await act(async () => expect(await sender().resendAsNew(message)).toBe(true));
  // Sending it again makes two messages out of one, the cards first and then the text.
  const sent = conversation().items.slice(-2);
  expect(sent).toMatchObject([
    { message: { payload: { productCards: [{ variantId: 10 }, { variantId: 11 }] } } },
    { message: { text: message.text } },
  ]);
});

/**
 * Rows stay listed whether read or not, and leave once their status is no longer "OPEN".
 */
const WAITING = { ...UNREAD_FILTERS, unreadOnly: false, statuses: ["OPEN" as const] };

test("lists and threads follow the socket, and catch up after a lost connection", async () => {
  const list = mountHook(() => useInboxList(WAITING));
  const { shown } = await openThread();
  await waitFor(() => expect(list.current.items.length).toBeGreaterThan(0));
  const stop = startConversationSync(queryClient, () => ME);
  await act(() => chatWebSocket.connect());

  // No fetch is requested here: the message has to reach the open thread and the list's preview
  // through the socket.
  await act(async () => void addMessage(place(), conversation(), { text: "زنده" }));
  await waitFor(() => expect(shown(1)).toEqual([["زنده", "DELIVERED"]]));
  expect(list.current.items[0].lastMessagePreview).toBe("زنده");

  // The next two changes happen without a connection, so no event announces them. Only the
  // catching up after the reconnect can bring in the new message and remove conversation 299.
  await act(async () => chatWebSocket.disconnect());
  addMessage(place(), conversation(), { text: "در نبود ما" });
  change(place(), conversation(299), { status: "RESOLVED" });
  await act(() => chatWebSocket.connect());
  await waitFor(() => expect(shown(1)).toEqual([["در نبود ما", "DELIVERED"]]));
  expect(list.current.items.map(({ id }) => id)).not.toContain(299);
  stop();
});

test("what a customer writes while the list and the thread are being opened stands in them", async () => {
  const stop = startConversationSync(queryClient, () => ME);
  await act(() => chatWebSocket.connect());
  // The response is created before the new message, but arrives after the message's WebSocket event.
  const writeMeanwhile = (path: string, text: string) =>
    service.next(path, {
      // Runs when the reply already exists. Adding the message here and returning the reply
      // unchanged makes the fetched data older than the event.
      change: (reply) => {
        addMessage(place(), conversation(), { text });
        return reply;
      },
    });
  writeMeanwhile("/v0/conversations", "سلام");
  const list = mountHook(() => useInboxList(WAITING));
  // The late response overwrites what the event put into the list. `applyInboxUpdate` covers this
  // case by running the update once more after the fetch.
  await waitFor(() => expect(list.current.items[0]?.lastMessagePreview).toBe("سلام"));

  writeMeanwhile(`/v0/conversations/${ID}/timeline`, "هستید؟");
  const { shown } = await openThread();
  expect(shown(2)).toEqual([
    ["هستید؟", "DELIVERED"],
    ["سلام", "DELIVERED"],
  ]);
  stop();
});

test("an opened conversation has what came while the phone was away, though a newer message came live", async () => {
  await openThread();
  // Unmounts the thread but leaves its timeline in the cache. The next message is then written
  // with neither a screen nor a connection to notice it.
  cleanup();
  addMessage(place(), conversation(), { text: "یک" });
  const stop = startConversationSync(queryClient, () => ME);
  await act(() => chatWebSocket.connect());
  const timeline = () => queryClient.getQueryState(conversationKeys.timeline(ID));
  // Connecting marks the cached timeline as out of date. No mounted screen uses it, so the mark
  // stays until something writes to the query.
  await waitFor(() => expect(timeline()?.isInvalidated).toBe(true));
  addMessage(place(), conversation(), { text: "دو" });
  // A write to a query's data clears `isInvalidated`. From here on the flag no longer tells that
  // the first message may be missing, yet opening the thread has to show both.
  await waitFor(() => expect(timeline()?.isInvalidated).toBe(false));

  const { shown } = await openThread();
  await waitFor(() =>
    expect(shown(2)).toEqual([
      ["دو", "DELIVERED"],
      ["یک", "DELIVERED"],
    ]),
  );
  stop();
});

test("messages to one shop stay out of the inbox of another to which the user has switched", async () => {
  const list = mountHook(() => useInboxList(WAITING));
  await waitFor(() => expect(list.current.items.length).toBeGreaterThan(0));
  const before = list.current.items;
  addMessage(place(), conversation(), { text: "تازه" });
  // The delay keeps the resync waiting for its answer while the shop changes.
  service.next("/v0/conversations/changes", { slow: 200 });
  const running = resync(queryClient, ME);
  // Makes sure that the request left for the first shop before the switch.
  await waitFor(() => expect(calls().at(-1)).toContain("/v0/conversations/changes"));
  useBusinessStore.setState({ currentBusinessId: "yas" });
  await running;
  expect(queryClient.getQueryData(conversationKeys.detail(ID))).toBeUndefined();
  // `toBe` compares the array itself, so even a write of equal rows that rebuilt the list would
  // fail.
  expect(list.current.items).toBe(before);
});

test("colleagues hear who looks at a conversation, again after each connection, and when it ends", async () => {
  network.sent.length = 0;
  const stop = announceViewing(ID, () => {});
  const heard = () => network.sentOf("CONVERSATION_VIEWING").map(({ conversationId }) => conversationId);
  // There is no connection yet, so nothing can be sent. The announcement has to wait and go out
  // once the socket connects.
  expect(heard()).toEqual([]);
  await chatWebSocket.connect();
  expect(heard()).toEqual([ID]);
  stop();
  // A null id tells the others that nobody looks at a conversation here any longer.
  expect(heard()).toEqual([ID, null]);
});
