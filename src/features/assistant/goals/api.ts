import { asRecord, getUserFacingErrorMessage } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import type { BlockAnswerBody } from "@/domain/assistant/chat-block";
import type { GoalChatResult, GoalSnapshot, GoalSuggestion } from "@/domain/assistant/goal-records";

export const GOAL_CHAT_FALLBACK_MESSAGE = "این کار انجام نشد. دوباره تلاش کنید.";

/** Why something in a guided chat was not done. The message is for the user. */
export class GoalChatRefusal extends Error {
  /** For example "GOAL_BLOCK_CLOSED"; only refusals by the server have one. */
  readonly code: string | undefined;

  constructor(message: string = GOAL_CHAT_FALLBACK_MESSAGE, code?: string) {
    super(message);
    this.name = "GoalChatRefusal";
    this.code = code;
  }
}

function readGoalReply<T>({ data, error }: ApiResult<unknown>): T {
  if (error) {
    throw new GoalChatRefusal(getUserFacingErrorMessage(error.value ?? error, GOAL_CHAT_FALLBACK_MESSAGE));
  }
  const reply = asRecord(data);
  if (reply?.success === true && reply.payload != null) return reply.payload as T;
  const textOf = (value: unknown) => (typeof value === "string" && value ? value : undefined);
  throw new GoalChatRefusal(textOf(reply?.message), textOf(reply?.error));
}

type ChatId = number | string;
type PreviewRequest = { layoutRef: string; pageId: number; parentOrigin: string };

const chat = (chatId: ChatId) => api.v0.chats({ chatId: String(chatId) });

export const goalChatApi = {
  suggestions: async () => readGoalReply<GoalSuggestion[]>(await api.v0.chats.goals.suggestions.get()),
  open: async (code: string) =>
    readGoalReply<{ chatId: number; snapshot: GoalSnapshot }>(await api.v0.chats.goals({ code }).open.post()),
  getSnapshot: async (chatId: ChatId) => readGoalReply<GoalSnapshot>(await chat(chatId).goal.get()),
  answerBlock: async (chatId: ChatId, blockId: string, answer: BlockAnswerBody) =>
    readGoalReply<GoalChatResult>(await chat(chatId).blocks({ blockId }).answer.post(answer)),
  skip: async (chatId: ChatId) => readGoalReply<GoalChatResult>(await chat(chatId).goal.skip.post()),
  previewTicket: async (chatId: ChatId, request: PreviewRequest) =>
    readGoalReply<{ ticket: string }>(await chat(chatId).goal["preview-ticket"].post(request)),
};
