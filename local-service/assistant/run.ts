/*
 * Plays one answer of the assistant as a series of timed steps. The constructor adds an empty
 * message to the chat and turns the beats into small functions, and each tick of the timer runs
 * one of them. A step first changes the message, which is the same object as in the chat's list,
 * and then broadcasts a frame about the change. The run ends by completing, failing, being
 * cancelled or asking a question, and no step runs after that. An answer to the question starts a
 * new run.
 */
import { randomUUID } from "node:crypto";
import type { ChatMessage } from "@/domain/assistant/chat-records";
import type { ChatTask } from "@/domain/assistant/chat-task";
import type { ReconnectSession, ServerFrame, ServerFrames, ServerFrameType } from "@/domain/assistant/frames";
import type { InteractionAnswer } from "@/domain/assistant/interaction";
import type { Place } from "../shop";
import type { Beat } from "./answers";
import type { Chat } from "./chat";
import { addMessage, assistantOf, nextId } from "./records";

/**
 * Every phase but RUNNING is final, including AWAITING_INPUT.
 */
type Phase = "RUNNING" | "COMPLETED" | "FAILED" | "CANCELLED" | "AWAITING_INPUT";
type Step = () => void;
type Send = (frame: object) => void;

interface Start {
  place: Place;
  chat: Chat;
  userMessage?: ChatMessage;
  clientMessageId: string;
  beats: Beat[];
  broadcast: Send;
}

/** One answer of the assistant, streamed to the user's clients event by event. */
export class Run {
  readonly id = randomUUID();
  readonly sessionId = randomUUID();
  phase: Phase = "RUNNING";
  /** Set once the run has ended with a question. Returns the assistant's reaction to the user's answer. */
  onAnswer?: (answer: InteractionAnswer) => Beat[];
  readonly message: ChatMessage;
  /**
   * Numbers the frames from 1, while `position` counts only the pieces of text, from 0.
   */
  private seq = 0;
  private position = 0;
  private steps: Step[];
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly start: Start) {
    const { place, chat, clientMessageId, beats } = start;
    this.message = addMessage(place, chat, { status: "THINKING", tasks: [], cardUtils: [] });
    const mood = assistantOf(place).mood;
    const told = beats.flatMap((beat) => this.stepsOf(beat));
    // A question ends the run by itself, so no completing step is added. Beats after the question
    // would not run.
    const isOpen = beats.some((beat) => "ask" in beat);
    // Plays the first half of the steps and then fails. `slice` cuts off the fraction, so of 7
    // steps 3 are played.
    if (mood === "fails") this.steps = [...told.slice(0, told.length / 2), () => this.fail()];
    else this.steps = isOpen ? told : [...told, () => this.complete()];
    this.emit("STREAM_START", { clientMessageId });
    this.setStatus("THINKING");
    this.goOn();
  }

  get isOver() {
    return this.phase !== "RUNNING";
  }

  /** Runs the next step. A test that has set `pace` to null calls this itself. */
  step() {
    if (!this.isOver) this.steps.shift()?.();
    this.goOn();
  }

  cancel() {
    if (this.isOver) return;
    // The message counts as COMPLETED and keeps the text written so far. That it was stopped shows
    // in `stoppedByUser` and in the run's phase.
    this.end("CANCELLED", { stoppedByUser: true, status: "COMPLETED" });
    this.emit("STREAM_ERROR", { error: "درخواست متوقف شد.", ...this.final() });
  }

  /** The state of the run so far, for a client that reconnects or resends its message. */
  snapshot(): ServerFrame<"RECONNECTED"> {
    const { content, tasks, cardUtils, headerMessage, status, metadata } = this.message;
    const question = typeof metadata === "object" ? metadata?.interaction : undefined;
    // `lastSeq` is the number of the last frame sent, and `lastPosition` the position that the
    // next piece of text will get: 3 after three words. The snapshot itself isn't sent through
    // `emit`, so it takes no number.
    const session: ReconnectSession = {
      runId: this.id,
      runPhase: this.phase,
      messageStatus: status ?? undefined,
      lastSeq: this.seq,
      complete: true,
      lastPosition: this.position,
      partialContent: content,
      toolResults: cardUtils ?? [],
      plannedTasks: tasks ?? [],
      completedTaskCount: tasks?.filter((task) => task.status === "DONE").length,
      totalTaskCount: tasks?.length,
      currentMessageId: this.message.id,
      headerMessage: headerMessage ?? undefined,
      pendingInteraction: this.phase === "AWAITING_INPUT" ? question : undefined,
    };
    return {
      type: "RECONNECTED",
      chatId: this.start.chat.id,
      runId: this.id,
      sessionId: this.sessionId,
      session,
    };
  }

  private goOn() {
    // Without this, a call of `step()` from outside would leave the old timer running beside the
    // new one, and the steps would run at double pace.
    clearTimeout(this.timer);
    const { pace } = assistantOf(this.start.place);
    if (pace !== null && !this.isOver) this.timer = setTimeout(() => this.step(), pace);
  }

  private emit<T extends ServerFrameType>(
    type: T,
    fields: Omit<ServerFrames[T], "chatId" | "runId" | "sessionId" | "eventSeq">,
  ) {
    this.seq += 1;
    const address = {
      chatId: this.start.chat.id,
      runId: this.id,
      sessionId: this.sessionId,
      eventSeq: this.seq,
    };
    this.start.broadcast({ type, ...address, ...fields });
  }

  private stepsOf(beat: Beat): Step[] {
    if ("header" in beat) return [() => this.setHeader(beat.header)];
    if ("result" in beat) {
      return [
        () => {
          this.message.cardUtils?.push(beat.result);
          this.emit("TOOL_RESULT", { result: beat.result });
        },
      ];
    }
    if ("task" in beat) {
      // The id is taken once, outside the two steps, so that the second replaces the task of the
      // first instead of adding another.
      const id = nextId(this.start.place);
      const ordinal = id;
      return [
        () => this.setTask({ id, ordinal, ...beat.task, status: "IN_PROGRESS" }),
        () =>
          this.setTask({
            id,
            ordinal,
            ...beat.task,
            status: "DONE",
            duration: 1300,
            response: beat.response,
          }),
      ];
    }
    if ("say" in beat) {
      // Each piece keeps the space after its word, so the pieces join up to the original text: "Hi
      // there you" gives "Hi ", "there " and "you". Blank text gives no match, hence the empty
      // list.
      const words = beat.say.match(/\S+\s*/g) ?? [];
      return [() => this.setStatus("GENERATING"), ...words.map((word) => () => this.say(word))];
    }
    if ("suggest" in beat) return [() => this.suggest(beat.suggest)];
    return [() => this.ask(beat)];
  }

  private setStatus(status: string) {
    this.message.status = status;
    this.emit("STATUS_UPDATE", { messageId: this.message.id, status });
  }

  private setHeader(header: string) {
    this.message.headerMessage = header;
    this.emit("HEADER_MESSAGE", { messageId: this.message.id, header });
  }

  private setTask(task: ChatTask) {
    // The total covers only the tasks started so far. When the second task starts after the first
    // is done, the frame says 1 of 2, even if a third is to follow.
    const tasks = [...(this.message.tasks ?? []).filter(({ id }) => id !== task.id), task];
    this.message.tasks = tasks;
    this.message.status = "EXECUTING";
    const completedCount = tasks.filter(({ status }) => status === "DONE").length;
    this.emit("TASK_PROGRESS", { task, completedCount, totalCount: tasks.length });
  }

  private say(delta: string) {
    this.message.content += delta;
    this.emit("TEXT_DELTA", { delta, position: this.position });
    this.position += 1;
  }

  private suggest(suggestedPrompts: string[]) {
    this.message.metadata = { skills: { outputs: { suggestedPrompts } } };
    this.emit("SUGGESTED_PROMPTS", { messageId: this.message.id, suggestedPrompts });
  }

  private ask({ ask, onAnswer }: Extract<Beat, { ask: unknown }>) {
    const interaction = { interactionId: randomUUID(), ...ask };
    // `metadata` is replaced as a whole, so it holds either suggestions or a question.
    // `takeAnswer` in `conversation.ts` looks for the question here.
    this.message.metadata = { interaction };
    this.onAnswer = onAnswer;
    this.emit("INTERACTION_REQUEST", { messageId: this.message.id, interaction });
    this.end("AWAITING_INPUT", { status: "AWAITING_INPUT" });
    this.emit("STREAM_END", this.final());
  }

  private complete() {
    this.end("COMPLETED", { status: "COMPLETED" });
    this.emit("STREAM_END", this.final());
  }

  private fail() {
    this.end("FAILED", { status: "FAILED", hasErrored: true });
    this.emit("STREAM_ERROR", { error: "دستیار نتوانست پاسخ را کامل کند." });
  }

  /**
   * Has to be called before `final()`, so that the copies sent to the clients carry the closing
   * status. With the phase changed, `goOn` sets no further timer.
   */
  private end(phase: Phase, fields: Partial<ChatMessage>) {
    this.phase = phase;
    clearTimeout(this.timer);
    Object.assign(this.message, fields);
    this.start.chat.updatedAt = new Date().toISOString();
  }

  private final() {
    // A copy keeps the frame as it was at this moment. The message itself can still change, for
    // example when `takeAnswer` stores the user's answer in it.
    return structuredClone({ userMessage: this.start.userMessage, aiMessage: this.message });
  }
}
