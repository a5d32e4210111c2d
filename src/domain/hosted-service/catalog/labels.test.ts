/*
 * Checks the way from product records to printed labels: building the label items, mending stored
 * presets and printer settings, fitting the barcode, splitting copies into batches and choosing
 * fonts. The small builders at the top give complete records, and a test overrides just what it is
 * about. Presets reach the geometry tests through the resolver, so they have the form that stored
 * presets get. Many expectations use `toMatchObject`, which ignores properties that are not named,
 * though an array must still match in length and order.
 */
import { buildLabelItems, buildLabelItemsForVariants, type LabelOptions } from "@/domain/catalog/label-items";
import type { ProductVariantRecord } from "@/domain/catalog/product-record";
import { splitLabelBatches } from "./label-batches";
import { calibrationWarnings, resolveProductLabelDeviceSettings } from "./label-device";
import { maxCode128NumericDigits, resolvePresetBarcodeGeometry, totalBarcodeModules } from "./label-fit";
import { labelFontFiles, resolveLabelFont } from "./label-fonts";
import { resolveProductLabelPreset, resolveProductLabelSettings } from "./label-presets";
import { ProductLabelPresetInputSchema, ProductLabelPresetValueSchema } from "./label-schemas";
import { LABEL_STOCKS, presetFromStock } from "./label-stocks";
import { validateProductLabelPreset } from "./label-validation";
import { DEFAULT_PRODUCT_LABEL_PRESET } from "./label-vocabulary";

/**
 * The fixed id 9 is what the first test expects back as `priceId`.
 */
const price = (code: string, amount: number | string, discountPercent = 0) => ({
  id: 9,
  price: amount,
  discountPercent,
  currency: { id: 1, code },
});
/**
 * `more` is spread last, so a test can replace the default price, even with an empty list.
 */
const variant = (id: number, more: Partial<ProductVariantRecord> = {}): ProductVariantRecord => ({
  id,
  prices: [price("IRR", 1000)],
  ...more,
});
const options: LabelOptions = { currencyCode: "IRR", symbology: "ean13" };
const mug = (...variants: ProductVariantRecord[]) => ({ name: "ماگ", variants });

// The rial price wins though it comes second and its code is in lower case, and 10 percent off
// 120000 gives 108000. The blank barcode gives way to the system barcode. Branch 1 holds 2.7 and
// 3, which gives a stock of 5 without the 50 of branch 2, and its location is printed although the
// one in branch 2 is primary.
test("a label shows the variant as the shelf knows it", () => {
  const red = variant(1, {
    sku: " MUG-1 ",
    prices: [price("USD", 3), price("irr", "120000", 10)],
    barcode: " ",
    systemBarcode: "2012",
    attributes: [
      { id: 1, keyId: 1, key: { id: 1, name: "color", displayName: "رنگ" }, value: "قرمز" },
      { id: 2, keyId: 2, key: { id: 2, name: "size", displayName: "اندازه" }, value: "بزرگ" },
    ],
    inventories: [
      { branchId: 1, quantity: 2.7 },
      { branch: { id: 1 }, quantity: 3 },
      { branchId: 2, quantity: 50 },
    ],
    storageLocations: [
      { locationId: 1, branchId: 2, fullCode: "B-1", isPrimary: true },
      { locationId: 2, branchId: 1, fullCode: "A-1" },
    ],
  });
  const { items } = buildLabelItems([mug(red)], { ...options, copies: 2.9, locationBranchId: 1 });
  expect(items).toEqual([
    {
      variantId: 1,
      productName: "ماگ",
      variantLine: "اندازه: بزرگ • رنگ: قرمز",
      sku: "MUG-1",
      location: "A-1",
      barcode: { value: "2012", symbology: "ean13" },
      basePrice: 120000,
      finalPrice: 108000,
      discountPercent: 10,
      priceId: 9,
      currencyCode: "IRR",
      copies: 2,
      stockQuantity: 5,
    },
  ]);
});

// Each row gives the variants, the ids of those printed, and the issues as a code and a variant
// id. The id is null when the product has no variant to blame.
test.each([
  [
    "a variant without a price stops only itself",
    [variant(1), variant(2, { prices: [] })],
    [1],
    ["NO_PRICE 2"],
  ],
  [
    "a price in another currency that no longer holds is not printed",
    [variant(1), variant(2, { prices: [{ ...price("USD", 3), active: false }] })],
    [1],
    ["NO_BUSINESS_CURRENCY_PRICE 2"],
  ],
  [
    "of variants that are all inactive the default one is printed",
    [variant(1, { active: false }), variant(2, { active: false, isDefault: true })],
    [2],
    [],
  ],
  ["a product needs a variant", [], [], ["NO_PRICE null"]],
])("%s", (_, variants, printed, reasons) => {
  const { items, issues } = buildLabelItems([mug(...variants)], options);
  expect(items.map((item) => item.variantId)).toEqual(printed);
  expect(issues.map(({ code, variantId }) => `${code} ${variantId}`)).toEqual(reasons);
});

// Here the dollar price still holds, so it stands in for the absent rial price, unlike the
// inactive one in the table above.
test("goods that are priced in dollars alone show dollars", () => {
  const { items } = buildLabelItems([mug(variant(1, { prices: [price("USD", 3)] }))], options);
  expect(items).toMatchObject([{ basePrice: 3, currencyCode: "USD" }]);
});

// Variant 1 has no price, so the label shows variant 2, yet the stock of both is added: 2 + 3 = 5.
// Variant 2 has no attributes, so its SKU serves as the variant line.
test("one label for a product counts the stock of all its variants", () => {
  const stock = (quantity: number) => ({ inventories: [{ branchId: 1, quantity }] });
  const product = mug(variant(1, { ...stock(2), prices: [] }), variant(2, { ...stock(3), sku: "M2" }));
  const { items } = buildLabelItems([product], { ...options, granularity: "product" });
  expect(items).toMatchObject([{ variantId: 2, stockQuantity: 5, variantLine: "M2" }]);
});

// Zero copies become 1, so a chosen variant still gets a label.
test("chosen variants are printed though inactive, unknown ones are reported", () => {
  const rows = [{ variantId: 1, copies: 0 }, { variantId: 7 }];
  const { items, issues } = buildLabelItemsForVariants([mug(variant(1, { active: false }))], rows, options);
  expect(items).toMatchObject([{ variantId: 1, copies: 1 }]);
  expect(issues).toMatchObject([{ code: "NO_PRICE", variantId: 7 }]);
});

const stocks = LABEL_STOCKS.map(({ id }) => id);

// A new stock is covered without a change here, since the ids come from the list itself. The round
// trip through the resolver matters because a preset that it alters would differ from the roll
// that was chosen.
test.each(stocks)(
  "the preset for the roll %s is complete, prints its barcode and stays as it is",
  (stockId) => {
    const preset = presetFromStock({ stockId });
    expect(ProductLabelPresetValueSchema.parse(preset)).toEqual(preset);
    expect(resolveProductLabelPreset(preset)).toEqual(preset);
    expect(preset && validateProductLabelPreset(preset).errors).toEqual([]);
  },
);

// Two labels of 40 mm and a gap of 3 mm need a liner of 83 mm, so 80 is raised. A padding of 9 mm
// falls to 5 on a label 20 mm high, which is below the general maximum of 6. The text under the
// barcode is switched off with the barcode, and null gives the whole default preset.
test.each([
  [{ acrossCount: 2, labelWidthMm: 40, hGapMm: 3, linerWidthMm: 80 }, { linerWidthMm: 83 }],
  [{ labelHeightMm: 20, paddingMm: 9 }, { paddingMm: 5 }],
  [
    { id: "  ", dpi: 600, fontFamily: "arial" },
    { id: "default", dpi: 203, fontFamily: "iranyekanx" },
  ],
  [
    { elements: { barcode: false, hri: true, sku: "yes" } },
    { elements: { barcode: false, hri: false, sku: false } },
  ],
  [null, DEFAULT_PRODUCT_LABEL_PRESET],
])("the stored preset %j is mended", (stored, mended) => {
  expect(resolveProductLabelPreset(stored)).toMatchObject(mended);
});

// The empty object becomes "preset-3" after its place in the stored list, so the dropped string
// before it still counts. An active id that matches no preset falls back to the first one.
test("a stored list of presets keeps the first of each id", () => {
  const given = [{ id: "a", name: "یک" }, "nonsense", {}, { id: "a", name: "دو" }];
  const { presets, activePresetId } = resolveProductLabelSettings({ presets: given, activePresetId: "gone" });
  expect(presets.map(({ id }) => id)).toEqual(["a", "preset-3"]);
  expect([presets[0].name, activePresetId]).toEqual(["یک", "a"]);
});

// Values out of range move to the nearest limit, while a blank preset id becomes null. An unset
// darkness adds a second warning to the one that this device already gives.
test("a printer's calibration", () => {
  const device = resolveProductLabelDeviceSettings({
    darkness: 31,
    speed: 0,
    activePresetId: " ",
    inkspread: 1,
  });
  expect(device).toMatchObject({ darkness: 30, speed: 1, activePresetId: null, offsetXMm: 0 });
  expect(calibrationWarnings(device)).toHaveLength(1);
  expect(calibrationWarnings({ ...device, darkness: null })).toHaveLength(2);
});

// The three wrong values lack the elements, have just one of them, or have a resolution outside
// the supported list.
test("an input may name a part of a preset, a value may not", () => {
  const { elements, ...rest } = DEFAULT_PRODUCT_LABEL_PRESET;
  expect(ProductLabelPresetInputSchema.safeParse({ elements: { barcode: true } }).success).toBe(true);
  for (const wrong of [rest, { ...rest, elements: { barcode: true } }, { ...rest, elements, dpi: 600 }]) {
    expect(ProductLabelPresetValueSchema.safeParse(wrong).success).toBe(false);
  }
});

// Code 128 packs two digits into one character, so 8 digits take 4. Five digits take two pairs, a
// switch of code set and a single digit, also 4. The start and check characters add 11 modules
// each, the stop pattern 13 and the two quiet zones 20, so "20123456" needs 11 × 6 + 33 = 99
// modules.
test.each([
  ["20123456", 4],
  ["12345", 4],
  ["123", 3],
  ["AB12", 4],
])("%s takes %i Code 128 characters", (payload, characters) => {
  expect(totalBarcodeModules("code128", payload)).toBe(11 * (characters + 2) + 13 + 20);
});

const presetOf = (more: object) => resolveProductLabelPreset({ ...DEFAULT_PRODUCT_LABEL_PRESET, ...more });

// At 203 dpi and 2 dots, an EAN-13 with quiet zones takes about 28.3 mm: more than the 26 mm
// inside the padding of a 30 mm label, but less than the label. On 20 mm even the 95 modules of
// bars, about 23.8 mm, do not fit. With Code 128 the same issue leaves `ok` true, because a
// shorter payload may still fit.
test.each([
  ["fits", {}, "ean13", { ok: true, issues: [] }],
  [
    "borrows the margins",
    { labelWidthMm: 30 },
    "ean13",
    { ok: true, issues: ["BARCODE_EDGE_CLEARANCE_BELOW_VENDOR", "BARCODE_BELOW_GS1_FLOOR"] },
  ],
  ["is too wide", { labelWidthMm: 20 }, "ean13", { ok: false, issues: ["BARCODE_TOO_WIDE"] }],
  [
    "is too wide, but others are not",
    { labelWidthMm: 20 },
    "code128",
    { ok: true, issues: ["BARCODE_TOO_WIDE"] },
  ],
  [
    "has bars too fine for any scanner",
    { labelWidthMm: 30, dpi: 300, barcodeModuleDots: 2 },
    "ean13",
    { ok: false, issues: ["BARCODE_BELOW_ABSOLUTE_FLOOR"] },
  ],
] as const)("a barcode that %s", (_, more, symbology, result) => {
  expect(validateProductLabelPreset(presetOf(more), { symbology })).toMatchObject(result);
});

test("a label without room or with too much on it", () => {
  const preset = presetOf({ elements: { sku: true, location: true, basePrice: true } });
  // The padding is set after the resolver, which would reduce it. Twice 15 mm uses up the whole
  // height of 30 mm, so there is no barcode geometry to return.
  expect(validateProductLabelPreset({ ...preset, paddingMm: 15 })).toMatchObject({
    issues: ["CONTENT_OVERFLOW"],
    barcode: null,
  });
  const crowded = { ...preset.elements, sku: true, location: true, basePrice: true };
  expect(validateProductLabelPreset({ ...preset, elements: crowded }).issues).toEqual([
    "PRESET_OVERSUBSCRIBED",
  ]);
});

test("the stated Code 128 capacity really fits", () => {
  const preset = presetOf({ labelWidthMm: 30 });
  const payload = "1".repeat(maxCode128NumericDigits(preset));
  const fit = resolvePresetBarcodeGeometry({ preset, symbology: "code128", payload, availableHeightMm: 8 });
  // The length is checked as well, because a capacity of zero would otherwise prove nothing.
  expect([payload.length > 0, fit.fits]).toEqual([true, true]);
});

// The first batch takes 4 copies and 6 of the next 8, which makes 10; the other 2 open the second
// batch. The item with zero copies appears in neither.
test("copies are split over full batches", () => {
  const items = [4, 8, 0, 3].map((copies, id) => ({ id, copies }));
  expect(splitLabelBatches(items, 10)).toEqual([
    [
      { id: 0, copies: 4 },
      { id: 1, copies: 6 },
    ],
    [
      { id: 1, copies: 2 },
      { id: 3, copies: 3 },
    ],
  ]);
});

// The faces must include both families, since a label has Persian text beside its codes.
test("codes in the monospaced font keep the Persian faces", () => {
  expect(labelFontFiles).toHaveLength(29);
  const { codeFamily, faces } = resolveLabelFont({ fontFamily: "darya", codeFont: "mono" });
  expect(codeFamily).toBe("ParmelLabelJetBrainsMono");
  expect(new Set(faces.map((face) => face.family))).toEqual(new Set(["ParmelLabelDigiDarya", codeFamily]));
});
