import AsyncStorage from "@react-native-async-storage/async-storage";
import { renderHook, waitFor } from "@testing-library/react";
import { chatWebSocket } from "@/core/live/chat-web-socket";
import { followSession } from "@/core/live/follow-session";
import { queryClient } from "@/core/query-client";
import { useAuthStore } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import type { MessageMetadata } from "@/domain/assistant/chat-records";
import { runIn } from "../../../../local-service/assistant/conversation";
import { assistantOf } from "../../../../local-service/assistant/records";
import { MAIN_SHOP, SECOND_SHOP } from "../../../../local-service/sample/people";
import { connectSockets } from "../../../../test/chat-socket";
import { startService } from "../../../../test/service";
import { connectUploads } from "../../../../test/uploads";
import { chatApi } from "../chats/api";
import { startChatRunSync } from "../connection/run-sync";
import { answerInteraction } from "../connection/send-message";
import { useChatStreamStore } from "../connection/stream-store";
import { useVoiceSendStore } from "../voice/voice-send-store";
import { isAnswerTaken, sendTyped, useOutboxStore } from "./outbox";
import { useShownMessages } from "./use-shown-messages";
import { startVoiceSender } from "./voice-sender";

const { service, signIn } = startService();
const network = connectSockets(service);
const uploads = connectUploads(service);
const place = () => service.at(MAIN_SHOP);
const quiet = () => new Promise((done) => setTimeout(done, 5));
const sentTexts = () => network.sentOf("SEND_MESSAGE").map(({ content }) => content);
const waiting = () =>
  useOutboxStore
    .getState()
    .entries.filter(({ state }) => state === "waiting")
    .map(({ text }) => text);
const shown = () => useOutboxStore.getState().entries.map(({ text }) => text);

let stop: (() => void)[];
let chatId: number;

async function letAnswer() {
  const run = runIn(place(), chatId);
  while (run && !run.isOver) run.step();
  await quiet();
}

beforeEach(async () => {
  service.enter("sample shop");
  assistantOf(place()).pace = null;
  network.sent.length = 0;
  network.isDown = false;
  uploads.isDown = false;
  for (const level of ["log", "warn"] as const) jest.spyOn(console, level).mockImplementation(() => {});
  const { userData } = await signIn("owner");
  stop = [startChatRunSync(queryClient), followSession()];
  await quiet();
  chatId = (await chatApi.createChat({ userId: userData.id, title: "گفتگو" })).id;
});
afterEach(async () => {
  await useAuthStore.getState().clearAuthState();
  for (const end of stop) end();
  await quiet();
  jest.restoreAllMocks();
});

test("a second message waits until the answer to the first has ended", async () => {
  const first = sendTyped(chatId, { text: "یک" }, 0);
  const second = sendTyped(chatId, { text: "دو" }, 0);
  expect(await first).toBe("taken");
  expect(sentTexts()).toEqual(["یک"]);
  expect(shown()).toEqual(["یک", "دو"]);
  expect(waiting()).toEqual(["دو"]);
  await letAnswer();
  expect(await second).toBe("taken");
  expect(sentTexts()).toEqual(["یک", "دو"]);
  expect(waiting()).toEqual([]);
});

test.each([
  ["without a connection", "unreachable"],
  ["to a chat that is gone", "refused"],
])("a message %s is taken off the screen again", async (_, result) => {
  if (result === "refused") assistantOf(place()).chats = [];
  else {
    network.isDown = true;
    network.cut();
  }
  expect(await sendTyped(chatId, { text: "یک" }, 0)).toBe(result);
  expect(shown()).toEqual([]);
});

test("a message that has no composer to go back to is kept for another try", async () => {
  network.isDown = true;
  network.cut();
  expect(await sendTyped(chatId, { text: "یک" }, 0, () => false)).toBe("unreachable");
  expect(useOutboxStore.getState().entries).toMatchObject([{ text: "یک", state: "unsent" }]);
});

test("a message that waited when the app was closed is kept for another try", async () => {
  await sendTyped(chatId, { text: "یک" }, 0);
  void sendTyped(chatId, { text: "دو" }, 0);
  const { name = "" } = useOutboxStore.persist.getOptions();
  const stored = (await AsyncStorage.getItem(name)) ?? "";
  // Signing out stops the pending sends, as closing the app would.
  await useAuthStore.getState().clearAuthState();
  await signIn("owner");
  await AsyncStorage.setItem(name, stored);
  await useOutboxStore.persist.rehydrate();
  expect(useOutboxStore.getState().entries).toMatchObject([{ text: "دو", state: "unsent" }]);
});

const WITH_A_QUESTION = { text: "یک محصول را غیرفعال کن" };

async function letAsk() {
  await letAnswer();
  const asked = useChatStreamStore.getState().getChatState(chatId)?.pendingInteraction;
  if (!asked) throw new Error("no question");
  return asked;
}

test("a message that waits goes out after the answer to a question that came meanwhile", async () => {
  await sendTyped(chatId, WITH_A_QUESTION, 0);
  const next = sendTyped(chatId, { text: "دو" }, 0);
  const { messageId, interaction } = await letAsk();
  const answer = { kind: interaction.kind, selectedValues: ["decline"] };
  expect(await answerInteraction(chatId, messageId, interaction.interactionId, answer)).toBe(true);
  await quiet();
  expect(waiting()).toEqual(["دو"]);
  await letAnswer();
  expect(await next).toBe("taken");
  expect(sentTexts()).toHaveLength(2);
});

test("what is typed for a question that was answered elsewhere goes back to its composer", async () => {
  await sendTyped(chatId, WITH_A_QUESTION, 0);
  const { messageId, interaction } = await letAsk();
  const answer = { kind: interaction.kind, selectedValues: ["decline"] };
  const { metadata } = runIn(place(), chatId)?.message ?? {};
  Object.assign((metadata as MessageMetadata).interaction ?? {}, { answer });
  expect(await answerInteraction(chatId, messageId, interaction.interactionId, answer)).toBe(true);
  expect(await isAnswerTaken(chatId, interaction.interactionId)).toBe(false);
});

test.each([
  ["user", () => useAuthStore.getState().clearAuthState()],
  ["shop", () => useBusinessStore.setState({ currentBusinessId: SECOND_SHOP })],
])("a waiting message does not outlast its %s", async (_, change) => {
  await sendTyped(chatId, { text: "یک" }, 0);
  const second = sendTyped(chatId, { text: "دو" }, 0);
  await change();
  await letAnswer();
  expect(await second).toBe("refused");
  expect(sentTexts()).toEqual(["یک"]);
});

function sendVoices(...ids: string[]) {
  const sends = ids.map((id) => [id, { id, chatId, transcript: id, status: "ready", attachments: [] }]);
  useVoiceSendStore.setState({ sends: Object.fromEntries(sends) });
  return quiet();
}

test("a voice message that is sent again, though only its confirmation was lost, arrives once", async () => {
  stop.push(startVoiceSender());
  for (const _ of ["first try", "retry"]) {
    await sendVoices("یک");
    await letAnswer();
  }
  expect(sentTexts()).toEqual(["یک", "یک"]);
  const { messages } = await chatApi.getChat(String(chatId));
  expect(messages.filter(({ content }) => content === "یک")).toHaveLength(1);
});

test("voice messages go out one after the other as soon as they are up, wherever the user is", async () => {
  stop.push(startVoiceSender());
  await sendVoices("یک", "دو");
  expect(sentTexts()).toEqual(["یک"]);
  await letAnswer();
  expect(sentTexts()).toEqual(["یک", "دو"]);
  expect(Object.values(useVoiceSendStore.getState().sends).map(({ status }) => status)).toEqual([
    "sent",
    "sent",
  ]);
});

test("a voice message recorded without a connection begins its chat when that returns, whatever is on show", async () => {
  stop.push(startVoiceSender());
  uploads.isDown = true;
  network.isDown = true;
  network.cut();
  service.next("/v0/chats", { lost: true });
  const { id } = useVoiceSendStore.getState().start({
    chatId: null,
    uri: "data:audio/m4a;base64,AAAA",
    fileName: "voice.m4a",
    mimeType: "audio/m4a",
    durationMs: 4200,
    waveform: [],
  });
  const send = () => useVoiceSendStore.getState().sends[id];
  await waitFor(() => expect(send()).toMatchObject({ awaitingConnection: true, chatId: null }));

  uploads.isDown = false;
  network.isDown = false;
  await chatWebSocket.ensureConnected();
  await waitFor(() => expect(send().status).toBe("sent"));
  expect(network.sentOf("SEND_MESSAGE")).toMatchObject([
    { chatId: send().chatId, content: "فروش این هفته چقدر بود؟", assetIds: [expect.any(String)] },
  ]);
});

test("stored messages take the place of the sent ones, one for one", async () => {
  const { messages } = await chatApi.getChat(String(chatId));
  const stored = ([id, content]: [string, string]) => ({
    ...messages[0],
    id: Number(id),
    role: "USER" as const,
    content,
  });
  /** Returns the ids left in the outbox after loading the chat with each of `reads` (texts by id) in turn. */
  const left = (sent: string[], ...reads: Record<number, string>[]) => {
    const send = (text: string, place: number) => ({ id: place + 1, text, chatId, afterId: 10 });
    const entries = sent.map((text, place) => ({ ...send(text, place), state: "sending" as const }));
    useOutboxStore.setState({ entries });
    const { rerender, unmount } = renderHook(
      (read) => useShownMessages(String(chatId), read, { isStreaming: false }),
      { initialProps: [] as typeof messages },
    );
    for (const read of reads) rerender(Object.entries(read).map(stored));
    unmount();
    return useOutboxStore.getState().entries.map(({ id }) => id);
  };
  const twice = ["باز هم", "باز هم"];
  expect(left(twice, {})).toEqual([1, 2]);
  expect(left(twice, { 9: "باز هم" })).toEqual([1, 2]);
  expect(left(twice, { 11: "باز هم" })).toEqual([2]);
  expect(left(twice, { 11: "باز هم", 12: "باز هم" })).toEqual([]);
  // The first message was stored while the connection was down, and is loaded only after the second.
  expect(left(["یک", "دو"], { 12: "دو" }, { 11: "یک", 12: "دو" })).toEqual([]);
});
