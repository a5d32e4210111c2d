import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { lineActions } from "../lines/line-changes";
import { addition, recordOf, undoing } from "./add-variant";

const newLine = { variantId: 10, productName: "قابلمه", variantTitle: "قرمز" };
const line = (value: string, unitPrice = ""): InventoryDocumentItem => ({ ...newLine, value, unitPrice });
const counted = (value: string, unitPrice: string) => ({ ...line(value, unitPrice), hasStockThen: true });
const priced = { newLine, defaultUnitPrice: "900", requiresUnitPrice: true };

test.each([
  ["a scan makes a line", [], undefined, ["1", "900"]],
  ["a scan adds one", [counted("2.5", "7")], undefined, ["3.5", "7"]],
  ["a scan repairs what cannot be read", [line(".")], undefined, ["1", ""]],
  ["a typed quantity replaces", [counted("2", "7")], { quantity: 4, unitPrice: " " }, ["4", ""]],
  ["a new line without a price proposes one", [], { quantity: 0.001, unitPrice: "" }, ["0.001", "900"]],
] as const)("%s, and can be taken back", (_, before, typed, [value, unitPrice]) => {
  const after = addition({ ...priced, typed })([...before]);
  expect(after).toEqual([line(value, unitPrice)]);
  const undone = undoing(recordOf(before, after, { variantId: 10, isTyped: Boolean(typed) }))(after);
  const isRepaired = before[0]?.value === ".";
  expect(undone).toEqual(isRepaired ? [line("0")] : before);
});

test("one variant at two prices is two lines, and a card changes its own", () => {
  let items = [line("10", "50000"), line("2", "0")];
  const change = (update: (old: InventoryDocumentItem[]) => InventoryDocumentItem[]) => {
    items = update(items);
  };
  lineActions(change, 1, false).onValueChange(10, "8");
  lineActions(change, 0, false).onAdjust(10, -1);
  expect(items.map(({ value }) => value)).toEqual(["9", "8"]);
  lineActions(change, 0, false).onRemove();
  lineActions(change, 0, false).onValueChange(10, "0.5");
  lineActions(change, 0, false).onAdjust(10, -1);
  expect(items.map(({ value }) => value)).toEqual(["0.5"]);
});
