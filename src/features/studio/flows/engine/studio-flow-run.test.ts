/*
 * Drives the flow hook against a local service to show when pressing start repeats an order and
 * when it places a new one, then checks the pure helpers for phases, failure texts and steps. The
 * service can lose a reply or let runs fail, and the tests compare what the hook reports with what
 * the service recorded.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import type { StudioRun, StudioRunInput } from "@/domain/studio/run";
import { Toast } from "@/ui/toast";
import { studioOf } from "../../../../../local-service/studio/records";
import { mountHook } from "../../../../../test/mount-hook";
import { startService } from "../../../../../test/service";
import { latestRunOf } from "../../runs/replaced-runs";
import { isEditFailed, phaseOfRun, runFailureText } from "./flow-run-view";
import { canVisit, firstPlace, moveTo } from "./flow-steps";
import { useStudioFlowRun } from "./use-studio-flow-run";

// Replaces the whole module, so `useIsFocused` is its only export here, and the screen counts as
// focused throughout.
jest.mock("expo-router", () => ({ useIsFocused: () => true }));

const RUNS = "/v0/assets/studio/runs";
const order: StudioRunInput = {
  operationType: "REMOVE_BG",
  inputAssetId: "picture-cookware",
  removeBgMode: "white",
};

let app: ReturnType<typeof startService>;
beforeEach(async () => {
  // The query client is shared by the whole module, so runs cached by one test would otherwise
  // show up in the next.
  queryClient.clear();
  jest.spyOn(Toast, "show").mockReturnValue("");
  app = startService();
  await app.signIn("owner");
});

/**
 * Counts distinct order keys, so an order sent twice with the same key counts once. It is a
 * function because `app` is replaced before each test.
 */
const ordered = () => studioOf(app.service.at("naroon")).keys.size;

test("an order whose reply was lost is repeated, not given twice; after it has come, the next is new", async () => {
  const flow = mountHook(() => useStudioFlowRun(null));
  const start = (input = order) => act(() => flow.current.start(input));
  app.service.next(RUNS, { lost: true });
  expect(await start()).toBeNull();
  await waitFor(() => expect(flow.current.phase).toBe("FAILED"));
  expect(flow.current.errorMessage).toBeTruthy();
  const made = await start();
  // Two starts have left one key: the service had recorded the first order although its reply was
  // lost, and the second start reused its key.
  expect(ordered()).toBe(1);
  await waitFor(() => expect(flow.current).toMatchObject({ phase: "QUEUED", runId: made?.id }));

  // The earlier order was answered, so the same input now makes a second key. The lost order below
  // adds a third, and the start after it adds a fourth because its input differs, which makes the
  // old key unusable.
  expect((await start())?.id).not.toBe(made?.id);
  app.service.next(RUNS, { lost: true });
  await start();
  await start({ ...order, removeBgMode: "transparent" });
  expect(ordered()).toBe(4);
});

test("a failed run leads to the one that was made in its place", async () => {
  const studio = studioOf(app.service.at("naroon"));
  const flow = mountHook(() => useStudioFlowRun(null));
  studio.mood = "fails";
  const failed = await act(() => flow.current.start(order));
  // Ends the attempt now, and the refetch below brings the failure to the hook without waiting for
  // its next poll.
  studio.runs[0].attempts[0].endsAt = Date.now();
  await act(() => queryClient.refetchQueries());
  await waitFor(() => expect(flow.current.phase).toBe("FAILED"));
  studio.mood = "works";
  // The replacement's first reply is lost as well, so the link from the failed run to the new one
  // must survive a repeated order.
  app.service.next(RUNS, { lost: true });
  await act(() => flow.current.start(order));
  const made = await act(() => flow.current.start(order));
  expect(await latestRunOf(Number(failed?.id))).toBe(made?.id);
});

test("two presses are one order", async () => {
  const flow = mountHook(() => useStudioFlowRun(null));
  // Both calls happen before React can rerender, so a guard that relied on rendered state would
  // let the second through.
  const both = await act(() => Promise.all([flow.current.start(order), flow.current.start(order)]));
  expect(both[1]).toBeNull();
  expect(ordered()).toBe(1);
});

const run = (status: string, versions: number, url = "x"): StudioRun =>
  ({
    status,
    generations: Array.from({ length: versions }, () => ({})),
    latestOutputAsset: url ? { id: "1", url } : null,
  }) as unknown as StudioRun;

// A failed edit of a run with two versions still counts as COMPLETED, since the earlier picture
// can be shown. With one version, or without a picture, it is FAILED.
test.each([
  [run("RUNNING", 1), "RUNNING", false],
  [run("COMPLETED", 1), "COMPLETED", false],
  [run("COMPLETED", 1, ""), "FAILED", false],
  [run("CANCELED", 1), "FAILED", false],
  [run("FAILED", 2), "COMPLETED", true],
  [run("FAILED", 2, ""), "FAILED", false],
])("a run that is %j", (record, phase, editFailed) => {
  expect([phaseOfRun(record), isEditFailed(record)]).toEqual([phase, editFailed]);
});

// The first message has 202 characters but 200 after trimming, which is just within the limit. The
// English one is short enough but has no Persian letters.
test.each([
  [` ${"ن".repeat(200)} `, "ن".repeat(200)],
  ["ن".repeat(201), "ساخت تصویر ناموفق بود. دوباره تلاش کنید."],
  ["Out of memory", "ساخت تصویر ناموفق بود. دوباره تلاش کنید."],
  [null, "ساخت تصویر ناموفق بود. دوباره تلاش کنید."],
])("the server's reason %p", (errorMessage, text) => {
  expect(runFailureText({ errorMessage })).toBe(text);
});

test("the stepper goes where the user has been, and to the result only if it is of these choices", () => {
  const free = { last: 2, isBlocked: () => false, isBuilt: false };
  // Ends at step 0 with `furthest` 1, so step 1 may be revisited unless step 0 is blocked.
  const seen = moveTo(moveTo(firstPlace(0), { to: 1, last: 2 }), { to: 0, last: 2 });
  expect(canVisit(1, { ...free, place: firstPlace(0) })).toBe(false);
  expect(canVisit(1, { ...free, place: seen })).toBe(true);
  expect(canVisit(1, { ...free, place: seen, isBlocked: (index) => index === 0 })).toBe(false);
  const back = moveTo(firstPlace(2), { to: 0, last: 2 });
  expect(back).toEqual({ index: 0, furthest: 2, direction: "backward" });
  // Step 2 has been reached before, but as the last step it also needs a run built from the
  // current choices. Going back, as checked below, ignores blocked steps.
  expect(canVisit(2, { ...free, place: back })).toBe(false);
  expect(canVisit(2, { ...free, place: back, isBuilt: true })).toBe(true);
  expect(canVisit(0, { ...free, place: firstPlace(2), isBlocked: () => true })).toBe(true);
});
