/*
 * Runs the reset hook beside the status query against a test service, through one refused reset
 * and one that starts a job. The clock is faked only after sign-in; from then on each step moves
 * time forward inside `act`, so timers, polls and replies settle before the assertions.
 */
import { act } from "@testing-library/react";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { useSandboxStatus } from "../api";
import { useResetJob } from "./use-reset-job";

it("is done once, when the server has finished the job that it started", async () => {
  const app = startService();
  await app.signIn("owner", "yas");
  const onDone = jest.fn(async () => {});
  jest.useFakeTimers();
  const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
  // The screen loads the status too, so the cache holds a status from before the reset, without the job.
  const hook = mountHook(() => ({ screen: useSandboxStatus(), reset: useResetJob(onDone) }));
  await pass(100);
  expect(hook.current.screen.data?.job).toBeNull();

  // A refusal must leave the hook idle, with the server's message in `error`, and ready for the
  // second `send` below.
  app.service.next("/v0/sandbox/reset", { refuse: { status: 409, message: "کار دیگری در جریان است." } });
  act(() => hook.current.reset.send({ mode: "documents" }));
  await pass(100);
  expect(hook.current.reset).toMatchObject({ state: "idle", error: { message: "کار دیگری در جریان است." } });

  app.service.next("/v0/sandbox", { slow: 500 });
  act(() => hook.current.reset.send({ mode: "documents" }));
  await pass(1000);
  expect(hook.current.reset.state).toBe("running");
  expect(onDone).not.toHaveBeenCalled();
  // The state returns to idle because the hook clears its job id once `onDone` has resolved.
  await pass(8000);
  expect(onDone).toHaveBeenCalledTimes(1);
  expect(hook.current.reset.state).toBe("idle");
  jest.useRealTimers();
});
