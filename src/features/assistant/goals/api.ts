/*
 * Wraps the guided chat endpoints in functions that return the checked payload instead of the raw
 * reply. Each call awaits the request, then passes the result through `payloadOf` with a reader
 * that describes the expected shape.
 */
import { type ApiResult, api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { list, listOrEmpty, type Read, record, text } from "@/core/http/shape";
import type { BlockAnswerBody } from "@/domain/assistant/chat-block";
import type { GoalChatResult, GoalSnapshot, GoalSuggestion } from "@/domain/assistant/goal-records";

const NOT_DONE = "این کار انجام نشد. دوباره تلاش کنید.";

/**
 * Shared by the readers below, so a snapshot is held to the same shape whether it arrives alone,
 * on opening a chat or after an answer.
 */
const readSnapshot = record<GoalSnapshot>({ steps: list(record()) });
const readResult = record<GoalChatResult>({
  messages: listOrEmpty(record()),
  updated: listOrEmpty(record()),
  snapshot: readSnapshot,
});
/**
 * `NOT_DONE` is the general message handed to the reply reader for all of these calls.
 */
const payloadOf = <T>(result: ApiResult<unknown>, read: Read<T>): T =>
  readReply(result, NOT_DONE, read).payload;

type ChatId = number | string;
type PreviewRequest = { layoutRef: string; pageId: number; parentOrigin: string };

/**
 * Accepts numeric ids from records and string ids from routes, and turns both into the string used
 * in the path.
 */
const chat = (chatId: ChatId) => api.v0.chats({ chatId: String(chatId) });

export const goalChatApi = {
  suggestions: async () =>
    payloadOf(await api.v0.chats.goals.suggestions.get(), list(record<GoalSuggestion>())),
  open: async (code: string) =>
    payloadOf(
      await api.v0.chats.goals({ code }).open.post(),
      record<{ chatId: number; snapshot: GoalSnapshot }>({ snapshot: readSnapshot }),
    ),
  getSnapshot: async (chatId: ChatId) => payloadOf(await chat(chatId).goal.get(), readSnapshot),
  answerBlock: async (chatId: ChatId, blockId: string, answer: BlockAnswerBody) =>
    payloadOf(await chat(chatId).blocks({ blockId }).answer.post(answer), readResult),
  skip: async (chatId: ChatId) => payloadOf(await chat(chatId).goal.skip.post(), readResult),
  previewTicket: async (chatId: ChatId, request: PreviewRequest) =>
    payloadOf(
      await chat(chatId).goal["preview-ticket"].post(request),
      record<{ ticket: string }>({ ticket: text }),
    ),
};
