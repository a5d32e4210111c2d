/*
 * Runs the real stores, socket client and run sync against the local service, over a simulated
 * network that can drop, repeat or reorder frames. Each test opens a chat, sends a message and
 * moves the assistant's run on by hand, then compares the live run state, the cached chat and the
 * reported outcomes. The service, the network and the stores are shared between tests, so the
 * setup before each test and the cleanup after it must undo what a test changes. Since frames
 * arrive asynchronously, a test has to wait with `quiet` before it checks their effect.
 */
import { QueryObserver } from "@tanstack/react-query";
import { waitFor } from "@testing-library/react";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import { followSession } from "@/core/live/follow-session";
import { useLiveStore } from "@/core/live/live-store";
import { useProductDataStore } from "@/core/product-data-store";
import { queryClient } from "@/core/query-client";
import { logoutFromAuthStore, useAuthStore } from "@/core/session/auth-store";
import type { ChatDetail } from "@/domain/assistant/chat-records";
import { runIn } from "../../../../local-service/assistant/conversation";
import { assistantOf } from "../../../../local-service/assistant/records";
import { catalogOf } from "../../../../local-service/catalog/records";
import { MAIN_SHOP } from "../../../../local-service/sample/people";
import { connectSockets } from "../../../../test/chat-socket";
import { startService } from "../../../../test/service";
import { chatApi } from "../chats/api";
import { chatKeys } from "../chats/chat-keys";
import { onChatRunOutcome, type RunOutcome } from "./run-outcomes";
import { createChatRunSync, startChatRunSync } from "./run-sync";
import { answerInteraction, cancelStream, sendMessage } from "./send-message";
import { useChatStreamStore } from "./stream-store";

const { service, signIn } = startService();
const network = connectSockets(service);
/**
 * Looked up on each call, so the tests read and change the service's current records.
 */
const place = () => service.at(MAIN_SHOP);
const live = (chatId: number) => useChatStreamStore.getState().getChatState(chatId);
const cached = (chatId: number) => queryClient.getQueryData<ChatDetail>(chatKeys.detail(String(chatId)));

/** Waits until all frames in flight have arrived. */
const quiet = () => new Promise((done) => setTimeout(done, 5));

let outcomes: RunOutcome[];
let stop: (() => void)[];

async function openChat() {
  const userId = useAuthStore.getState().user?.id ?? 0;
  const { id } = await chatApi.createChat({ userId, title: "گفتگوی جدید" });
  // Puts the chat into the cache, because title events change only a chat that is already there.
  await queryClient.fetchQuery({
    queryKey: chatKeys.detail(String(id)),
    queryFn: () => chatApi.getChat(String(id)),
  });
  return id;
}

/** Runs the assistant's answer to its end, or only for the given number of steps. */
async function letAnswer(chatId: number, steps = Number.POSITIVE_INFINITY) {
  const run = runIn(place(), chatId);
  // Without a step count the loop ends when the run is over. If the chat has no run, nothing is
  // stepped.
  for (let step = 0; step < steps && run && !run.isOver; step += 1) run.step();
  await quiet();
}

beforeEach(async () => {
  service.enter("sample shop");
  assistantOf(place()).pace = null;
  network.isDown = false;
  // `carry` maps a frame to the frames that are delivered in its place: an empty list loses it,
  // and a longer one repeats it. Here each frame passes unchanged.
  network.carry = (frame) => [frame];
  network.sent.length = 0;
  outcomes = [];
  for (const level of ["log", "warn"] as const) jest.spyOn(console, level).mockImplementation(() => {});
  await signIn("owner");
  // The listeners start after the sign-in, so `followSession` finds a signed-in user at once.
  stop = [
    startChatRunSync(queryClient),
    onChatRunOutcome((outcome) => outcomes.push(outcome)),
    followSession(),
  ];
  await quiet();
});

afterEach(async () => {
  // The session is cleared while the listeners still run, so that they can react to the sign-out
  // before they are stopped.
  await useAuthStore.getState().clearAuthState();
  for (const end of stop) end();
  await quiet();
  queryClient.clear();
  // Also gives `Date.now` back its real clock after the tests that move the time.
  jest.restoreAllMocks();
});

test("an answer arrives whole, however the network mixes up its events", async () => {
  const chatId = await openChat();
  let held: { type: string } | undefined;
  network.carry = (frame) => {
    if (frame.type !== "TEXT_DELTA") return [frame];
    // Swaps each pair of deltas, and delivers every delta twice.
    const arrived = held ? [frame, held, frame, held] : [];
    // The first delta of a pair is held and nothing is delivered. With deltas 0 and 1, the second
    // call delivers 1, 0, 1, 0.
    held = held ? undefined : frame;
    return arrived;
  };
  expect(await sendMessage(chatId, "سلام")).toBe(true);
  await quiet();
  // The run is stopped midway to compare the text while it is still streaming. No delta may be
  // held back at this point, or the live text would be shorter than the written one.
  await letAnswer(chatId, 9);
  const written = runIn(place(), chatId)?.message.content ?? "";
  expect(live(chatId)?.partialText).toBe(written);
  // Two empty texts would also be equal, so this makes sure that something was written.
  expect(written).not.toBe("");

  await letAnswer(chatId);
  expect(cached(chatId)?.messages.map(({ role }) => role)).toEqual(["USER", "AI"]);
  expect(cached(chatId)?.title).toBe("سلام");
  // Once the answer is in the cached messages, the live text is emptied, so it is not shown twice.
  expect(live(chatId)).toMatchObject({ isStreaming: false, pendingSend: null, partialText: "" });
  expect(outcomes).toMatchObject([{ type: "completed", chatId }]);
});

test("after a lost connection the answer goes on where it was", async () => {
  const chatId = await openChat();
  await sendMessage(chatId, "سلام");
  await quiet();
  await letAnswer(chatId, 5);
  network.cut();
  // These five steps happen while the socket is cut, so their events can reach the chat only
  // through the reconnect.
  await letAnswer(chatId, 5);
  expect(useLiveStore.getState()).toEqual({ isConnected: false, reconnecting: true });

  await chatWebSocket.ensureConnected();
  await quiet();
  // Equality shows both that the missed part was added and that the part from before the cut was
  // not repeated.
  expect(live(chatId)?.partialText).toBe(runIn(place(), chatId)?.message.content);
  await letAnswer(chatId);
  expect(outcomes).toMatchObject([{ type: "completed" }]);
});

test("an answer that ended while the phone was away is fetched", async () => {
  const chatId = await openChat();
  await sendMessage(chatId, "سلام");
  await quiet();
  network.cut();
  // The run ends without the phone hearing of it, so the outcome below can come only from what the
  // server says after the reconnect.
  await letAnswer(chatId);
  await chatWebSocket.ensureConnected();
  await quiet();
  expect(live(chatId)?.isStreaming).toBe(false);
  expect(outcomes).toEqual([{ type: "completed", chatId }]);
  // No screen observes this query, so invalidating it only marks it. The fetch happens when the
  // chat is next shown.
  expect(queryClient.getQueryState(chatKeys.detail(String(chatId)))?.isInvalidated).toBe(true);
});

test("a category that the assistant creates can be chosen for a product", async () => {
  const categories = () => useProductDataStore.getState().categories.map(({ name }) => name);
  await useProductDataStore.getState().loadData();
  const known = catalogOf(place()).categories;
  // Added to the service after the store has loaded, so the store can learn of it only by loading
  // again.
  known.push({ ...known[0], id: 900, name: "گلدان" });
  expect(categories()).not.toContain("گلدان");
  const chatId = await openChat();
  await sendMessage(chatId, "فروش امروز");
  await quiet();
  await letAnswer(chatId);
  // The reload is a request of its own and may end later than `quiet`, so the check is repeated
  // until it passes.
  await waitFor(() => expect(categories()).toContain("گلدان"));
});

test("what failed without a connection comes with the next one", async () => {
  const ask = jest.fn().mockRejectedValueOnce(new Error("no connection")).mockResolvedValue("sales of today");
  // Without retries, a second call can come only from the new connection and not from the query
  // itself.
  const screen = new QueryObserver(queryClient, { queryKey: ["sales"], queryFn: ask, retry: false });
  // The subscription starts the first fetch, which fails, and keeps the query active so that it
  // can be refetched.
  const close = screen.subscribe(() => {});
  network.cut();
  await quiet();
  expect(screen.getCurrentResult().isError).toBe(true);
  await chatWebSocket.ensureConnected();
  await quiet();
  expect(screen.getCurrentResult().data).toBe("sales of today");
  close();
});

test("a message that the server does not take is sent three times and then given up", async () => {
  const chatId = await openChat();
  // This watchdog is called by hand, so the test decides at which mocked time each check takes
  // place.
  const { watchdog } = createChatRunSync(queryClient);
  assistantOf(place()).mood = "is silent";
  const begin = Date.now();
  await sendMessage(chatId, "سلام");
  // The times count from the first send. Over these six checks the message goes out two more
  // times, which makes three, and it is not yet given up at 44 seconds.
  for (const seconds of [5, 11, 16, 22, 33, 44]) {
    jest.spyOn(Date, "now").mockReturnValue(begin + seconds * 1000);
    watchdog();
  }
  expect(network.sentOf("SEND_MESSAGE")).toHaveLength(3);
  // All three carry the same id, by which the server can recognise the repeats.
  expect(new Set(network.sentOf("SEND_MESSAGE").map(({ clientMessageId }) => clientMessageId)).size).toBe(1);
  expect(outcomes).toEqual([]);
  // At 46 seconds the next check gives up: the pending send is cleared and one failure is
  // reported.
  jest.spyOn(Date, "now").mockReturnValue(begin + 46_000);
  watchdog();
  expect(live(chatId)?.pendingSend).toBeNull();
  expect(outcomes).toMatchObject([{ type: "failed", chatId }]);
});

test("a message whose receipt got lost is answered once", async () => {
  const chatId = await openChat();
  // The message goes out, but no frame of the server comes back, so the chat cannot know that it
  // was taken.
  network.carry = () => [];
  await sendMessage(chatId, "سلام");
  await quiet();
  network.carry = (frame) => [frame];
  network.cut();
  await chatWebSocket.ensureConnected();
  await quiet();
  await letAnswer(chatId);
  // One question and one answer. If the resent message had been taken as new, there would be more.
  expect(cached(chatId)?.messages).toHaveLength(2);
  expect(outcomes).toMatchObject([{ type: "completed" }]);
});

/**
 * Imitates a restart of the app: the connection and the memory are lost, and the saved state is
 * loaded again.
 */
async function restart() {
  const { name = "", storage } = useChatStreamStore.persist.getOptions();
  const saved = await storage?.getItem(name);
  network.cut();
  // Emptying the store also overwrites the storage, so the saved state is read before this and
  // written back after it.
  useChatStreamStore.setState({ chats: {} });
  await storage?.setItem(name, saved as never);
  await useChatStreamStore.persist.rehydrate();
}

test("what was pressed long before a restart does not go out by itself", async () => {
  const chatId = await openChat();
  network.carry = () => [];
  await sendMessage(chatId, "این محصول را غیرفعال کن");
  network.carry = (frame) => [frame];
  // Forgets the first send, so that only what goes out after the restart is counted.
  network.sent.length = 0;
  // 46 seconds is past the time at which an unconfirmed message is given up.
  jest.spyOn(Date, "now").mockReturnValue(Date.now() + 46_000);
  await restart();
  await chatWebSocket.ensureConnected();
  await quiet();
  expect(network.sentOf("SEND_MESSAGE")).toEqual([]);
});

test("after a restart a run is asked for from its start", async () => {
  const chatId = await openChat();
  await sendMessage(chatId, "سلام");
  await quiet();
  await letAnswer(chatId, 6);
  await restart();
  // Events had arrived before the restart, but the cursor is back at 0 because the text is not
  // restored with the run.
  expect(live(chatId)).toMatchObject({ restored: true, isStreaming: true, lastEventSeq: 0 });

  await chatWebSocket.ensureConnected();
  await quiet();
  // Both cursors are 0, so the server is asked for the whole answer and the text can be rebuilt
  // from its first delta.
  expect(network.sentOf("RESUME_STREAM").at(-1)).toMatchObject({ chatId, lastSeq: 0, lastPosition: 0 });
  expect(live(chatId)?.partialText).toBe(runIn(place(), chatId)?.message.content);
});

test("a question stays open after the run and its answer goes on", async () => {
  const chatId = await openChat();
  await sendMessage(chatId, "این محصول را غیرفعال کن");
  await quiet();
  await letAnswer(chatId);
  // Read after the run is over: the end of the run must not remove the open question.
  const question = live(chatId)?.pendingInteraction;
  expect(question?.interaction.kind).toBe("confirm");
  // Only narrows the type, because the expectation above already fails without a question.
  if (!question) return;

  const { messageId, interaction } = question;
  const answer = { kind: "confirm", selectedValues: ["decline"] };
  expect(await answerInteraction(chatId, messageId, interaction.interactionId, answer)).toBe(true);
  await quiet();
  await letAnswer(chatId);
  expect(live(chatId)?.pendingSend).toBeNull();
  expect(cached(chatId)?.messages.at(-1)?.content).toBe("باشد، چیزی را تغییر ندادم.");
});

describe("the answer to a question", () => {
  async function ask() {
    const chatId = await openChat();
    await sendMessage(chatId, "این محصول را غیرفعال کن");
    await quiet();
    await letAnswer(chatId);
    // The defaults only satisfy the types. In these tests the question exists by now.
    const { messageId = 0, interaction } = live(chatId)?.pendingInteraction ?? {};
    const questionId = interaction?.interactionId ?? "";
    const answer = (value: string) =>
      answerInteraction(chatId, messageId, questionId, { kind: "confirm", selectedValues: [value] });
    return { chatId, questionId, answer };
  }

  test("goes out once, whatever is pressed while the connection is awaited", async () => {
    const { chatId, questionId, answer } = await ask();
    network.cut();
    // Both presses happen while the connection is cut. Both report success, but only the first is
    // sent, so "accept" is the recorded answer.
    expect(await Promise.all([answer("accept"), answer("decline")])).toEqual([true, true]);
    expect(network.sentOf("INTERACTION_RESPONSE")).toHaveLength(1);
    expect(live(chatId)?.answeredInteractions[questionId]).toMatchObject({ selectedValues: ["accept"] });
  });

  test("does not count when the server refuses it", async () => {
    const { chatId, questionId, answer } = await ask();
    // The service no longer knows the chat, so it refuses the answer.
    assistantOf(place()).chats = [];
    await answer("accept");
    await quiet();
    // The answer is taken back and the error is kept under the question's id, so the question can
    // be answered again.
    expect(live(chatId)).toMatchObject({
      answeredInteractions: {},
      interactionErrors: { [questionId]: "پاسخ ارسال نشد. دوباره بفرستید." },
    });
  });
});

test("a stopped answer ends without an error and keeps what was written", async () => {
  const chatId = await openChat();
  await sendMessage(chatId, "سلام");
  await quiet();
  await letAnswer(chatId, 5);
  expect(cancelStream(chatId)).toBe(true);
  await quiet();
  // The error is null because the user stopped the run, which sets this apart from an answer that
  // broke off.
  expect(outcomes).toEqual([{ type: "failed", chatId, error: null }]);
  expect(cached(chatId)?.messages.at(-1)).toMatchObject({ stoppedByUser: true });
});

test("an answer that breaks off says so, and what had arrived stays", async () => {
  const chatId = await openChat();
  assistantOf(place()).mood = "fails";
  await sendMessage(chatId, "سلام");
  await quiet();
  await letAnswer(chatId);
  const error = "دستیار نتوانست پاسخ را کامل کند.";
  expect(live(chatId)).toMatchObject({ error, messageStatus: "FAILED", isStreaming: false });
  // Unlike after a completed answer, the live text is kept.
  expect(live(chatId)?.partialText).not.toBe("");
  expect(outcomes).toEqual([{ type: "failed", chatId, error }]);
});

describe("another user on the same phone", () => {
  // Logs in over the existing session, without a sign-out in between.
  const signInDirectly = () => {
    const { token, expiresAt, userData } = service.session("cashier");
    return useAuthStore.getState().login(token, expiresAt, { ...userData, role: "ADMIN" });
  };

  test.each([
    [
      "after a sign-out",
      async () => {
        await logoutFromAuthStore();
        await signInDirectly();
      },
    ],
    ["signed in by the web panel", signInDirectly],
  ])("%s has a socket of their own and sends nothing that the last one wrote", async (_, change) => {
    const chatId = await openChat();
    // The message stays unconfirmed, so it is still waiting to be resent when the user changes.
    assistantOf(place()).mood = "is silent";
    await sendMessage(chatId, "پیام نرگس");
    network.sent.length = 0;
    await change();
    await quiet();
    expect(network.openSockets()).toBe(1);
    // The service sees one client, and it belongs to the new user. The previous user's socket is
    // gone.
    expect([...service.shop.clients].map(({ session }) => session.personId)).toEqual([
      service.session("cashier").userData.id,
    ]);
    // A ping is all that goes out: neither the old message nor a request to resume its run.
    expect(network.sent).toEqual([{ type: "PING" }]);
    expect(live(chatId)).toBeNull();
  });

  test("is not met by a connection that was still being opened at the sign-out", async () => {
    // Closes the socket from the setup, so that `connect` has to open a new one.
    chatWebSocket.disconnect();
    const attempt = chatWebSocket.connect();
    // Not awaited, so the sign-out starts while the connection is still being opened.
    void useAuthStore.getState().clearAuthState();
    await expect(attempt).rejects.toThrow("Client disconnect");
    await quiet();
    expect(network.openSockets()).toBe(0);
  });
});
