/*
 * Checks how range text expands into codes, how codes sort, how many locations a generator would
 * create, and which level may sit under which.
 */
import { expandStorageRange } from "../hosted-service/inventory/storage-range";
import { checkStorageLevelPlacement, countStorageGeneratorNodes, storageSortKey } from "./storage-locations";

test.each([
  ["A..C, ۱..۳", ["A", "B", "C", "1", "2", "3"]],
  ["008..011", ["008", "009", "010", "011"]],
  ["1..03", ["1", "2", "3"]],
  ["b1، B 1", ["B1"]],
  ["..5", ["..5"]],
])("the range %s", (text, codes) => {
  expect(expandStorageRange(text)).toEqual(codes);
});

// The limit of 5000 applies to a single range and also to the total: 3000 + 3000 is refused
// although each part fits.
test.each([
  [" ، ", "بازه خالی است"],
  ["C..A", "بازهٔ «C..A» برعکس است"],
  ["1..2..3", "بازهٔ «1..2..3» معتبر نیست؛ مثل A..F یا 1..20 بنویسید"],
  ["1..5001", "بازهٔ «1..5001» بیش از 5000 مقدار دارد"],
  ["1..3000, 3001..6000", "بازه بیش از 5000 مقدار دارد"],
  ["x".repeat(33), `کد «${"X".repeat(33)}» بیش از حد طولانی است`],
])("the range %s is refused", (text, message) => {
  expect(() => expandStorageRange(text)).toThrow(message);
});

// Numbers are padded to eight digits, so A2 becomes A00000002 and precedes A00000010. The hyphen
// sorts before digits, which puts "A-۰۱" first.
test("codes sort by their numbers", () => {
  const codes = ["A10", "b1", "A2", "A-۰۱"];
  expect(codes.sort((a, b) => (storageSortKey(a) < storageSortKey(b) ? -1 : 1))).toEqual([
    "A-۰۱",
    "A2",
    "A10",
    "b1",
  ]);
});

test("a generator's size is known before it runs, however absurd", () => {
  expect(countStorageGeneratorNodes([3, 4, 5])).toBe(75);
  // The second level already reaches 1e18, past the cutoff, so the function returns early.
  expect(countStorageGeneratorNodes([1e9, 1e9, 1e9])).toBe(Number.MAX_SAFE_INTEGER);
});

/**
 * Levels 2 and 5 are optional. Placing level 4 under level 1 therefore reports only 3 as skipped.
 */
const levels = [false, true, false, false, true].map((isOptional, index) => ({
  id: index + 1,
  order: index + 1,
  isOptional,
}));

test.each([
  [3, 1, { ok: true }],
  [4, 1, { ok: false, code: "REQUIRED_LEVEL_SKIPPED", skippedOrders: [3] }],
  [3, null, { ok: false, code: "REQUIRED_LEVEL_SKIPPED", skippedOrders: [1] }],
  [1, 4, { ok: false, code: "PARENT_LEVEL_NOT_ABOVE" }],
  [9, null, { ok: false, code: "LEVEL_NOT_FOUND" }],
])("level %s under %s", (levelId, parentLevelId, expected) => {
  expect(checkStorageLevelPlacement({ levels, levelId, parentLevelId })).toEqual(expected);
});
