/*
 * Tests how a stored draft is parsed, which edits of a receipt count as changes, and what the form
 * hook does with a stored draft of a type it may not offer. The first two call plain functions.
 * The last renders the hook together with the draft store, so it has to wait for hydration.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { formDraftKey, formDraftStore } from "@/ui/form/form-draft-store";
import { parseInventoryDocumentDraft } from "./document-draft";
import { documentToEdit, isEditedDocumentChanged } from "./document-form";
import { useDocumentForm } from "./use-document-form";

test("a draft of an older version keeps what is still of use", () => {
  // Each bad value is dropped by itself: 2.5 is not a whole number, "2024-1-5" lacks two-digit
  // parts and "yesterday" is no date. A line survives a numeric `value` of 4, which becomes empty,
  // but not a `variantId` that is a string.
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
  // Each row overrides one field of a draft built from the same receipt, so a failure points to
  // that field's comparison. The trailing blank gives false because both descriptions are trimmed.
  expect(isEditedDocumentChanged({ ...documentToEdit(receipt), ...change }, receipt)).toBe(isAsked);
});

test("a count stays as its user left it when a colleague who may only correct the stock opens the form", async () => {
  // The scope is the one that `inventoryDocumentDraftScope` returns for new documents of every
  // type, which is why a count and a correction can meet in one draft.
  const key = formDraftKey("inventory-document:create", null);
  const count = { documentType: "COUNT", items: [{ ...plate, value: "20" }] };
  await formDraftStore.write(key, count, { version: 1, revision: 0 });
  const { result, unmount } = renderHook(() =>
    useDocumentForm({ mode: "create", initialType: "ADJUSTMENT_IN", types: ["ADJUSTMENT_IN", "WASTE"] }),
  );
  await waitFor(() => expect(result.current.isHydrated).toBe(true));
  expect(result.current.document).toMatchObject({ documentType: "ADJUSTMENT_IN", items: [] });
  // Edits the form before it unmounts, so the last assertion shows that even a changed form leaves
  // the stored count as it was.
  act(() => result.current.form.setState({ description: "شکسته" }));
  unmount();
  expect(await formDraftStore.read(key, { version: 1 })).toEqual(count);
});
