import type { ChatDetail, ChatMessage } from "@/domain/assistant/chat-records";

export interface Chat extends ChatDetail {
  userId: number;
  /** Only in a guided chat: the code of its goal, and the number of steps that are done. */
  goal?: { code: string; done: number };
}

export const buildMessage = (id: number, chatId: number, fields: Partial<ChatMessage>): ChatMessage => ({
  id,
  chatId,
  role: "AI",
  content: "",
  createdAt: new Date().toISOString(),
  docIds: [],
  iteration: 0,
  hasErrored: false,
  status: "COMPLETED",
  stoppedByUser: false,
  tokenCount: 0,
  assets: [],
  ...fields,
});
