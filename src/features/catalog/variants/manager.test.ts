import { FULL_PRODUCT_FIELD_ACCESS } from "../product-form/field-access";
import type { VariantDraft } from "../product-form/variant-drafts";
import {
  applyBatch,
  applyPreset,
  buildCombinations,
  type ManagedProduct,
  type ManagerOutcome,
  type ManagerState,
  openManager,
  removeVariant,
  reopenManager,
  saveVariants,
  withVariant,
} from "./manager";
import type { VariantPreset } from "./types";

const COLOURS = ["سرخ", "سبز", "آبی"];
const colour = (index: number, fields: Partial<VariantDraft> = {}): VariantDraft => ({
  localId: `variant-${index}`,
  title: COLOURS[index],
  isAttributeBased: true,
  attributes: [{ keyId: 1, keyName: "رنگ", valueId: index + 10, value: COLOURS[index] }],
  barcode: "",
  active: true,
  saleKind: "BOTH",
  ...fields,
});
const chosen = (...indexes: number[]) => [
  {
    attributeKeyId: 1,
    attributeKeyName: "رنگ",
    values: indexes.map((index) => ({ attributeValueId: index + 10, value: COLOURS[index] })),
  },
];
/** Red at 12 dollars, green without a price. */
const preset: VariantPreset = {
  id: 7,
  name: "رنگ‌ها",
  attributes: [
    {
      attributeKeyId: 1,
      attributeKey: { name: "رنگ" },
      values: [0, 1].map((index) => ({
        attributeValueId: index + 10,
        attributeValue: { value: COLOURS[index] },
      })),
    },
  ],
  combinationPrices: [{ combinationKey: "1:10", price: 12, currencyId: 2 }],
};
const product = (fields: Partial<ManagedProduct> = {}): ManagedProduct => ({
  variants: [],
  fieldAccess: FULL_PRODUCT_FIELD_ACCESS,
  currencyId: 1,
  defaultPrice: 500,
  infiniteInventory: false,
  allowInfiniteInventory: true,
  ...fields,
});
const withoutPrice = { ...FULL_PRODUCT_FIELD_ACCESS, price: false };
const codeOf = (currencyId?: number) => (currencyId === 2 ? "USD" : "TMN");

/** Answers every question with yes. */
function agreed(outcome: ManagerOutcome): ManagerState {
  if ("question" in outcome) return agreed(outcome.question.outcome);
  if ("save" in outcome) throw new Error("already saved");
  return outcome.state;
}
const problemOf = (outcome: ManagerOutcome) => ("state" in outcome ? outcome.state.error : undefined);
const titles = (state: ManagerState) => state.variants.map((one) => one.title);

test("a deleted variant comes back with its price when its combination is built again", () => {
  const own = product({ variants: [colour(0, { id: 1, price: 90 }), colour(1, { id: 2 })] });
  const opened = openManager(own);
  const rest = agreed(removeVariant(opened, own.variants[0]));
  expect(titles(rest)).toEqual(["سبز"]);
  const built = buildCombinations({ ...rest, dimensions: chosen(0, 1, 2) }, own);
  expect("state" in built && built.state.variants).toMatchObject([
    { id: 1, price: 90 },
    { id: 2 },
    { price: 500, infiniteInventory: false },
  ]);
});

test("combinations are removed only after a question that counts them", () => {
  const own = product({ variants: [colour(0), colour(1), colour(2)] });
  const outcome = buildCombinations({ ...openManager(own), dimensions: chosen(0) }, own);
  expect("question" in outcome && outcome.question.description).toContain("۲ تنوع");
  expect(titles(agreed(outcome))).toEqual(["سرخ"]);
  const withoutValues = { ...openManager(own), dimensions: chosen() };
  expect(buildCombinations(withoutValues, own)).toEqual({ state: withoutValues });
});

test("a colour that was taken away counts no more, and is sold again once it is chosen", () => {
  const own = product({ variants: [colour(0, { id: 1 }), colour(1, { id: 2, price: 90, active: false })] });
  const opened = openManager(own);
  expect(opened.dimensions).toEqual(chosen(0));
  const sold = (outcome: ManagerOutcome) =>
    "state" in outcome && outcome.state.variants.map(({ id, active }) => [id, active]);
  const withBlue = buildCombinations({ ...opened, dimensions: chosen(0, 2) }, own);
  expect(sold(withBlue)).toEqual([
    [1, true],
    [undefined, true],
    [2, false],
  ]);
  const withGreen = buildCombinations({ ...opened, dimensions: chosen(0, 1) }, own);
  expect(sold(withGreen)).toEqual([
    [1, true],
    [2, true],
  ]);
  // If a variant is deactivated in the editor, its colour stays selected, and building again must not reactivate it.
  const paused = { ...agreed(withGreen), variants: own.variants, dimensions: chosen(0, 1, 2) };
  expect(sold(buildCombinations(paused, own))).toContainEqual([2, false]);
});

test("a preset brings its prices in their own currency, and leaves the others in theirs", () => {
  const stock = [{ branchId: 1, quantity: 3, baseline: 3 }];
  const own = product({
    variants: [
      colour(0, { id: 1, price: 900, currencyId: 1, branchInventories: stock }),
      {
        ...colour(2, { id: 3, price: 700, currencyId: undefined }),
        isAttributeBased: false,
        attributes: undefined,
      },
      { ...colour(1, { price: 800 }), title: "نو", isAttributeBased: false, attributes: undefined },
    ],
  });
  const applied = agreed(applyPreset(openManager(own), own, preset));
  expect(applied.variants).toMatchObject([
    { id: 3, price: 700, currencyId: 1 },
    { title: "نو", price: undefined },
    { id: 1, price: 12, currencyId: 2, branchInventories: stock },
    { title: "رنگ: سبز", price: undefined },
  ]);
  expect(applied.currencyId).toBe(2);
});

test("a preset without prices changes none", () => {
  const own = product({ variants: [colour(0, { id: 1, price: 900 })] });
  const unpriced = { ...preset, combinationPrices: [{ combinationKey: "1:10", price: null, currencyId: 2 }] };
  const applied = agreed(applyPreset(openManager(own), own, unpriced));
  expect(saveVariants(applied, own, [])).toMatchObject({
    save: { apply: { presetId: 7, currencyId: undefined }, variants: [{ price: 900 }, { price: undefined }] },
  });
});

test("who may not change prices takes a preset's combinations alone", () => {
  const own = product({ fieldAccess: withoutPrice });
  const applied = applyPreset(openManager(own), own, preset);
  expect("state" in applied && applied.state).toMatchObject({ preset: undefined, currencyId: 1 });
  expect(agreed(applied).variants.map((one) => one.price)).toEqual([undefined, undefined]);
});

test("a price for all says how many it left out, and stock without limit reaches deleted variants too", () => {
  const own = product({ variants: [colour(0), colour(1, { currencyId: 2 }), colour(2, { currencyId: 2 })] });
  const removed = [colour(0)];
  const changed = applyBatch({ ...openManager(own), removed }, { price: 5, infiniteInventory: true }, codeOf);
  expect(changed.error).toContain("روی ۲ تنوع اعمال نشد");
  expect(changed.variants.map((one) => one.price)).toEqual([5, undefined, undefined]);
  expect(changed.removed[0].infiniteInventory).toBe(true);
  expect(saveVariants(changed, own, [])).toMatchObject({ save: { options: { infiniteInventory: true } } });
});

test("a colour that joins after a price for all costs what the others do", () => {
  const own = product({ variants: [colour(0, { id: 1, price: 500 }), colour(1, { id: 2, price: 500 })] });
  const raised = applyBatch(openManager(own), { price: 550, discountPercent: 10 }, codeOf);
  const built = agreed(buildCombinations({ ...raised, dimensions: chosen(0, 1, 2) }, own));
  expect(built.variants[2]).toMatchObject({ price: 550, discountPercent: 10 });
});

test("first variants that were left unsaved follow the product's price, but not into another currency", () => {
  const own = product();
  const built = agreed(buildCombinations({ ...openManager(own), dimensions: chosen(0, 1) }, own));
  const left = { ...built, variants: withVariant(built.variants, { ...built.variants[1], price: 90 }) };
  const pricesAt = (fields: Partial<ManagedProduct>) =>
    reopenManager(left, own, product(fields)).variants.map((one) => one.price);
  expect(pricesAt({ defaultPrice: 600 })).toEqual([600, 90]);
  expect(pricesAt({ defaultPrice: 3, currencyId: 2 })).toEqual([]);
});

const row = (fields: object) => colour(0, { branchInventories: [{ branchId: 1, quantity: 2, ...fields }] });
test.each<[string, VariantDraft, string | undefined]>([
  ["a cleared price", colour(0, { priceCleared: true }), "برای پاک‌کردن قیمت «سرخ»"],
  ["stock of a new variant", row({}), undefined],
  ["an unread baseline", { ...row({}), id: 4 }, "موجودی «سرخ»"],
  ["an unknown branch", row({ branchId: 9 }), "موجودی «سرخ»"],
  ["stock without limit", { ...row({ branchId: 9 }), infiniteInventory: true }, undefined],
  ["stock in no branch", colour(0, { inventoryQuantity: 2 }), "موجودی «سرخ»"],
])("saving %s", (_, variant, problem) => {
  const own = product({ variants: [variant], defaultPrice: undefined });
  const outcome = saveVariants(openManager(own), own, [{ id: 1 }]);
  if (problem) expect(problemOf(outcome)).toContain(problem);
  else expect(outcome).toMatchObject({ save: { options: undefined } });
});

describe("a product of a preset", () => {
  const variants = [colour(0, { id: 1, price: 100 }), colour(1, { id: 2, price: 100 })];
  const linked = { variants, linkedPresetId: 7 };
  const repriced = variants.map((one) => ({ ...one, price: 150 }));
  const detached = { save: { detach: { currencyId: 1, options: undefined } } };

  test.each<[string, Partial<ManagedProduct>, VariantDraft[], object]>([
    ["keeps it with other prices", { ...linked, productId: 3 }, repriced, { save: { variants: repriced } }],
    ["asks when new with other prices", linked, repriced, { question: { outcome: detached } }],
    [
      "asks with fewer variants",
      { ...linked, productId: 3 },
      [variants[0]],
      { question: { outcome: detached } },
    ],
    [
      "is refused without the right to prices",
      { ...linked, productId: 3, fieldAccess: withoutPrice },
      [variants[0]],
      { state: { error: expect.stringContaining("برای شما فعال نیست") } },
    ],
  ])("%s", (_, fields, changed, outcome) => {
    const own = product(fields);
    expect(saveVariants({ ...openManager(own), variants: changed }, own, [])).toMatchObject(outcome);
  });

  test("is bound to a chosen one as it is, and leaves it with a change", () => {
    const own = product();
    const applied = agreed(applyPreset(openManager(own), own, preset));
    expect(saveVariants(applied, own, [])).toMatchObject({
      save: { apply: { presetId: 7, currencyId: 2 }, variants: [{ price: 12 }, { price: undefined }] },
    });
    const changed = applyBatch(applied, { discountPercent: 5 }, codeOf);
    expect(saveVariants(changed, own, [])).toMatchObject({
      question: {
        outcome: { save: { detach: { currencyId: 2, options: { replacedPreset: true } } } },
      },
    });
  });
});
