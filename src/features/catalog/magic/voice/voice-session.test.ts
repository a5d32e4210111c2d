/*
 * Runs the voice session against a fake phone that notes the driver calls in order, so a test can
 * check both what the phone was asked to do and the state that is left. The tests follow a
 * recording from press to release, then the ways it ends without being sent, a failed processing
 * with its retry, and closing the form. The last table checks the meter, which needs no session.
 */
import { ProductVoiceSession, productVoiceMeterLevel } from "./voice-session";

/**
 * Resolves in a later timer turn, once the pending promise callbacks have run. Tests need it where
 * the session's work continues in a promise they do not hold, as after `dispose`.
 */
const flush = () => new Promise((resolve) => setTimeout(resolve));

/**
 * Builds a session whose driver succeeds at each step. `answers` is spread last and replaces
 * single steps; a replaced step is missing from `done` unless the replacement adds it.
 */
function phone(answers: Partial<ConstructorParameters<typeof ProductVoiceSession>[0]> = {}) {
  const done: string[] = [];
  const session = new ProductVoiceSession({
    permission: async () => "ready",
    prepare: async () => void done.push("prepare"),
    record: () => done.push("record"),
    stop: async () => {
      done.push("stop");
      // Exactly the shortest length that is sent: the session rejects less than 600, so this
      // passes and the 599 in the table below does not.
      return { uri: "note.m4a", durationMillis: 600 };
    },
    resetAudioMode: async () => void done.push("reset"),
    onReady: async (uri) => void done.push(uri),
    onChange: () => {},
    ...answers,
  });
  return { session, done };
}

test("a held button records, its release sends", async () => {
  const { session, done } = phone();
  await session.start();
  expect(session.getState().phase).toBe("recording");
  // The first call sets the phase to "stopping" before it waits, so the second one returns at once
  // and the recording is stopped and sent once.
  await Promise.all([session.release(), session.release()]);
  expect(done).toEqual(["prepare", "record", "stop", "reset", "note.m4a"]);
  expect(session.getState()).toEqual({ phase: "idle", message: "", retryUri: null });
});

test.each<[string, Parameters<typeof phone>[0], boolean, string]>([
  [
    "too short",
    { stop: async () => ({ uri: "a", durationMillis: 599 }) },
    false,
    "برای ضبط توضیحات، میکروفون را بیشتر نگه دارید.",
  ],
  [
    "without a file",
    { stop: async () => ({ uri: "", durationMillis: 900 }) },
    false,
    "فایل صدا آماده نشد. دوباره ضبط کنید.",
  ],
  ["cancelled", {}, true, "ضبط لغو شد"],
  [
    "broken off",
    { stop: () => Promise.reject(new Error("lost")) },
    false,
    "ضبط صدا متوقف شد. دوباره ضبط کنید.",
  ],
])("a recording that is %s is not sent", async (_, answers, cancels, message) => {
  const onReady = jest.fn();
  const { session } = phone({ ...answers, onReady });
  await session.start();
  // This call does the stopping; the plain release after it finds "stopping" and returns early,
  // which is why the test has to flush before it checks.
  if (cancels) void session.release(true);
  await session.release();
  await flush();
  expect(onReady).not.toHaveBeenCalled();
  expect(session.getState()).toEqual({ phase: "idle", message, retryUri: null });
});

test("a release before the recorder runs gives the microphone back", async () => {
  const { session, done } = phone();
  const starting = session.start();
  await Promise.resolve();
  // The phase is still "starting", so this only sets a flag, which `start` finds at its next
  // check.
  void session.release();
  await starting;
  expect(done).not.toContain("record");
  expect(session.getState()).toMatchObject({ phase: "idle", message: "" });
  // Once prepared, the recorder has to be stopped and the audio mode reset, even though nothing
  // was recorded.
  if (done.includes("prepare")) expect(done).toEqual(["prepare", "stop", "reset"]);
});

test("a permission that was given just now starts nothing", async () => {
  const { session, done } = phone({ permission: async () => "granted-now" });
  await session.start();
  expect(done).toEqual([]);
  expect(session.getState().message).toBe("میکروفون آماده است. برای ضبط دوباره نگه دارید.");
});

test("a recording that was not understood waits for another try", async () => {
  const sent: string[] = [];
  const { session, done } = phone({
    onReady: async (uri) => {
      sent.push(uri);
      if (sent.length === 1) throw new Error("busy");
    },
  });
  await session.start();
  await session.release();
  expect(session.getState()).toMatchObject({ phase: "idle", retryUri: "note.m4a" });
  // Ignored, because a new recording would replace the one that waits for its retry.
  await session.start();
  expect(done.filter((one) => one === "record")).toHaveLength(1);
  await session.retry();
  expect(sent).toEqual(["note.m4a", "note.m4a"]);
  expect(session.getState().retryUri).toBeNull();
});

test("a form that closes stops the recording without a word", async () => {
  const onChange = jest.fn();
  const { session, done } = phone({ onChange });
  await session.start();
  // Forgets the changes reported by `start`, so that only those after closing count.
  onChange.mockClear();
  session.dispose();
  await flush();
  expect(done).toEqual(["prepare", "record", "stop", "reset"]);
  expect(onChange).not.toHaveBeenCalled();
});

// The scale runs from -60 to 0: -30 gives (-30 + 60) / 60 = 0.5, while -90 gives -0.5 and 6 gives
// 1.1, which are cut to 0 and 1.
test.each([
  [undefined, 0],
  [Number.NEGATIVE_INFINITY, 0],
  [-90, 0],
  [-30, 0.5],
  [6, 1],
])("a metering of %s decibels is a level of %s", (metering, level) => {
  expect(productVoiceMeterLevel(metering)).toBe(level);
});
