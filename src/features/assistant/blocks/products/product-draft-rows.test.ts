/*
 * Runs a series of user changes through the step functions and checks the rows that result.
 */
import { addRow, editRow, isProductDraftComplete, productDraftRows, removeRow } from "./product-draft-rows";

test("proposed rows keep what only the server knows, under what the user changed, added and removed", () => {
  const drafts = [
    { id: 1, name: null, price: null, stock: null, sku: "A-1" },
    { id: 2, name: "زعفران", price: 450_000, stock: 3 },
  ];
  // Each entry takes the changes so far and returns new ones, as the store applies them. The two
  // edits of row 1 must merge, not replace each other.
  const steps = [
    editRow(1, { name: " چای " }),
    editRow(1, { price: 285_000 }),
    addRow,
    editRow(2, { stock: 0 }),
    removeRow(2),
  ];
  const rows = productDraftRows(
    drafts,
    steps.reduce((changes, step) => step(changes), {}),
  );
  // The added id is matched by pattern, because its counter is shared by the whole module.
  expect(rows).toEqual([
    { id: 1, name: " چای ", price: 285_000, stock: null, sku: "A-1" },
    { id: expect.stringMatching(/^added-\d+$/), name: "", price: null, stock: null },
  ]);
  expect(rows.map(isProductDraftComplete)).toEqual([true, false]);
});
