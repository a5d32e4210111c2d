/*
 * Runs `uploadWithRecovery` on fake timers against a scripted network. Attempt number n plays
 * entry n of `happenings`, and its start time, counted from the call, goes into `beganAt`. The
 * tests move the clock and then compare the outcome and the start times, which makes the retry
 * delays and stall limits visible as numbers.
 */
import { uploadWithRecovery } from "./upload-with-recovery";

type Happening = "lost" | "refused" | "stalls" | "stalls after the last byte" | "arrives";

const network = new Error("network");
const cancelled = new Error("cancelled");
const stalled = new Error("stalled");

function run(happenings: Happening[], controller = new AbortController()) {
  const beganAt: number[] = [];
  const start = Date.now();
  const result = uploadWithRecovery(
    ({ signal, onProgress }) => {
      // The length is read before the push, so it is the index of the current attempt.
      const happening = happenings[beganAt.length];
      beganAt.push(Date.now() - start);
      if (happening === "arrives") return Promise.resolve("up");
      if (happening === "lost") return Promise.reject(network);
      if (happening === "refused") return Promise.reject(new Error("refused"));
      // This event restarts the watchdog with 60 s if all bytes are sent, else with 20 s. After
      // it, only an abort settles the promise.
      onProgress(happening === "stalls after the last byte");
      return new Promise<string>((_, reject) => signal.addEventListener("abort", () => reject(cancelled)));
    },
    {
      signal: controller.signal,
      isRetryable: (error) => error === network || error === stalled,
      stalledError: () => stalled,
      cancelledError: () => cancelled,
    },
  ).catch((error: Error) => error.message);
  return { result, beganAt };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

// A stall ends after 20 000 ms and the first delay is 2000, so the next try starts at 22 000. A
// loss there adds the second delay, 5000: 27 000. Two stalls end the upload although one delay is
// left.
test.each<[Happening[], string, number[]]>([
  [["arrives"], "up", [0]],
  [["lost", "lost", "arrives"], "up", [0, 2000, 7000]],
  [["lost", "lost", "lost"], "network", [0, 2000, 7000]],
  [["refused"], "refused", [0]],
  [["stalls", "arrives"], "up", [0, 22_000]],
  [["stalls after the last byte", "arrives"], "up", [0, 62_000]],
  [["stalls", "stalls"], "stalled", [0, 22_000]],
  [["stalls", "lost", "stalls"], "stalled", [0, 22_000, 27_000]],
])("%j ends as %s", async (happenings, outcome, tries) => {
  const { result, beganAt } = run(happenings);
  await jest.runAllTimersAsync();
  expect(await result).toBe(outcome);
  expect(beganAt).toEqual(tries);
});

test("a cancel ends the wait between two tries at once", async () => {
  const controller = new AbortController();
  const { result, beganAt } = run(["lost", "arrives"], controller);
  // 500 ms lies within the first delay of 2000 ms, so the abort hits the pause and not an attempt.
  await jest.advanceTimersByTimeAsync(500);
  controller.abort();
  expect(await result).toBe("cancelled");
  expect(beganAt).toHaveLength(1);
});
