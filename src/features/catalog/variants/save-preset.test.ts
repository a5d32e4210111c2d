/*
 * Checks how variant drafts become the input for a preset, which drafts are refused with what
 * message, and how saving resumes after a failed binding. The cases share a small catalogue of two
 * keys with two values each, and helpers fill in the other fields, so a case states only what
 * differs. Mock `create` and `bind` functions record what would be sent.
 */
import type { VariantDraft } from "../product-form/variant-drafts";
import { buildVariantPresetInput, saveVariantPresetDraft } from "./save-preset";
import type { VariantPreset } from "./types";

const keys = [
  { id: 1, name: "color", displayName: "رنگ" },
  { id: 2, name: "size", displayName: "اندازه" },
];
const values = [
  { id: 11, keyId: 1, value: "سرخ" },
  { id: 12, keyId: 1, value: "سبز" },
  { id: 21, keyId: 2, value: "L" },
  { id: 22, keyId: 2, value: "M" },
];
/**
 * Splits the text at spaces, so "سرخ L" gives two attributes in that order. `fields` comes last
 * and can override anything, even set `attributes` to undefined.
 */
const variant = (text: string, fields: Partial<VariantDraft> = {}): VariantDraft => ({
  localId: text,
  title: text,
  attributes: text.split(" ").map((value) => {
    // A value that is not listed falls back to key 1, so "بنفش" passes the key lookup and fails at
    // the value.
    const keyId = values.find((one) => one.value === value)?.keyId ?? 1;
    // The id 0 does not count as saved, so the key has to be found by its name.
    return { keyId: 0, keyName: keys[keyId - 1].name, value };
  }),
  barcode: "",
  active: true,
  saleKind: "BOTH",
  ...fields,
});
const build = (variants: VariantDraft[], options: object = {}) =>
  buildVariantPresetInput({
    name: " الگو ",
    variants,
    keys,
    values,
    currencyId: 1,
    includePrice: true,
    includeDiscount: false,
    ...options,
  });
const all = ["سرخ L", "سرخ M", "سبز L", "سبز M"].map((one) => variant(one));

test("all combinations make a preset", () => {
  // This draft names L before سرخ, so key 2 gets `ordered` 0, while the combination key still
  // begins with 1:11. Its discount of 9 must become null, as `includeDiscount` is false.
  const priced = [variant("L سرخ", { price: 5, discountPercent: 9, currencyId: 1 }), ...all.slice(1)];
  const { input } = build(priced);
  expect(input).toMatchObject({
    name: "الگو",
    currencyId: 1,
    attributes: [
      { attributeKeyId: 2, attributeValueIds: [21, 22], ordered: 0 },
      { attributeKeyId: 1, attributeValueIds: [11, 12], ordered: 1 },
    ],
  });
  expect(input?.combinationPrices.slice(0, 2)).toEqual([
    { combinationKey: "1:11|2:21", price: 5, discountPercent: null, currencyId: 1 },
    { combinationKey: "1:11|2:22", price: null, discountPercent: null, currencyId: 1 },
  ]);
  expect(build(priced, { includePrice: false }).input).toMatchObject({ combinationPrices: [] });
});

test.each<[string, VariantDraft[], string, object]>([
  ["no name", all, "نام الگو را وارد کنید", { name: " " }],
  ["a missing combination", all.slice(1), "همه ترکیب‌های ویژگی‌ها", {}],
  ["different keys", [all[0], variant("سبز")], "ویژگی‌های یکسان", {}],
  ["a plain variant", [variant("x", { attributes: undefined })], "ویژگی‌های «x»", {}],
  ["an unknown value", [variant("بنفش")], "مقدار «بنفش» برای «رنگ»", {}],
  ["two keys of one name", all, "ویژگی «color»", { keys: [...keys, { id: 3, name: "Color" }] }],
  ["one combination twice", [all[0], all[0]], "ترکیب تکراری «سرخ L»", {}],
  ["a price in another currency", [variant("سرخ", { price: 12, currencyId: 2 })], "قیمت «سرخ»", {}],
])("%s makes none", (_, variants, problem, options) => {
  expect(build(variants, options).error).toContain(problem);
});

test("after a failed binding only the binding is sent again", async () => {
  const create = jest.fn(async () => ({ id: 8, name: "الگو" }) as VariantPreset);
  const bind = jest.fn().mockRejectedValueOnce(new Error("قطع شد")).mockResolvedValue(undefined);
  const pending: { presetId: number; categoryIds: number[] }[] = [];
  const common = { create, bind, onCreated: (binding: (typeof pending)[0]) => pending.push(binding) };
  const { input } = build(all);
  if (!input) throw new Error("no preset");
  await expect(saveVariantPresetDraft({ ...common, request: { input, categoryIds: [3] } })).rejects.toThrow(
    "قطع شد",
  );
  // `onCreated` ran before the rejection, so `pending[0]` already holds preset 8 and category 3.
  await saveVariantPresetDraft({ ...common, request: { pendingBinding: pending[0] } });
  expect(create).toHaveBeenCalledTimes(1);
  expect(bind).toHaveBeenLastCalledWith({ presetId: 8, categoryIds: [3] });
});
