/*
 * Keeps the assistant's state, that is its chats, its settings and the id counter, and is where
 * chats and messages are created and added.
 */
import type { ChatMessage } from "@/domain/assistant/chat-records";
import { type Place, records } from "../shop";
import { buildMessage, type Chat } from "./chat";
import { sampleChats } from "./sample-chats";

interface Assistant {
  /** Newest first. */
  chats: Chat[];
  /** Milliseconds between two events of an answer. Null stops the timer: a test then calls `Run.step()` itself. */
  pace: number | null;
  /**
   * "is silent" makes `openFor` ignore messages and answers, and "fails" makes a new run break off
   * halfway.
   */
  mood: "answers" | "fails" | "is silent";
  /**
   * One counter for chats, messages and tasks, so their ids never coincide.
   */
  lastId: number;
}

const FIRST_ID = 5000;

export const assistantOf = records("assistant", (place): Assistant => {
  const assistant: Assistant = { chats: [], pace: 60, mood: "answers", lastId: FIRST_ID };
  // Counts on the local object, because `nextId` would call `assistantOf` while its record is
  // still being made.
  assistant.chats = sampleChats(place, () => ++assistant.lastId);
  return assistant;
});

export function nextId(place: Place): number {
  const assistant = assistantOf(place);
  assistant.lastId += 1;
  return assistant.lastId;
}

/**
 * `Number` accepts the id as path text too. Another user's chat is treated like a missing one.
 */
export const chatOf = (place: Place, userId: number, chatId: unknown) =>
  assistantOf(place).chats.find((chat) => chat.id === Number(chatId) && chat.userId === userId);

export function newChat(place: Place, userId: number, title: string): Chat {
  const now = new Date().toISOString();
  const chat = { id: nextId(place), userId, title, createdAt: now, updatedAt: now, messages: [] };
  assistantOf(place).chats.unshift(chat);
  return chat;
}

export function addMessage(place: Place, chat: Chat, fields: Partial<ChatMessage>): ChatMessage {
  const message = buildMessage(nextId(place), chat.id, fields);
  chat.messages.push(message);
  chat.updatedAt = message.createdAt;
  return message;
}
