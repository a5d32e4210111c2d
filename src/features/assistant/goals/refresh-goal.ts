/*
 * The snapshot goes into the shared store before the chat's query is invalidated, so a failed
 * fetch changes neither.
 */
import type { QueryClient } from "@tanstack/react-query";
import type { GoalSnapshot } from "@/domain/assistant/goal-records";
import { chatKeys } from "../chats/chat-keys";
import { goalChatApi } from "./api";
import { useGoalChatStore } from "./goal-chat-store";

/** Fetches the progress of a guided chat, and refetches the chat itself. */
export async function refreshGoal(queryClient: QueryClient, chatId: number | string): Promise<GoalSnapshot> {
  const snapshot = await goalChatApi.getSnapshot(chatId);
  useGoalChatStore.getState().setSnapshot(snapshot);
  // The id may be a number or a string; `String` gives both the same key.
  await queryClient.invalidateQueries({ queryKey: chatKeys.detail(String(chatId)) });
  return snapshot;
}
