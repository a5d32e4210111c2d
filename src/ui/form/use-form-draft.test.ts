import AsyncStorage from "@react-native-async-storage/async-storage";
import { renderHook, waitFor } from "@testing-library/react";
import { createFormDraftStore, formDraftKey, formDraftStore } from "./form-draft-store";
import { useFormDraft } from "./use-form-draft";

function storeInMemory() {
  const texts = new Map<string, string>();
  const later = () => new Promise((done) => setTimeout(done));
  const store = createFormDraftStore({
    getItem: async (key) => texts.get(key) ?? null,
    async setItem(key, text) {
      await later();
      texts.set(key, text);
    },
    removeItem: async (key) => void texts.delete(key),
  });
  return { texts, store };
}

test("a save asked for before the draft was cleared does not bring it back", async () => {
  const { texts, store } = storeInMemory();
  const save = (value: unknown, revision = store.revisionFor("a")) =>
    store.write("a", value, { version: 1, revision });
  const first = save("one");
  const late = save("two");
  const read = store.read("a", { version: 1 });
  await store.clear("a");
  expect([await first, await late, await read]).toEqual(["stale", "stale", null]);
  expect(texts.size).toBe(0);

  expect(await save("three")).toBe("stored");
  expect(await store.read("a", { version: 1 })).toBe("three");
  expect(await store.read("a", { version: 2 })).toBeNull();
  expect(texts.size).toBe(0);
});

test("what still changes in a form that was given up leaves no draft", async () => {
  const { result, rerender, unmount } = renderHook(
    (value) => useFormDraft({ scope: "count", value, active: true }),
    { initialProps: "counting" },
  );
  await waitFor(() => expect(result.current.status).toBe("ready"));
  await result.current.discard();
  rerender("the count has begun");
  unmount();
  expect(await formDraftStore.read(formDraftKey("count", null), { version: 1 })).toBeNull();
});

test("who waits for a draft to be written finds it on the phone", async () => {
  const { result } = renderHook(() => useFormDraft({ scope: "waste", value: "", active: false }));
  await waitFor(() => expect(result.current.status).toBe("ready"));
  let isWritten = false;
  jest.spyOn(AsyncStorage, "setItem").mockImplementationOnce(async () => {
    await new Promise((done) => setTimeout(done));
    isWritten = true;
  });
  await result.current.writeNow("with its key");
  expect(isWritten).toBe(true);
});

test("a form opened over another neither takes nor clears its draft", async () => {
  const open = (value: string) =>
    renderHook(() => useFormDraft({ scope: "receipt", value, active: true, debounceMs: 0 }));
  const first = open("three plates");
  await waitFor(() => expect(first.result.current.status).toBe("ready"));
  const read = () => formDraftStore.read(formDraftKey("receipt", null), { version: 1 });
  await waitFor(async () => expect(await read()).toBe("three plates"));

  const second = open("two cups");
  await waitFor(() => expect(second.result.current.status).toBe("ready"));
  expect(second.result.current.restored).toBeNull();
  await second.result.current.clear();
  expect(await read()).toBe("three plates");
});
