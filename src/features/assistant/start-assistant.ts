import { router } from "expo-router";
import { asRecord } from "@/core/errors";
import { USER_DATA_KEY } from "@/core/session/auth-store";
import { readJson } from "@/core/storage";
import { chatApi } from "./chats/api";
import { NEW_CHAT_TITLE } from "./conversations/conversation-list";

export type AssistantStart = { prompt: string; title?: string };

let underWay: Promise<boolean> | undefined;

/**
 * Begins a conversation with a prompt of the app's own; false when none could be opened. A second press while the
 * first is under way begins no second one.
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
