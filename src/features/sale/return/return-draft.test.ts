import { act } from "@testing-library/react";
import { returnDraftKeyFor } from "../draft";
import { createReturnDraft, EMPTY_RETURN } from "./return-draft";

const KEY = returnDraftKeyFor("naroon", 7);
const told = jest.fn();
const stored = () => JSON.parse(localStorage.getItem(KEY) ?? "null");
const store = (draft: unknown) => localStorage.setItem(KEY, JSON.stringify(draft));
const pause = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  jest.useFakeTimers();
  localStorage.clear();
  told.mockClear();
});
afterEach(() => jest.useRealTimers());

test("what is stored is read before anything is written", async () => {
  store({ revisionNo: 3, quantities: { 71: 2, 72: 0, x: 1 }, reason: "شکسته", refundAmount: "5" });
  const draft = createReturnDraft(KEY, 1, told);
  const opening = draft.open(3);
  draft.change({ reason: "" });
  await opening;
  expect(draft.state.getState()).toEqual({
    isLoaded: true,
    fields: { ...EMPTY_RETURN, quantities: { 71: 2 }, reason: "شکسته" },
  });
  draft.change({ reason: "ترک‌خورده" });
  await pause(249);
  expect(stored().reason).toBe("شکسته");
  await pause(1);
  expect(stored()).toMatchObject({ revisionNo: 3, quantities: { 71: 2 }, reason: "ترک‌خورده" });
});

test.each([
  ["an older revision", { revisionNo: 2, quantities: { 71: 2 } }, 3, {}, 1],
  ["the first revision, which has no number", { quantities: { 71: 2 } }, 1, { 71: 2 }, 0],
  ["before goods came back", { returnedBefore: 0, quantities: { 71: 2 } }, 1, {}, 1],
  ["something unreadable", "{", 1, {}, 0],
])("a draft of %s", async (_, text, revisionNo, quantities, times) => {
  store(text);
  const draft = createReturnDraft(KEY, 1, told);
  await draft.open(revisionNo);
  expect(draft.state.getState().fields.quantities).toEqual(quantities);
  expect(told).toHaveBeenCalledTimes(times);
  await pause(250);
  expect(stored()).toMatchObject({ revisionNo, quantities });
});

test("a recorded return never comes back as a draft", async () => {
  const draft = createReturnDraft(KEY, 1, told);
  await draft.open(1);
  draft.change({ quantities: { 71: 1 } });
  await draft.discard();
  // After the return, the order is refetched and may have a new revision.
  await draft.open(2);
  draft.change({ refundPaymentMethodId: 1 });
  await pause(1000);
  expect(stored()).toBeNull();
});
