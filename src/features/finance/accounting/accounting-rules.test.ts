/*
 * Checks the labels and source links of journal entries, and which rows the chart of accounts
 * shows for a search and a set of expanded ids. The journal cases pass small literals straight to
 * the label functions. The chart cases share one small tree, and `shown` reduces each visible row
 * to "depth:code", so one expected list covers order, nesting and visibility together.
 */
import type { ChartNode } from "@/domain/accounting/records";
import { flattenChartTree } from "./chart/chart-tree";
import { journalNumberLabel, journalSourceLabel, journalSourceLink } from "./journal/journal-labels";

const entry = { type: "GENERAL", origin: "MANUAL" };

// The origin "toString" is a name that plain objects inherit. A label lookup without an own-key
// check would find a function there instead of falling back to "سند".
test.each([
  [{ ...entry, sourceType: "TreasuryVoucher", tags: ["payment", "receipt"] }, "دریافت"],
  [{ ...entry, sourceType: "TreasuryVoucher" }, "دریافت و پرداخت"],
  [{ ...entry, sourceType: "Expense", tags: ["income"] }, "درآمد"],
  [{ ...entry, type: "OPENING" }, "افتتاحیه"],
  [entry, "سند دستی"],
  [{ type: "GENERAL", origin: "toString", sourceType: "Unknown" }, "سند"],
])("%j comes from %s", (one, label) => {
  expect(journalSourceLabel(one)).toBe(label);
});

test("the document behind an entry", () => {
  // Refs that are equal after trimming count as one cheque and blank ones are ignored, but two
  // different cheques give no link.
  const cheques = (...refs: string[]) =>
    journalSourceLink({ sourceType: "ChequeEvent", lines: refs.map((trackingRef) => ({ trackingRef })) });
  expect(cheques("c1", " c1 ", "")).toEqual({ kind: "cheque", id: "c1" });
  expect(cheques("c1", "c2")).toBeNull();
  // The link needs `targetId` from the ref. The voucher's own id "v" is not used in its place.
  const voucher = { type: "TreasuryVoucher", id: "v", ref: { kind: "treasury_voucher" } };
  expect(journalSourceLink({ source: voucher })).toBeNull();
  expect(
    journalSourceLink({ source: { ...voucher, ref: { kind: "treasury_voucher", targetId: "7" } } }),
  ).toEqual({
    kind: "voucher",
    id: "7",
  });
  expect([{ number: 0 }, { number: null, draftNumber: 4 }, {}].map(journalNumberLabel)).toEqual([
    "سند ۰",
    "پیش‌نویس ۴",
    "سند",
  ]);
});

/**
 * The id equals the code, so the expanded ids below can be written as codes.
 */
const node = (code: string, name: string, ...children: ChartNode[]) =>
  ({ id: code, code, name, children }) as ChartNode;
const chart = [
  node("1", "دارایی", node("11", "نقد", node("1101", "صندوق"), node("1102", "بانک‌ها")), node("21", "کالا")),
  node("6", "هزینه", node("61", "اجاره")),
];
const shown = (query: string, ...expanded: string[]) =>
  flattenChartTree(chart, new Set(expanded), query).map(({ node: { code }, depth }) => `${depth}:${code}`);

test("a search opens the way to what it finds, and a found account opens whole", () => {
  expect(shown("")).toEqual(["0:1", "0:6"]);
  // Account 61 is in the expanded set but stays hidden, because its parent 6 is collapsed.
  expect(shown("", "1", "61")).toEqual(["0:1", "1:11", "1:21", "0:6"]);
  // The query has an Arabic kaf and the account name a Persian one, so this passes only if both
  // are normalized.
  expect(shown("بانك")).toEqual(["0:1", "1:11", "2:1102"]);
  expect(shown("۱۱۰")).toEqual(["0:1", "1:11", "2:1101", "2:1102"]);
  expect(shown("نقد")).toEqual(["0:1", "1:11"]);
  expect(shown("نقد", "11")).toEqual(["0:1", "1:11", "2:1101", "2:1102"]);
});
