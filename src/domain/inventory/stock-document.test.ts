/*
 * Checks how typed numbers become canonical decimals, how form items become stock documents and
 * count plans, how a count is corrected for stock that moved meanwhile, and how ids are kept. Two
 * small factories, one for a line and one for a whole document, supply defaults, so a case
 * overrides only the fields it is about. Document cases get their ids from `ensureStockFormIds`
 * first, because `buildStockDocument` rejects a line whose variant has no id.
 */
import { canonicalDecimal } from "./canonical-decimal";
import type { InventoryDocumentItem } from "./document-item";
import type { InventoryFormType } from "./form-types";
import { buildStockCount, buildStockDocument, countedAtStart, ensureStockFormIds } from "./stock-document";

// Surplus decimals are refused, not rounded: "0.0004" is null with three decimals but valid with
// four. Trailing zeros don't count, so "12.0" passes with none.
test.each([
  ["۱۲٫۵۰", 3, "12.5"],
  [" 1,250 ", 0, "1250"],
  ["۱٬۲۵۰", 0, "1250"],
  ["00.500", 3, "0.5"],
  [".5", 3, "0.5"],
  ["5.", 3, "5"],
  ["0.0004", 3, null],
  ["0.0004", 4, "0.0004"],
  ["12.0", 0, "12"],
  ["", 3, null],
  [".", 3, null],
  ["-3", 3, null],
  ["1e3", 3, null],
  ["1.2.3", 3, null],
])("%s with %i decimals reads as %s", (text, decimals, expected) => {
  expect(canonicalDecimal(text, decimals)).toBe(expected);
});

/**
 * The default value has Persian digits, so built lines also show the conversion to "2.5". With the
 * empty product name, errors start with the line's number.
 */
const line = (variantId: number, fields: Partial<InventoryDocumentItem> = {}): InventoryDocumentItem => ({
  variantId,
  productName: "",
  variantTitle: "",
  value: "۲٫۵",
  unitPrice: "",
  ...fields,
});

/**
 * A target branch is passed for every type, which shows that only a transfer keeps it.
 */
const build = (
  type: InventoryFormType,
  items: InventoryDocumentItem[],
  fields: Partial<Parameters<typeof buildStockDocument>[0]> = {},
) =>
  buildStockDocument(
    { type, branchId: 1, targetBranchId: 2, docDate: "2026-12-23", reason: " دلیل ", items, ...fields },
    ensureStockFormIds(null, items, () => "id"),
  );

// OPENING accepts a cost of "0", since only a blank counts as missing. WASTE ignores its
// unreadable price because its line mode takes no cost.
test.each([
  ["OPENING", { unitPrice: "0" }, { quantity: "2.5", unitCost: "0" }, null],
  ["ADJUSTMENT_IN", { unitPrice: "" }, { quantity: "2.5", unitCost: null }, null],
  ["ADJUSTMENT_OUT", {}, { quantity: "-2.5" }, null],
  ["WASTE", { unitPrice: "چند؟" }, { quantity: "-2.5", unitCost: null }, null],
  ["TRANSFER", {}, { quantity: "-2.5" }, 2],
  ["RECLASS", { targetVariantId: 11 }, { quantity: "-2.5", targetVariantId: 11 }, null],
] as const)("%s moves stock its own way", (type, fields, sent, targetBranchId) => {
  const result = build(type, [line(10, fields)]);
  expect(result).toMatchObject({ ok: true, value: { reason: "دلیل", targetBranchId, lines: [sent] } });
});

// Errors must match in order: the document's own problems come first, then those of its lines.
test.each([
  ["ADJUSTMENT_OUT", [line(10)], { reason: "  " }, ["دلیل تغییر موجودی را در توضیحات بنویسید."]],
  ["TRANSFER", [line(10)], { targetBranchId: 1 }, ["شعبهٔ مقصد باید با شعبهٔ مبدأ فرق داشته باشد."]],
  ["WASTE", [], {}, ["دست‌کم یک کالا به سند اضافه کنید."]],
  ["OPENING", [line(10)], {}, ["ردیف 1: بهای واحد موجودی اول دوره را وارد کنید."]],
  [
    "RECLASS",
    [line(10, { productName: "قابلمه", targetVariantId: 10 })],
    {},
    ["«قابلمه»: تنوع مقصد باید با تنوع مبدأ فرق داشته باشد."],
  ],
  [
    "ISSUE",
    [line(10), line(11, { value: "0.000" })],
    { branchId: null, docDate: "2026-1-5" },
    [
      "شعبه را انتخاب کنید.",
      "تاریخ سند نامعتبر است.",
      "ردیف 2: مقدار باید عددی بزرگ‌تر از صفر با حداکثر سه رقم اعشار باشد.",
    ],
  ],
] as const)("%s is refused with %#", (type, items, fields, errors) => {
  expect(build(type, [...items], fields)).toEqual({ ok: false, errors });
});

test("an empty shelf is a count, and a document holds a thousand lines at most", () => {
  const input = { branchId: 1, reason: "", items: [line(10, { value: "۰", unitPrice: "12.5" })] };
  expect(buildStockCount(input, "id")).toMatchObject({
    ok: true,
    value: { variantIds: [10], lines: [{ countedQuantity: "0", unitCost: "12.5" }] },
  });
  // One line over the limit. Dropping the first leaves exactly 1000, which passes.
  const many = Array.from({ length: 1001 }, (_, index) => line(index + 1));
  expect(buildStockCount({ ...input, items: many }, "id")).toEqual({
    ok: false,
    errors: ["یک سند انبار حداکثر ۱۰۰۰ ردیف دارد."],
  });
  expect(build("ISSUE", many.slice(1)).ok).toBe(true);
});

// The stock change since the start is added back: 9 - 7 = 2, so 7 counted becomes 9. No floor
// applies, so 9 + (0 - 10) gives -1.
test.each([
  ["nothing moved", 9, 9, "7", "7"],
  ["two were sold before the shelf was counted", 9, 7, "7", "9"],
  ["a part of a kilo was sold", 12.5, 12.2, "12.15", "12.45"],
  ["goods came in", 2, 12, "11", "1"],
  ["more came in than can be told", 0, 10, "9", "-1"],
  ["the stock of that moment is unknown", 9, null, "7", "7"],
])("since the count began, %s", (_, stockAtStart, stockThen, countedQuantity, expected) => {
  expect(countedAtStart({ countedQuantity, stockThen }, stockAtStart)).toBe(expected);
});

test("ids stay with their variants, and only missing ones are made", () => {
  let count = 0;
  const makeId = () => `id-${++count}`;
  const first = ensureStockFormIds(null, [line(10)], makeId);
  expect(ensureStockFormIds(first, [line(10)], makeId)).toBe(first);
  const second = ensureStockFormIds(first, [line(11)], makeId);
  // Line ids are made before the document's, hence "id-1" for variant 10 and "id-2" for the
  // document. Variant 10 keeps its id even though it is no longer among the items.
  expect(second).toEqual({ document: "id-2", lines: { 10: "id-1", 11: "id-3" } });
});
