/*
 * Drives `useActionSheet` through a failure, a success and one tap too many, with a hand-made
 * mutation in place of a request. `sent` records what reached the mutation and `done` what reached
 * `onDone`.
 */
import { act } from "@testing-library/react";
import { ApiError } from "@/core/http/reply";
import { mountHook } from "../../../../../test/mount-hook";
import { useActionSheet } from "./use-action-sheet";

test("an action is carried out once, and its sheet waits for another try", async () => {
  const replies = [
    () => Promise.reject(new ApiError("بسته است", "refused", 409)),
    () => Promise.resolve("done"),
  ];
  const sent: string[] = [];
  const done: string[] = [];
  const mutation = {
    error: null,
    reset: () => {},
    mutateAsync: (id: string) => {
      sent.push(id);
      return replies[sent.length - 1]();
    },
  };
  const action = mountHook(() =>
    useActionSheet({ mutation, what: "پرداخت", onDone: (result) => done.push(result) }),
  );
  const press = () => act(async () => void (await action.current.submit("7")));

  // Opening must come first, since `submit` returns without sending anything while the sheet
  // counts as closed.
  act(action.current.open);
  await press();
  expect(action.current.sheet.isOpen).toBe(true);
  await press();
  expect(action.current.sheet.isOpen).toBe(false);
  // A tap while the sheet is still closing does nothing.
  await press();
  // Three presses send only two requests, and the failed one never reaches `onDone`.
  expect([sent, done]).toEqual([["7", "7"], ["done"]]);
});
