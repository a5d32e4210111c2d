import type { ReconnectSession, ServerFrame } from "@/domain/assistant/frames";
import { admitRunEvent } from "./admit-run-event";
import { applyTaskProgress, applyTextDelta, applyToolResult } from "./apply-run-event";
import { mergeReconnectState } from "./reconnect-state";
import { toCompleted, toFailed, toStarted } from "./run-moves";
import { type ChatStreamState, createDefaultChatState, createLiveRunState } from "./run-state";

const running: ChatStreamState = {
  ...createDefaultChatState(),
  ...createLiveRunState("r1"),
  isStreaming: true,
};

const admitAll = (seqs: number[]) =>
  seqs.reduce((state, eventSeq) => admitRunEvent(state, { runId: "r1", eventSeq }) ?? state, running);

test.each([
  ["in order", [1, 2, 3], 3, []],
  ["with a gap", [1, 2, 4], 2, [4]],
  ["with the gap closed late", [1, 4, 3, 2], 4, []],
  ["twice", [1, 1, 3, 3, 2, 2], 3, []],
  ["too many beyond a gap", [1, ...Array.from({ length: 501 }, (_, index) => index + 3)], 503, []],
])("events %s are counted once", (_, seqs, cursor, waiting) => {
  expect(admitAll(seqs)).toMatchObject({ lastEventSeq: cursor, seenEventSeqs: waiting });
});

test("an event of another run is turned away, one without a run is let in", () => {
  expect(admitRunEvent(running, { runId: "r2", eventSeq: 1 })).toBeNull();
  expect(admitRunEvent(running, { eventSeq: 7 })).toBe(running);
});

test("a text is put together in its own order, whatever arrives first or twice", () => {
  const pieces: [string, number][] = [
    ["ا", 0],
    ["پ", 2],
    ["X", 2],
    ["ب", 1],
    ["Y", 1],
    ["ت", 3],
  ];
  const state = pieces.reduce(
    (before, [delta, position]) => applyTextDelta(before, delta, position),
    running,
  );
  expect(state).toMatchObject({ partialText: "ابپت", lastReceivedPosition: 4, pendingTextDeltas: {} });
});

test("a tool result counts once, and results of two records are two", () => {
  const result = (id: number) => ({ toolName: "get_order", result: { id } });
  const state = [result(1), result(1), result(2)].reduce(applyToolResult, running);
  expect(state.toolResults).toHaveLength(2);
});

describe("a snapshot of the run", () => {
  const session = (fields: Partial<ReconnectSession>): ReconnectSession => ({
    runId: "r1",
    lastPosition: 3,
    partialContent: "یک دو سه ",
    ...fields,
  });
  const merge = (state: ChatStreamState, fields: Partial<ReconnectSession>, restored = false) =>
    mergeReconnectState(state, session(fields), { restored });

  test("closes a gap in the text and takes up what waited behind it", () => {
    const behind = applyTextDelta(applyTextDelta(running, "یک ", 0), "چهار", 3);
    expect(merge(behind, { lastSeq: 9 })).toMatchObject({
      partialText: "یک دو سه چهار",
      lastReceivedPosition: 4,
      lastEventSeq: 9,
    });
  });

  test("changes nothing in a text that is further already", () => {
    const ahead = { ...running, partialText: "یک دو سه چهار", lastReceivedPosition: 4 };
    expect(merge(ahead, {}).partialText).toBe("یک دو سه چهار");
  });

  test("replaces what came back from storage, whose text has no positions", () => {
    const stored = { ...running, restored: true, partialText: "یک دو" };
    expect(merge(stored, {}, true).partialText).toBe("یک دو سه ");
  });

  test("tells the status of a run that has had no event yet", () => {
    expect(merge(running, { lastSeq: 0, messageStatus: "THINKING" }).messageStatus).toBe("THINKING");
  });

  test("is not undone by an older event that arrives after it", () => {
    const task = { id: 1, ordinal: 1, status: "DONE" };
    const state = merge(running, {
      lastSeq: 12,
      messageStatus: "GENERATING",
      plannedTasks: [task],
      totalTaskCount: 2,
      completedTaskCount: 1,
    });
    expect(applyTaskProgress(state, { ...task, status: "IN_PROGRESS" }, 0, 2, 10)).toEqual(state);
  });
});

describe("start and end", () => {
  const start = (fields: Partial<ServerFrame<"STREAM_START">>) =>
    ({ type: "STREAM_START", eventSeq: 1, ...fields }) as ServerFrame<"STREAM_START">;
  const waiting: ChatStreamState = {
    ...running,
    partialText: "نیمه",
    pendingSend: {
      clientMessageId: "m2",
      payload: { type: "SEND_MESSAGE", chatId: 1, content: "", clientMessageId: "m2" },
      createdAt: 0,
      lastSentAt: 0,
      attempts: 1,
    },
  };

  test.each([
    ["the run that goes on keeps its text", { runId: "r1" }, "نیمه", false],
    ["a new run begins empty", { runId: "r2" }, "", false],
    [
      "a run for an earlier message leaves the later one waiting",
      { runId: "r2", clientMessageId: "m1" },
      "",
      true,
    ],
  ])("%s", (_, fields, partialText, isWaiting) => {
    const started = toStarted(waiting, start(fields));
    expect(started.partialText).toBe(partialText);
    expect(started.pendingSend !== null).toBe(isWaiting);
  });

  test("the end of another run ends nothing", () => {
    expect(toCompleted(running, { type: "STREAM_END", runId: "r2" })).toBeNull();
  });

  test("a failure leaves the unfinished answer to be read, a stop does not", () => {
    const frame = { type: "STREAM_ERROR", runId: "r1", error: "" } as const;
    expect(toFailed(waiting, frame, "قطع شد")).toMatchObject({
      partialText: "نیمه",
      messageStatus: "FAILED",
    });
    expect(toFailed(waiting, frame, null)).toMatchObject({ partialText: "", isStreaming: false });
  });
});
