/*
 * Tests how terminal failures become sentences for the user, and how `useTerminalAction` behaves
 * while a task and the refetch after it are running.
 */
import { act, waitFor } from "@testing-library/react";
import { Platform } from "react-native";
import { queryClient } from "@/core/query-client";
import { namesPhoneSettings } from "@/ui/phone-settings";
import { mountHook } from "../../../../test/mount-hook";
import { tm } from "./messages";
import { terminalErrorMessage } from "./terminal-error-message";
import { useTerminalAction } from "./use-terminal-request";

// Several of these codes also match the general `BANK_TERMINAL_` pattern at the end of the list,
// so the cases check the order of the patterns too. The last text matches no pattern and must come
// back unchanged.
test.each([
  ["BANK_TERMINAL_PROBE_UNAVAILABLE", tm.probeUnavailable],
  ["BANK_TERMINAL_NATIVE_BUILD_REQUIRED", tm.nativeRequired],
  ["BANK_TERMINAL_UNRESOLVED_CHECKOUT", tm.contextLocked],
  ["LOCAL_NETWORK_PERMISSION_DENIED", tm.lanPermissionDenied],
  ["INVALID_CONFIGURATION", tm.configurationInvalid],
  ["BANK_TERMINAL_CREDENTIAL_CORRUPT", tm.storeDamaged],
  ["Error code 26: file is not a database", tm.storeDamaged],
  ["BANK_TERMINAL_BUSINESS_CHANGED", `${tm.noOnline} · ${tm.retry}`],
  [tm.branchRequired, tm.branchRequired],
])("%s is told in a sentence", (text, sentence) => {
  expect(terminalErrorMessage(text)).toBe(sentence);
  expect(terminalErrorMessage(new Error(text))).toBe(sentence);
});

// The message "no answer" matches no pattern, so only the code can lead to this sentence.
test("a failure's code tells more than its message", () => {
  const failure = Object.assign(new Error("no answer"), { code: "TRANSPORT_TIMEOUT" });
  expect(terminalErrorMessage(failure)).toBe(tm.lanHelp);
});

test("an iPhone never tells that it keeps the app from the network, so each failed connection names it", () => {
  jest.replaceProperty(Platform, "OS", "ios");
  const messages = ["BANK_TERMINAL_PROBE_CONNECTION_FAILED", "CONNECTION_TIMEOUT"].map(terminalErrorMessage);
  expect(messages).toEqual([`${tm.probeFailed} ${tm.lanOnIphone}`, `${tm.lanHelp} ${tm.lanOnIphone}`]);
  // `TerminalFeedback` uses the same check to offer its settings button, so these sentences must
  // pass it.
  expect(messages.every(namesPhoneSettings)).toBe(true);
  jest.restoreAllMocks();
});

test("an action runs once, and is busy until the lists show what it did", async () => {
  let finishRefetch = (_: string) => {};
  const list = jest.fn().mockResolvedValueOnce("as it was");
  // The first fetch fills the list at once. The second stays open until the test calls
  // `finishRefetch`, which makes the time between the task's end and the new list observable.
  list.mockReturnValue(new Promise<string>((done) => (finishRefetch = done)));
  await queryClient.fetchQuery({ queryKey: ["bank-terminals", "naroon", "/terminals"], queryFn: list });
  const action = mountHook(useTerminalAction);
  const task = jest.fn().mockRejectedValue(new Error("declined"));
  // Both calls happen before React can render again, so a guard based only on rendered state would
  // let the second one through.
  act(() => {
    void action.current.run(task);
    void action.current.run(task);
  });
  await waitFor(() => expect(action.current.error).toEqual(new Error("declined")));
  // The task has already failed here, yet the action stays busy because the list is still being
  // fetched.
  expect(action.current.busy).toBe(true);
  finishRefetch("as it is");
  await waitFor(() => expect(action.current.busy).toBe(false));
  expect(task).toHaveBeenCalledTimes(1);
});
