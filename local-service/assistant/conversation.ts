/*
 * Turns the frames of a client's socket into runs, each of which streams one answer. A message and
 * the answer to a question both pass `openFor`, which decides whether a new run may start, and end
 * in `begin`, which creates the run and records it. From then on the run sends its own frames
 * through `toUser`, while resuming and cancelling look it up in the same list. Ended runs stay in
 * that list, because resent messages, reconnecting clients and answers to questions still need
 * them.
 */
import type { MessageAsset } from "@/domain/assistant/asset";
import type {
  ClientFrame,
  InteractionResponseFrame,
  SendMessageFrame,
  ServerFrame,
} from "@/domain/assistant/frames";
import { assetOf } from "../files";
import { type Place, records, type SocketClient } from "../shop";
import { answerTo, type Beat } from "./answers";
import type { Chat } from "./chat";
import { addMessage, assistantOf, chatOf } from "./records";
import { Run } from "./run";

/**
 * `clientMessageId` is the key by which `openFor` recognises a resent frame. A refused frame adds
 * no entry, so the client can send it again with the same id.
 */
interface Runs {
  /** Every run so far, the newest last. */
  all: { chatId: number; clientMessageId: string; run: Run }[];
}

export const runsOf = records("assistant-runs", (): Runs => ({ all: [] }));

/**
 * Returns the chat's newest run even if it has ended, so a caller that needs a running one must
 * check `isOver`.
 */
export const runIn = (place: Place, chatId: number) =>
  runsOf(place).all.findLast((one) => one.chatId === chatId)?.run;

/** Handles the frames that a client sends to the assistant. Ignores others, such as `CONVERSATION_VIEWING`. */
export function hear(place: Place, client: SocketClient, frame: ClientFrame) {
  switch (frame.type) {
    case "SEND_MESSAGE":
      return takeMessage(place, client, frame);
    case "INTERACTION_RESPONSE":
      return takeAnswer(place, client, frame);
    case "RESUME_STREAM":
      return resume(place, client, frame);
    case "CANCEL_STREAM":
      return findRun(place, frame)?.cancel();
  }
}

type Refused = Omit<ServerFrame<"STREAM_ERROR">, "type">;

const refuse = (client: SocketClient, fields: Refused) => client.send({ type: "STREAM_ERROR", ...fields });

/**
 * Returns the chat if a new run may start in it. Otherwise sends the client the reason, or for a resent message the
 * state of its run, and returns undefined. If the assistant's `mood` is "is silent", nothing is sent.
 */
function openFor(
  place: Place,
  client: SocketClient,
  { chatId, clientMessageId }: SendMessageFrame | InteractionResponseFrame,
): Chat | undefined {
  if (assistantOf(place).mood === "is silent") return undefined;
  // This comes before the conflict check below. A resent message whose run is still going would
  // otherwise be refused with RUN_CONFLICT because of its own run.
  const known = runsOf(place).all.find((one) => one.clientMessageId === clientMessageId);
  if (known) {
    // The client is resending a message that has already arrived, because it missed the reply.
    const { id: runId, sessionId } = known.run;
    // Repeats the run's first frame, which also had `eventSeq` 1, to this client alone. The
    // snapshot after it carries the progress made since.
    client.send({ type: "STREAM_START", chatId, runId, sessionId, eventSeq: 1, clientMessageId });
    client.send(known.run.snapshot());
    return undefined;
  }
  const chat = chatOf(place, client.session.personId, chatId);
  if (!chat) {
    refuse(client, { chatId, clientMessageId, error: "این گفتگو پیدا نشد." });
    return undefined;
  }
  const running = runIn(place, chatId);
  // A run that waits for an answer counts as over, so the user may also send a new message instead
  // of answering.
  if (running && !running.isOver) {
    const error = "پاسخ قبلی هنوز تمام نشده است.";
    refuse(client, { chatId, clientMessageId, code: "RUN_CONFLICT", runId: running.id, error });
    return undefined;
  }
  return chat;
}

/**
 * The user's message is stored before `begin`, because the run's constructor adds the assistant's
 * message to the same list and the two must stay in that order.
 */
function takeMessage(place: Place, client: SocketClient, frame: SendMessageFrame) {
  const chat = openFor(place, client, frame);
  if (!chat) return;
  const { chatId, content, assetIds = [], clientMessageId } = frame;
  // `assetOf` expects a request context, which a socket frame doesn't have, so one is built from
  // the shop's data and the client's address.
  const asked = { var: place, req: { url: client.address } };
  // Ids without an asset drop out here, so `assets.length` below can be smaller than the number of
  // ids sent.
  const assets = assetIds
    .map((id) => assetOf(asked, id) as MessageAsset | null)
    .filter((asset) => asset !== null);
  const voice = assets.find((asset) => asset.voice)?.voice ?? undefined;
  const userMessage = addMessage(place, chat, { role: "USER", content, assets, voice, voiceId: voice?.id });
  begin(place, client, {
    chat,
    userMessage,
    clientMessageId,
    beats: answerTo(place, content, assets.length),
  });
  // The new message is already in the list, so a count of 1 means it is the user's first. A guided
  // chat keeps the title of its goal.
  if (chat.messages.filter(({ role }) => role === "USER").length === 1 && !chat.goal) {
    chat.title = content.slice(0, 40);
    toUser(place, client, { type: "CHAT_TITLE_UPDATE", chatId, title: chat.title });
  }
}

function takeAnswer(place: Place, client: SocketClient, frame: InteractionResponseFrame) {
  const chat = openFor(place, client, frame);
  if (!chat) return;
  const { chatId, messageId, interactionId, answer, clientMessageId } = frame;
  const run = runIn(place, chatId);
  // The fallback to an empty object covers an unknown `messageId`. In the next line, `typeof null`
  // is also "object", hence the `?.` after `metadata`.
  const { metadata } = chat.messages.find(({ id }) => id === messageId) ?? {};
  const question = typeof metadata === "object" ? metadata?.interaction : undefined;
  if (!run?.onAnswer || question?.interactionId !== interactionId || question.answer) {
    const error = "این پرسش دیگر باز نیست.";
    return refuse(client, { chatId, clientMessageId, code: "INTERACTION_GONE", error });
  }
  // `question` is the object inside the stored message, so this saves the answer in the chat and
  // makes the check above refuse a second one.
  question.answer = answer;
  run.message.status = "COMPLETED";
  begin(place, client, { chat, clientMessageId, beats: run.onAnswer(answer) });
}

/**
 * The part of the run's input that differs between a message and an answer. It is derived from the
 * constructor because `run.ts` doesn't export the interface.
 */
type Beginning = Pick<ConstructorParameters<typeof Run>[0], "chat" | "userMessage" | "clientMessageId"> & {
  beats: Beat[];
};

/**
 * The constructor already sends the first frames, before the run is in the list. The client is
 * used only for its session, so the user's other clients still get the frames after this one has
 * gone.
 */
function begin(place: Place, client: SocketClient, beginning: Beginning) {
  const run = new Run({ place, broadcast: (frame) => toUser(place, client, frame), ...beginning });
  const { chat, clientMessageId } = beginning;
  runsOf(place).all.push({ chatId: chat.id, clientMessageId, run });
}

function resume(place: Place, client: SocketClient, frame: Extract<ClientFrame, { type: "RESUME_STREAM" }>) {
  const run = findRun(place, frame);
  const { chatId, runId } = frame;
  if (run) client.send(run.snapshot());
  else refuse(client, { chatId, runId, code: "RUN_NOT_FOUND", error: "پاسخی در جریان نیست." });
}

function findRun(
  place: Place,
  { runId, sessionId, chatId }: { runId?: string; sessionId?: string; chatId?: number },
) {
  // The chat counts only if both ids are missing: `{ chatId: 5001 }` gives that chat's newest run,
  // but with a `runId` as well, only the run with that id will do.
  if (!runId && !sessionId && chatId) return runIn(place, chatId);
  return runsOf(place).all.find(({ run }) => (runId ? run.id === runId : run.sessionId === sessionId))?.run;
}

/** Sends the frame to every connected client on which this user has this shop selected. */
export function toUser({ shop, business }: Place, { session }: Pick<SocketClient, "session">, frame: object) {
  for (const client of shop.clients) {
    const { personId, businessId } = client.session;
    if (personId === session.personId && businessId === business.id) client.send(frame);
  }
}
