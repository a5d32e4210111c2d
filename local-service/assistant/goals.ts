/*
 * Runs the guided chats, in which the assistant leads the owner through the steps of a goal.
 * Opening a goal creates its chat and asks the first step. Each answer then goes through `settle`,
 * which closes the answered block, moves `goal.done` and asks the next step. `goal.done` is the
 * only record of progress, and snapshots are computed from it. At most one block of a chat is
 * pending at a time, because a block is closed before the next step is asked.
 */
import type { ChatBlock } from "@/domain/assistant/chat-block";
import type { GoalChatResult, GoalSnapshot } from "@/domain/assistant/goal-records";
import type { Ctx, Feature } from "../context";
import { bodyOf, notFound, ok, Refusal } from "../reply";
import type { Chat } from "./chat";
import { chatOfRequest } from "./chats";
import { toUser } from "./conversation";
import { GOALS, type GoalStep, stepOf, withoutPhotos } from "./goal-steps";
import { addMessage, assistantOf, newChat } from "./records";

/**
 * Each code must be a key of `GOALS`, or the suggestions route fails when it reads the title.
 */
const SUGGESTED = ["add_products", "setup_payment", "setup_delivery"];

/**
 * Returns the chat's own `goal` object, not a copy, so callers change the chat's progress through
 * it.
 */
const goalOf = ({ goal }: Chat) => {
  if (!goal) throw new Refusal("NOT_A_GOAL_CHAT", "این گفتگو هدفی ندارد", 404);
  return { goal, steps: GOALS[goal.code].steps };
};

function snapshotOf(chat: Chat): GoalSnapshot {
  const { goal, steps } = goalOf(chat);
  const statusOf = (index: number) => {
    if (index < goal.done) return "done";
    return index === goal.done ? "current" : "upcoming";
  };
  // With 2 of 8 steps done, the steps at index 0 and 1 are "done", index 2 is "current" and the
  // rest are "upcoming". With 8 done no step is current, and `currentStep` is held at the last
  // one, index 7, instead of reading past the end.
  return {
    chatId: chat.id,
    steps: steps.map(({ code, title }, index) => ({ code, title, status: statusOf(index) })),
    total: steps.length,
    done: goal.done,
    currentStep: steps[Math.min(goal.done, steps.length - 1)].code,
  };
}

/** Adds the assistant's message for a step. Its block expects an answer, except in the last step (`finish`). */
function ask(c: Ctx, chat: Chat, wanted: GoalStep) {
  const { code, message, kind, props } = stepOf(c.var.business.slug, wanted);
  // The message is created first because the block's id is built from its id: message 5012 gets
  // `block-5012`.
  const asked = addMessage(c.var, chat, { content: message });
  const block: ChatBlock = {
    id: `block-${asked.id}`,
    kind,
    v: 1,
    step: code,
    props,
    input: kind === "finish" ? undefined : { status: "pending" },
    fallbackText: `${props.title}: از پنل وب ادامه دهید.`,
  };
  asked.blocks = [block];
  return asked;
}

/**
 * Returns the stored block itself, so setting its `input` updates the chat. The result is
 * undefined if no block matches.
 */
const findBlock = (chat: Chat, isWanted: (block: ChatBlock) => boolean) => {
  for (const message of chat.messages) {
    const block = message.blocks?.find(isWanted);
    if (block) return { messageId: message.id, block };
  }
};

/** Closes a block, then adds the next step's message, or the design step's if the owner wants another design. */
function settle(
  c: Ctx,
  chat: Chat,
  found: { messageId: number; block: ChatBlock },
  { status, goesBack }: { status: "answered" | "superseded"; goesBack: boolean },
): GoalChatResult {
  const { goal, steps } = goalOf(chat);
  found.block.input = { status };
  goal.done += goesBack ? -1 : 1;
  const next = steps[goal.done];
  // A finish step takes no answer, so it counts as done once it is reached. In `store_setup`,
  // accepting the preview at index 6 raises `done` to 7, the finish step, and this line to 8 of 8.
  if (next?.kind === "finish") goal.done += 1;
  const hasNoPhotos = status === "superseded" && found.block.kind === "upload";
  const messages = next ? [ask(c, chat, hasNoPhotos ? withoutPhotos : next)] : [];
  const published = found.block.kind === "site_preview" && !goesBack;
  if (published) c.var.business.access = "active";
  // The snapshot has to be taken after `goal.done` has its final value.
  const result = { messages, updated: [found], snapshot: snapshotOf(chat), published };
  // The HTTP reply reaches only the client that asked. This event also brings the user's other
  // connected clients up to date.
  toUser(c.var, c.var, { type: "GOAL_CHAT_EVENT", chatId: chat.id, ...result });
  return result;
}

export const goals: Feature = (app) => {
  const requestedChat = (c: Ctx): Chat => {
    const chat = chatOfRequest(c);
    if (!chat) throw new Refusal("NOT_FOUND", "این گفتگو پیدا نشد", 404);
    return chat;
  };

  app.get("/v0/chats/goals/suggestions", (c) =>
    ok(
      c,
      SUGGESTED.map((code) => ({ code, title: GOALS[code].title, description: GOALS[code].description })),
    ),
  );

  app.post("/v0/chats/goals/:code/open", (c) => {
    const code = c.req.param("code");
    // A plain lookup would also find inherited properties, so a code such as "constructor" would
    // pass as a goal.
    if (!Object.hasOwn(GOALS, code)) return notFound(c, "این هدف");
    const { title, steps } = GOALS[code];
    // Searches the chats of all users, because a goal is worked on in one chat only. If it is the
    // user's own, it is returned with its progress and no step is asked again.
    let chat = assistantOf(c.var).chats.find(({ goal }) => goal?.code === code);
    if (chat && chat.userId !== c.var.person.id) {
      throw new Refusal("GOAL_CHAT_OF_ANOTHER_ADMIN", "این کار را همکار دیگری شروع کرده است", 200);
    }
    if (!chat) {
      chat = newChat(c.var, c.var.person.id, title);
      chat.goal = { code, done: 0 };
      ask(c, chat, steps[0]);
    }
    return ok(c, { chatId: chat.id, snapshot: snapshotOf(chat) });
  });

  app.get("/v0/chats/:chatId/goal", (c) => ok(c, snapshotOf(requestedChat(c))));

  app.post("/v0/chats/:chatId/blocks/:blockId/answer", async (c) => {
    const chat = requestedChat(c);
    const found = findBlock(chat, ({ id }) => id === c.req.param("blockId"));
    // Covers an unknown block, one that is already closed, and a finish block, which has no
    // `input`.
    if (found?.block.input?.status !== "pending") {
      throw new Refusal("GOAL_BLOCK_CLOSED", "این قدم قبلاً پاسخ داده شده است", 200);
    }
    const { action, values } = await bodyOf(c);
    const status = action === "skip" ? "superseded" : "answered";
    const goesBack = (values as { decision?: unknown } | undefined)?.decision === "other";
    return ok(c, settle(c, chat, found, { status, goesBack }));
  });

  app.post("/v0/chats/:chatId/goal/skip", (c) => {
    const chat = requestedChat(c);
    const { goal, steps } = goalOf(chat);
    const open = findBlock(chat, ({ input }) => input?.status === "pending");
    if (open) open.block.input = { status: "superseded" };
    // Ends the whole goal at once, so the snapshot shows every step as done, including those never
    // asked.
    goal.done = steps.length;
    // Skipping the setup activates the shop, just as accepting the preview does in `settle`.
    if (goal.code === "store_setup") c.var.business.access = "active";
    const messages = [addMessage(c.var, chat, { content: "باشد، هر وقت خواستید ادامه می‌دهیم." })];
    return ok(c, { messages, updated: open ? [open] : [], snapshot: snapshotOf(chat) });
  });

  app.post("/v0/chats/:chatId/goal/preview-ticket", (c) =>
    ok(c, { ticket: `${requestedChat(c).id}.${"sample".padEnd(43, "0")}` }),
  );
};
