/*
 * Checks the rules for a product's variants without any screen: which combinations are the same,
 * how a new selection or a preset turns into variants, what makes a list invalid, and how prices
 * follow defaults, currencies and locks. Drafts come from two small builders, and each test passes
 * them to the functions under test and compares the returned lists or messages. The only state
 * shared between tests is the counter behind the local ids, so tests don't depend on their order.
 */
import type { VariantDraft } from "../product-form/variant-drafts";
import { applyVariantBatchPriceInCurrency, validateVariantBatchPrice } from "./batch-pricing";
import { buildPresetCombinationKey, buildVariantItemsFromPreset } from "./combinations";
import {
  hasVariantPricingChanged,
  resolvePricingInCurrency,
  updateVariantPricingDefaults,
  withoutLockedVariantPricing,
} from "./pricing-defaults";
import {
  getVariantCombinationIdentity,
  getVariantSelectionCount,
  getVariantSelectionDimensions,
  reconcileVariantSelection,
} from "./selection";
import { validateEditedVariant, validateVariantDraft } from "./validate-variants";

/**
 * Gives each draft its own `localId`. Since `toEqual` compares that field too, an expected list
 * proves which draft came back and not just one that looks like it.
 */
let made = 0;
/**
 * The given fields are spread last, so a test can override any default, including the title. Two
 * drafts without a title of their own therefore clash on purpose in the duplicate cases.
 */
const draft = (fields: Partial<VariantDraft>): VariantDraft => ({
  localId: `v${++made}`,
  title: "تنوع",
  barcode: "",
  active: true,
  saleKind: "BOTH",
  ...fields,
});
/** Makes a variant from key ids, key names and values, such as "3:رنگ=قرمز 5:سایز=XL". A "_" becomes a space. */
const combo = (text: string, fields: Partial<VariantDraft> = {}) =>
  draft({
    title: text,
    isAttributeBased: true,
    attributes: text
      .split(" ")
      .filter(Boolean)
      .map((part) => {
        // A part that doesn't fit the pattern leaves `value` undefined, and the next line then
        // throws, so a mistyped combination fails at once. Only the first "_" of a value becomes a
        // space.
        const [, keyId, keyName, value] = part.match(/(\d+):(.*)=(.*)/) ?? [];
        return { keyId: Number(keyId), keyName, value: value.replace("_", " ") };
      }),
    ...fields,
  });

// Order, letter case, Arabic letter forms and outer blanks don't matter, but a half-space does.
// Key id 0 stands for an unsaved key: it doesn't match a saved key of the same name, and two
// unsaved keys are told apart by name.
test.each([
  ["another order", "3:رنگ=قرمز 5:سایز=XL", "5:سایز=xl 3:رنگ=قرمز", true],
  ["Arabic letters and blanks", "3:رنگ=مشكي", "3:رنگ=_مشکی", true],
  ["a half-space", "3:رنگ=نیم‌روشن", "3:رنگ=نیمروشن", false],
  ["an unsaved key", "0:رنگ=قرمز", "7:رنگ=قرمز", false],
  ["two unsaved keys", "0:رنگ=قرمز", "0:جنس=قرمز", false],
])("combinations that differ in %s", (_, a, b, same) => {
  expect(getVariantCombinationIdentity(combo(a)) === getVariantCombinationIdentity(combo(b))).toBe(same);
});

test("new combinations take the place of old ones, and what comes back is the variant that was there", () => {
  const plain = draft({ title: "ساده" });
  const locked = combo("1:رنگ=سبز", { readOnly: true });
  const red = combo("1:رنگ=قرمز", { id: 4, price: 7 });
  const blue = combo("1:رنگ=آبی", { id: 5 });
  const oldWhite = combo("1:رنگ=سفید", { id: 6, price: 9 });
  const [white, redAgain, green, black] = ["سفید", "قرمز", "سبز", "سیاه"].map((one) => combo(`1:رنگ=${one}`));
  // The arguments are the current variants, the new selection and the variants removed earlier.
  // The current list holds red twice, once inactive without an id and once saved, and the
  // selection names black twice.
  const result = reconcileVariantSelection(
    [combo("1:رنگ=قرمز", { active: false }), red, plain, blue, locked],
    [white, redAgain, green, black, black],
    [oldWhite, combo("1:رنگ=قرمز")],
  );
  // The plain and the locked variant stay although the selection doesn't name them as such. White
  // returns as the removed variant with id 6 and price 9, red as the saved one with id 4, green is
  // already covered by the locked variant, and black comes in once.
  expect(result.items).toEqual([plain, locked, oldWhite, red, black]);
  // Of the variants that drop out, only saved blue is reported. The inactive red has no id and
  // isn't listed.
  expect(result.removed).toEqual([blue]);
});

test("a selection counts distinct values, and nothing while a key has none", () => {
  const dimensions = getVariantSelectionDimensions([
    combo("1:رنگ=Red 2:سایز=L"),
    combo("1:رنگ=red 2:سایز=M"),
    combo("1:رنگ=سبز 2:سایز=L", { readOnly: true }),
  ]);
  // "Red" and "red" merge under the spelling that came first, and the read-only green adds no
  // value.
  expect(dimensions.map((one) => one.values.map(({ value }) => value))).toEqual([["Red"], ["L", "M"]]);
  // One colour times two sizes gives 2.
  expect(getVariantSelectionCount(dimensions)).toBe(2);
  // An added key without values makes the product 0, so nothing can be built until each key has a
  // value.
  expect(getVariantSelectionCount([...dimensions, { ...dimensions[0], values: [] }])).toBe(0);
});

test("a preset gives its combinations in order, each with its price", () => {
  const key = (attributeKeyId: number, ordered: number | undefined, values: [number, string][]) => ({
    attributeKeyId,
    ordered,
    attributeKey: { name: `k${attributeKeyId}` },
    values: values.map(([attributeValueId, value]) => ({ attributeValueId, attributeValue: { value } })),
  });
  // Key 3 has no `ordered`, key 10 has 2, and key 5 has no values. Key 5 must be passed over
  // rather than bring the number of combinations down to zero.
  const preset = {
    id: 1,
    name: "الگو",
    attributes: [
      key(10, 2, [
        [7, "S"],
        [8, "M"],
      ]),
      key(3, undefined, [[4, "قرمز"]]),
      key(5, 0, []),
    ],
    combinationPrices: [
      { combinationKey: "3:4|10:7", price: "12000", discountPercent: "5" },
      { combinationKey: "3:4|10:8", price: " ", discountPercent: null },
    ],
  };
  // Key ids are sorted as numbers: 3 comes before 10, where a sort as text would put "10" first.
  // The stored price keys use the same order, so a mismatch would lose the prices.
  expect(buildPresetCombinationKey([10, 3].map((id) => ({ attributeKeyId: id, attributeValueId: id })))).toBe(
    "3:3|10:10",
  );
  // The first combination, "3:4|10:7", gets its price and discount as numbers. The blank price of
  // the second must become `undefined`, since `Number(" ")` would make it 0, a free product.
  expect(
    buildVariantItemsFromPreset(preset).map((one) => [one.title, one.price, one.discountPercent]),
  ).toEqual([
    ["k3: قرمز، k10: S", 12000, 5],
    ["k3: قرمز، k10: M", undefined, undefined],
  ]);
});

const INCOMPLETE = "همهٔ ویژگی‌های «1:رنگ=قرمز» را مقداردهی کنید.";
// The first problem found is the one reported: a blank title hides the price of -1 behind it. A
// price of 0 and a discount of exactly 100 pass. Inactive variants don't count as duplicates, and
// read-only ones aren't checked themselves, yet an editable variant may not repeat one.
test.each<[string, VariantDraft[], string | undefined]>([
  ["nothing", [], undefined],
  ["no title", [draft({ title: " " }), draft({ price: -1 })], "عنوان تنوع را وارد کنید."],
  ["a key missing", [combo("1:رنگ=قرمز"), combo("1:رنگ=آبی 2:سایز=L")], INCOMPLETE],
  ["one key twice", [combo("1:Color=a 2:color=b")], "ویژگی تکراری در «1:Color=a 2:color=b» وجود دارد."],
  ["no number", [draft({ price: Number.NaN })], "قیمت «تنوع» معتبر نیست."],
  ["free", [draft({ price: 0, discountPercent: 100 })], undefined],
  ["over 100 %", [draft({ discountPercent: 100.5 })], "تخفیف «تنوع» باید بین صفر و صد باشد."],
  ["the same title", [draft({ title: "الف" }), draft({ title: " الف" })], "ترکیب « الف» تکراری است."],
  ["one taken away", [combo("1:رنگ=قرمز", { active: false }), combo("1:رنگ=قرمز")], undefined],
  ["two of the panel's", [draft({ readOnly: true }), draft({ readOnly: true, price: -1 })], undefined],
  ["one of the panel's", [draft({ readOnly: true }), draft({})], "ترکیب «تنوع» تکراری است."],
])("a list with %s", (_, variants, problem) => {
  expect(validateVariantDraft(variants)).toBe(problem);
});

test("a key can be added to one variant after another", () => {
  const [first, second] = [combo("1:رنگ=قرمز"), combo("1:رنگ=آبی")];
  const edited = { ...combo("1:رنگ=قرمز 2:سایز=L"), localId: first.localId };
  // After the edit only the first variant has a size, which the check of a whole list would refuse
  // as incomplete. The check of a single edit lets it pass, or a second key could never be added
  // one variant at a time.
  expect(validateEditedVariant([first, second], edited)).toBeUndefined();
  // The shared `localId` marks which variant is replaced, so this edit turns the first into a copy
  // of the second and is refused.
  expect(validateEditedVariant([first, second], { ...second, localId: first.localId })).toContain("تکراری");
});

test("variants follow the base price as long as they had none of their own", () => {
  // Returns the prices after the base price moves from `before` to `after`. The four drafts stand
  // for a price equal to the base, none, one of its own and a locked one.
  const prices = (before?: number, after?: number) =>
    updateVariantPricingDefaults(
      [draft({ price: 100 }), draft({}), draft({ price: 90 }), draft({ price: 100, readOnly: true })],
      { price: before },
      { price: after },
    ).map((one) => one.price);
  expect(prices(100, 120)).toEqual([120, 120, 90, 100]);
  // With no earlier base, the 100 counts as the variant's own price and stays; only the empty one
  // is filled.
  expect(prices(undefined, 120)).toEqual([100, 120, 90, 100]);
  expect(prices(100, undefined)).toEqual([undefined, undefined, 90, 100]);
});

test("the base price keeps its currency in a variant that was priced in another", () => {
  const dollars = draft({ id: 1, currencyId: 2, priceCleared: true });
  const own = draft({ id: 2, currencyId: 2, price: 0 });
  // The base price is in currency 1. The variant without a price takes both the amount and that
  // currency, because 50000 under its old currency 2 would be another price. A price of 0 counts
  // as set and keeps its currency.
  const [filled, kept] = resolvePricingInCurrency([dollars, own], { price: 50000 }, 1);
  expect(filled).toMatchObject({ price: 50000, currencyId: 1, priceCleared: false });
  expect(kept).toMatchObject({ price: 0, currencyId: 2 });
});

test("a locked price goes out as it was saved, and a new variant without one", () => {
  const saved = [draft({ id: 1, price: 100, discountPercent: 5 })];
  const edited = [
    draft({ id: 1, price: 150, discountPercent: 20 }),
    draft({ price: 80, discountPercent: 20 }),
  ];
  // Price is locked and discount is open, so the saved variant sends its old 100 with the new 20.
  // The new variant has nothing saved to fall back on and goes out without a price or a discount.
  const sent = withoutLockedVariantPricing(edited, saved, { price: false, discount: true });
  expect(sent.map((one) => [one.price, one.discountPercent])).toEqual([
    [100, 20],
    [undefined, undefined],
  ]);
});

// A difference of 0.0000001 and a missing discount against 0 are no change, but a missing price
// against 0 is.
test.each([
  [{ price: 100 }, { price: 100.0000001, discountPercent: 0 }, false],
  [{}, { price: 0 }, true],
  [{ price: 5, discountPercent: 1 }, { price: 5 }, true],
])("the pricing %j against %j", (a, b, changed) => {
  expect(hasVariantPricingChanged(a, b)).toBe(changed);
});

test("a price for all leaves out variants in another currency, but not their discount", () => {
  const variants = [
    draft({ priceCleared: true }),
    draft({ currencyId: 2, price: 3 }),
    draft({ readOnly: true }),
  ];
  // The odd spelling " tmn" checks that codes are compared without regard to case and blanks.
  const codeOf = (one: VariantDraft) => (one.currencyId ? "USD" : " tmn");
  const result = applyVariantBatchPriceInCurrency(
    variants,
    { price: 1000, discountPercent: 10 },
    "TMN",
    codeOf,
  );
  // Only the dollar variant counts as skipped; the read-only one is left as it was without being
  // counted.
  expect(result.skipped).toBe(1);
  expect(result.variants).toEqual([
    { ...variants[0], price: 1000, discountPercent: 10, priceCleared: false },
    { ...variants[1], discountPercent: 10 },
    variants[2],
  ]);
  expect(applyVariantBatchPriceInCurrency(variants, { price: 9 }, "TMN", codeOf).variants[1]).toEqual(
    variants[1],
  );
});

// An empty change is refused, while 0 and false count as real changes. When both numbers are
// wrong, the price is reported first.
test.each([
  [{}, "حداقل یک تغییر گروهی را مشخص کنید."],
  [{ price: -1, discountPercent: 101 }, "قیمت باید صفر یا بیشتر باشد."],
  [{ discountPercent: 101 }, "تخفیف باید بین صفر و صد باشد."],
  [{ price: 0, infiniteInventory: false }, undefined],
])("the change %j for all", (change, problem) => {
  expect(validateVariantBatchPrice(change)).toBe(problem);
});
