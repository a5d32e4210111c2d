import { router } from "expo-router";
import { asRecord } from "@/core/errors";
import { USER_DATA_KEY } from "@/core/session/auth-store";
import { readJson } from "@/core/storage";
import { chatApi } from "./chats/api";
import { NEW_CHAT_TITLE } from "./conversations/conversation-list";

export type AssistantStart = { prompt: string; title?: string };

let underWay: Promise<boolean> | undefined;

/**
 * Opens a new chat and sends `prompt` as its first message. Resolves to false if no chat could be created. While this
 * is in progress, a second tap does not create another chat.
 */
export function startAssistant(start: AssistantStart): Promise<boolean> {
  underWay ??= openChat(start).finally(() => {
    underWay = undefined;
  });
  return underWay;
}

async function openChat({ prompt, title }: AssistantStart): Promise<boolean> {
  try {
    const userId = asRecord(await readJson(USER_DATA_KEY))?.id;
    if (typeof userId !== "number" || !userId) return false;
    const { id } = await chatApi.createChat({ userId, title: title?.trim() || NEW_CHAT_TITLE });
    router.push({ pathname: "/chat/[chatId]", params: { chatId: String(id), initialMessage: prompt } });
    return true;
  } catch {
    return false;
  }
}
