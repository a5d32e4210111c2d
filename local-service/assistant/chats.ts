import type { ChatActivity } from "@/domain/assistant/chat-records";
import type { Ctx, Feature } from "../context";
import { storeText } from "../files";
import { bodyOf, invalid, notFound, ok, textOf } from "../reply";
import type { Chat } from "./chat";
import { runIn } from "./conversation";
import { assistantOf, chatOf, newChat } from "./records";

/** Status and preview of the chat's latest message, or null if the chat is empty. */
function activityOf(c: Ctx, chat: Chat): ChatActivity | null {
  const last = chat.messages.at(-1);
  if (!last) return null;
  const run = runIn(c.var, chat.id);
  const status = run?.phase === "CANCELLED" ? "CANCELLED" : (last.status ?? "COMPLETED");
  return {
    status,
    updatedAt: chat.updatedAt,
    preview: last.content.slice(0, 160),
    headerMessage: run && !run.isOver ? (last.headerMessage ?? undefined) : undefined,
  };
}

const summaryOf = (c: Ctx, chat: Chat) => {
  const { messages, goal, userId, ...summary } = chat;
  return { ...summary, activity: activityOf(c, chat) };
};

/** Returns the user's own chat with the id in the path, or undefined if there is none. */
export const chatOfRequest = (c: Ctx) => chatOf(c.var, c.var.person.id, c.req.param("chatId"));

export const chats: Feature = (app) => {
  app.get("/v0/chats", (c) => {
    const own = assistantOf(c.var).chats.filter(({ userId }) => userId === c.var.person.id);
    return ok(
      c,
      own.map((chat) => summaryOf(c, chat)),
    );
  });

  app.post("/v0/chats", async (c) => {
    const title = textOf((await bodyOf(c)).title);
    if (!title) return invalid(c, "عنوان گفتگو را بنویسید");
    return ok(c, summaryOf(c, newChat(c.var, c.var.person.id, title)));
  });

  app.get("/v0/chats/:chatId", (c) => {
    const chat = chatOfRequest(c);
    if (!chat) return notFound(c, "این گفتگو");
    const messages = chat.messages.slice(-Number(c.req.query("limit") ?? 200));
    return ok(c, { ...summaryOf(c, chat), messages });
  });

  app.get("/v0/chats/:chatId/tasks/:taskId/response", (c) => {
    const tasks = chatOfRequest(c)?.messages.flatMap((message) => message.tasks ?? []) ?? [];
    const task = tasks.find(({ id }) => id === Number(c.req.param("taskId")));
    return task ? ok(c, { response: task.response ?? null }) : notFound(c, "این مرحله");
  });

  app.post("/v0/chats/:chatId/messages/:messageId/feedback", (c) =>
    chatOfRequest(c) ? ok(c, null) : notFound(c, "این گفتگو"),
  );

  app.post("/v0/chats/:chatId/messages/:messageId/pdf", (c) => {
    const message = chatOfRequest(c)?.messages.find(({ id }) => id === Number(c.req.param("messageId")));
    if (!message) return notFound(c, "این پیام");
    // A text file is enough instead of a PDF, because the app copies, shares or opens the URL but never reads the file.
    const id = storeText(c, `message-${message.id}.txt`, message.content);
    const url = new URL(`/v0/files/${id}`, c.req.url).href;
    return ok(c, { url, expiresAt: new Date(Date.now() + 7 * 86_400_000).toISOString() });
  });
};
