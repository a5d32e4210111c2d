import { AttemptKey } from "./attempt-key";

test("an attempt has one key until its input changes or it succeeds", () => {
  const attempt = new AttemptKey();
  const first = attempt.of({ amount: 1 });
  expect(attempt.of({ amount: 1 })).toBe(first);
  const second = attempt.of({ amount: 2 });
  expect(second).not.toBe(first);
  // A late success of the first request must not reset the key of the second.
  attempt.done(first);
  expect(attempt.of({ amount: 2 })).toBe(second);
  attempt.done();
  expect(attempt.of({ amount: 2 })).not.toBe(second);
});
