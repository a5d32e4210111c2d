/*
 * Runs `VoiceRecorder` against a fake microphone under fake timers. `setUp` logs the microphone
 * calls in order in `calls` and merges each published change into `state`, so a test can check
 * both the sequence of calls and what the screen would show. Some tests replace a method of the
 * fake recorder after `setUp`; this works because `VoiceRecorder` looks the method up on that
 * object at each call.
 */
import { RecordingPresets } from "expo-audio";
import { type RecordingState, VoiceRecorder } from "./voice-recorder";

function setUp({ decibels = [0], file = "file://note.m4a" as string | null, refuses = "" } = {}) {
  const calls: string[] = [];
  const state: Partial<RecordingState> = {};
  let reading = 0;
  const recorder = {
    uri: null as string | null,
    prepareToRecordAsync: async () => void calls.push("prepare"),
    record: () => void calls.push("record"),
    stop: async () => {
      calls.push("stop");
      // The file appears only on stopping. With `file` null, `findFile` would look eight times
      // before giving up.
      recorder.uri = file;
    },
    // A `durationMillis` of 0 makes `stopRecording` measure the duration by the clock instead.
    getStatus: () => ({ durationMillis: 0, metering: decibels[reading++ % decibels.length] }),
  };
  const voice = new VoiceRecorder(
    {
      recorder,
      options: RecordingPresets.HIGH_QUALITY,
      findProblem: async () => refuses,
      holdAudio: async () => {
        calls.push("hold");
        return async () => void calls.push("release");
      },
    },
    (change) => Object.assign(state, change),
  );
  return { voice, recorder, calls, state };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("a note has its length and its waveform, and the microphone is let go", async () => {
  const { voice, calls, state } = setUp({ decibels: [-50, 0] });
  const heard: number[] = [];
  voice.subscribeLevel((level) => heard.push(level));
  expect(await voice.startRecording()).toBe(true);
  // A second start during a recording returns true without touching the microphone, so "record" is
  // logged once.
  expect(await voice.startRecording()).toBe(true);
  // Levels are read every 60 ms, so 125 ms gives two, at 60 and 120: -50 dB becomes 0 and 0 dB
  // becomes 1.
  await jest.advanceTimersByTimeAsync(125);
  expect(heard).toEqual([0, 1]);
  expect(await voice.stopRecording()).toEqual({
    uri: "file://note.m4a",
    durationMs: 125,
    waveform: [0, 100],
  });
  expect(calls).toEqual(["hold", "prepare", "record", "stop", "release"]);
  expect(state.isRecording).toBe(false);
});

test.each(["leave", "cancelRecording"] as const)(
  "a recording that ends with %s while it begins leaves no microphone on",
  async (end) => {
    const { voice, calls } = setUp();
    const started = voice.startRecording();
    // `startRecording` has run only to its first `await` here. It finds `isWanted` false before it
    // reaches `holdAudio`.
    void voice[end]();
    expect(await started).toBe(false);
    expect(calls).toEqual([]);
  },
);

test("each note has a file of its own", async () => {
  const { voice, recorder } = setUp();
  let files = 0;
  // Like an iPhone, creates a new file only if options are passed.
  recorder.prepareToRecordAsync = async (options?: object) => {
    if (options) files += 1;
  };
  recorder.stop = async () => {
    recorder.uri = `file://${files}.m4a`;
  };
  const record = async () => {
    await voice.startRecording();
    return (await voice.stopRecording())?.uri;
  };
  expect([await record(), await record()]).toEqual(["file://1.m4a", "file://2.m4a"]);
});

test("a recorder that does not stop is not waited for without end", async () => {
  jest.spyOn(console, "error").mockImplementation(() => {});
  const { voice, recorder, calls, state } = setUp();
  await voice.startRecording();
  recorder.stop = () => new Promise(() => {});
  const stopped = voice.stopRecording();
  expect(state.isRecording).toBe(false);
  // Stopping is given up after 4000 ms, then eight looks for the file take 8 × 80 = 640 ms, so
  // 4640 ms in total.
  await jest.advanceTimersByTimeAsync(5000);
  expect(await stopped).toBeNull();
  expect(state.error).toBe("فایل صوتی ضبط‌شده در دسترس نیست");
  expect(calls.at(-1)).toBe("release");
});

test("a refused microphone is named, and nothing is held", async () => {
  const { voice, calls, state } = setUp({ refuses: "دسترسی به میکروفون رد شد" });
  expect(await voice.startRecording()).toBe(false);
  expect(state).toMatchObject({ error: "دسترسی به میکروفون رد شد" });
  expect(calls).toEqual([]);
});
