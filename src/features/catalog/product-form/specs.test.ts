/*
 * Checks the pure spec helpers: when a reopened sheet keeps its rows, how suggestions merge, and
 * how category ids are normalized.
 */
import {
  mergeSuggestedSpecs,
  normalizeCategoryIds,
  resolveDraftOnOpen,
  type SpecInput,
  seedRows,
  signatureOf,
} from "./specs";

const material: SpecInput = { label: "جنس", value: "سفال" };
const weight: SpecInput = { label: "وزن", value: "۲ کیلو" };

test.each<[string, SpecInput[] | undefined, SpecInput[], "seed" | "keep"]>([
  ["nothing was left", undefined, [material], "seed"],
  ["the product's specs are as they were", [material, { label: "", value: "" }], [material], "keep"],
  ["blank rows were left and the specs have changed", [material, { label: "", value: "" }], [weight], "seed"],
  ["a real change was left and the specs have changed", [{ ...material, value: "چینی" }], [weight], "keep"],
])("the sheet opens when %s", (_, parked, record, result) => {
  // The sheet was always seeded from `material`, so a record of `weight` means the product has
  // changed since. Blank parked rows are dropped before the comparison and do not count as an
  // edit.
  const seedSignature = signatureOf([material]);
  expect(resolveDraftOnOpen({ parked: parked && seedRows(parked), record, seedSignature })).toBe(result);
});

test("a suggestion for a spec that is there under another spelling is no new one", () => {
  const existing = [{ label: "كشور سازنده", value: "ایران" }];
  expect(
    mergeSuggestedSpecs(existing, [
      { label: "کشور‌سازنده", value: "x" },
      { label: "رنگ", value: " " },
    ]),
  ).toBe(existing);
  // Both suggestions share a key, so the first one wins and the value "۳" is dropped.
  expect(mergeSuggestedSpecs(existing, [weight, { ...weight, value: "۳" }])).toEqual([...existing, weight]);
});

test("the same categories ask the same question", () => {
  expect(normalizeCategoryIds(["3", 0, -1, 3, "x", 2])).toEqual([2, 3]);
});
