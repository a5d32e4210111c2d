import {
  createSaleDraftPersistence,
  hasSavedSaleDraft,
  isMeaningfulSaleDraft,
  readSaleDraft,
  saleDraftKeyFor,
} from "./draft";
import { DEFAULT_SHIPPING, type SaleDraft } from "./sale";
import { useSellFlowStore } from "./store";

const key = saleDraftKeyFor("b1");
const empty = useSellFlowStore.getState().toDraft();
const draft = (description: string): SaleDraft => ({ ...empty, description });

function memory(stored: Record<string, string> = {}) {
  const texts = new Map(Object.entries(stored));
  return {
    texts,
    getItem: async (name: string) => texts.get(name) ?? null,
    setItem: async (name: string, text: string) => void texts.set(name, text),
    removeItem: async (name: string) => void texts.delete(name),
  };
}

test.each<[Partial<SaleDraft>, boolean]>([
  [{ branchId: 3, depositDueDate: "2024-05-01" }, false],
  [
    { description: "  ", discountCodeInput: " ", shipping: { ...DEFAULT_SHIPPING, shippingCity: " " } },
    false,
  ],
  [{ orderChannel: "online" }, true],
  [{ manualDiscountType: "POS_CUSTOM_FIXED" }, true],
  [{ customerId: 4 }, true],
  [{ unanswered: { commandKey: "k", carts: ["c"] } }, true],
  [{ shipping: { ...DEFAULT_SHIPPING, shippingCity: "شیراز" } }, true],
])("%j is worth keeping: %s", (changes, isKept) => {
  expect(isMeaningfulSaleDraft({ ...empty, ...changes })).toBe(isKept);
});

test("of a stored draft only sound fields come back", () => {
  const line = { variantId: 1, productId: 1, quantity: 2, unitPrice: 5, name: "چای", sku: "x" };
  const row = { key: "k", typeId: "t", name: "پیک", direction: "ADDITION", mode: "FIXED", value: 5 };
  const stored = {
    branchId: "2",
    customerId: null,
    orderChannel: "mail",
    items: [line, { ...line, quantity: "2" }, null],
    payments: "none",
    appliedDiscountCodes: ["A", 5],
    adjustments: [row, { ...row, mode: "OTHER" }],
    depositDueDate: "2024-02-30",
    shipping: { shippingCost: "5", shippingCity: "شیراز", shippingPostalCode: 71, other: 1 },
  };
  expect(readSaleDraft(stored)).toEqual({
    customerId: null,
    items: [line],
    appliedDiscountCodes: ["A"],
    adjustments: [row],
    shipping: { ...DEFAULT_SHIPPING, shippingCity: "شیراز" },
  });
  expect(readSaleDraft(null)).toEqual({});
});

test("a recorded sale does not come back as a draft", async () => {
  const storage = memory();
  const drafts = createSaleDraftPersistence(storage);
  const before = drafts.revisionFor(key);
  const outcomes = await Promise.all([
    drafts.persist(key, draft("۱"), before),
    drafts.clear(key),
    drafts.persist(key, draft("۲"), before),
  ]);
  expect(outcomes).toEqual(["stale", undefined, "stale"]);
  expect(storage.texts.size).toBe(0);

  await expect(drafts.persist(key, draft("۳"), drafts.revisionFor(key))).resolves.toBe("stored");
  await expect(drafts.persist(key, empty, drafts.revisionFor(key))).resolves.toBe("removed");
  expect(storage.texts.size).toBe(0);
});

test("a failed save reaches its caller and does not block the next", async () => {
  const storage = memory();
  const drafts = createSaleDraftPersistence(storage);
  const { setItem } = storage;
  storage.setItem = async () => {
    storage.setItem = setItem;
    throw new Error("full");
  };
  const failed = drafts.persist(key, draft("۱"), 0);
  const next = drafts.persist(key, draft("۲"), 0);
  await expect(failed).rejects.toThrow("full");
  await expect(next).resolves.toBe("stored");
  expect(storage.texts.get(key)).toContain("۲");
});

test("a draft that cannot be read counts as one", async () => {
  const saved = (text?: string) => hasSavedSaleDraft(memory(text === undefined ? {} : { [key]: text }), "b1");
  expect(
    await Promise.all([saved(), saved(JSON.stringify(empty)), saved("{"), saved('{"customerId":1}')]),
  ).toEqual([false, false, true, true]);
});
