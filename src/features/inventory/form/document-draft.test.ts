import AsyncStorage from "@react-native-async-storage/async-storage";
import { renderHook, waitFor } from "@testing-library/react";
import { parseInventoryDocumentDraft } from "./document-draft";
import { documentToEdit, isEditedDocumentChanged } from "./document-form";
import { createFormDraftStore, formDraftKey, formDraftStore } from "./form-draft-store";
import { useFormDraft } from "./use-form-draft";

test("a draft of an older version keeps what is still of use", () => {
  const draft = parseInventoryDocumentDraft({
    documentType: "INVENTORY_INCREASE",
    branchId: 2,
    targetBranchId: 2.5,
    docDate: "2024-1-5",
    countStartedAt: "yesterday",
    supplierId: 7,
    stockIds: { document: "d", lines: { 10: "l", 11: "" } },
    items: [{ variantId: 10, value: 4 }, { variantId: "11" }, null, { variantId: 12, value: "۲." }],
  });
  expect(draft).toMatchObject({
    documentType: "ADJUSTMENT_IN",
    branchId: 2,
    targetBranchId: null,
    docDate: null,
    countStartedAt: null,
    legacySupplierNumber: 7,
    stockIds: { document: "d", lines: { 10: "l" } },
    items: [
      { variantId: 10, value: "" },
      { variantId: 12, value: "۲." },
    ],
  });
  expect(parseInventoryDocumentDraft({ documentType: "PURCHASE_RECEIPT" })).toBeNull();
});

const plate = { variantId: 10, productName: "بشقاب", variantTitle: "", value: "4", unitPrice: "90" };
const receipt = {
  id: 60,
  type: "GOODS_RECEIPT",
  description: "بار صبح",
  branchId: 1,
  supplierPartyId: "party-1",
  items: [plate],
  filled: {},
};

test.each([
  ["nothing but a blank", { description: "بار صبح " }, false],
  ["its note", { description: "" }, true],
  ["its branch", { branchId: 2 }, true],
  ["its supplier", { supplierPartyId: null }, true],
  ["a quantity", { items: [{ ...plate, value: "5" }] }, true],
  ["a price", { items: [{ ...plate, unitPrice: "" }] }, true],
  ["a line more", { items: [plate, plate] }, true],
])("whoever leaves a receipt is asked when they have changed %s", (_, change, isAsked) => {
  expect(isEditedDocumentChanged({ ...documentToEdit(receipt), ...change }, receipt)).toBe(isAsked);
});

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
