/*
 * Turns label settings of unknown quality into complete presets that the rest of the label code
 * can use without further checks. Settings are resolved entry by entry, and each preset in turn
 * resolves its size, then its layout, then its elements, because the later steps depend on the
 * earlier ones. Bad input is replaced and not reported: numbers are held within limits, choices
 * fall back to defaults, and elements that the label is too short for are switched off. The
 * defaults are shared objects, which are copied before any change.
 */
import {
  DEFAULT_LABEL_CODE_FONT,
  DEFAULT_LABEL_FONT_ID,
  labelCodeFontValues,
  labelFontIds,
} from "./label-fonts";
import {
  acuityReserveValues,
  DEFAULT_PRODUCT_LABEL_ELEMENTS,
  DEFAULT_PRODUCT_LABEL_LAYOUT,
  DEFAULT_PRODUCT_LABEL_PRESET as defaults,
  labelTextAlignValues,
  labelTextSizeValues,
  PRODUCT_LABEL_LIMITS as limits,
  type ProductLabelElement,
  type ProductLabelElements,
  type ProductLabelLayout,
  type ProductLabelPreset,
  type ProductLabelSettings,
  printMethodValues,
  productLabelElementKeys,
  productNameLinesValues,
  shopInfoPositionValues,
  supportedDpiValues,
} from "./label-vocabulary";
import { hold, holdWhole, oneOf, text, type Untrusted } from "./untrusted";

/**
 * The names of the preset's numeric fields. Each key maps to itself or to never, and the final
 * lookup drops the never entries, so the number helpers below cannot be called with a field such
 * as name.
 */
type NumberField = {
  [Field in keyof ProductLabelPreset]: ProductLabelPreset[Field] extends number ? Field : never;
}[keyof ProductLabelPreset];

/**
 * The minimum label height for each element at standard text size, because short labels only have room for the most
 * important elements.
 */
const LOWEST_LABEL_MM: Record<ProductLabelElement, number> = {
  shopName: 25,
  shopPhone: 35,
  productName: 10,
  variantLine: 25,
  sku: 35,
  location: 35,
  basePrice: 30,
  finalPrice: 10,
  discountBadge: 30,
  barcode: 15,
  hri: 18,
};
/**
 * Small text lowers every minimum height to 70 percent. On an 18 mm label, variantLine then needs
 * 25 × 0.7 = 17.5 mm and is allowed, while sku needs 24.5 mm and is not.
 */
const SMALL_TEXT_FACTOR = 0.7;

export function isLabelElementAllowed(
  element: ProductLabelElement,
  labelHeightMm: number,
  layout: ProductLabelLayout,
): boolean {
  const factor = layout.textSize === "small" ? SMALL_TEXT_FACTOR : 1;
  return labelHeightMm >= LOWEST_LABEL_MM[element] * factor;
}

/** Returns a complete preset: missing or invalid values are replaced with a default or a limit. */
export function resolveProductLabelPreset(
  preset?: Untrusted<ProductLabelPreset>,
  fallbackId = "default",
): ProductLabelPreset {
  // Only null and undefined select the default here. Any other value, even of the wrong type, goes
  // on to the limit check.
  const number = (field: NumberField, min: number, max: number) =>
    hold(preset?.[field] ?? defaults[field], min, max);
  const whole = (field: NumberField, min: number, max: number) =>
    holdWhole(preset?.[field] ?? defaults[field], min, max);

  const labelWidthMm = number("labelWidthMm", limits.minLabelWidthMm, limits.maxLabelWidthMm);
  const labelHeightMm = number("labelHeightMm", limits.minLabelHeightMm, limits.maxLabelHeightMm);
  const acrossCount = whole("acrossCount", limits.minAcrossCount, limits.maxAcrossCount);
  const hGapMm = number("hGapMm", limits.minHGapMm, limits.maxHGapMm);
  // Gaps lie between labels only: three labels of 34 mm with 2 mm gaps need 3 × 34 + 2 × 2 = 106
  // mm. A smaller given liner width is raised to this before the general limits apply.
  const neededLinerMm = acrossCount * labelWidthMm + (acrossCount - 1) * hGapMm;
  const linerWidthMm = Math.max(Number(preset?.linerWidthMm ?? neededLinerMm), neededLinerMm);
  // Ties the padding to the height, so that top and bottom together take no more than half of a
  // normal label: 18 mm of height allows at most 4.5 mm per side, or less if the general limit is
  // lower.
  const maxPaddingMm = hold(labelHeightMm / 4, limits.minPaddingMm, limits.maxPaddingMm);
  const layout = resolveLayout(preset);
  const elements = preset?.elements as Untrusted<ProductLabelElements>;

  return {
    id: text(preset?.id, limits.maxIdLength) || fallbackId,
    name: text(preset?.name, limits.maxNameLength) || defaults.name,
    labelWidthMm,
    labelHeightMm,
    acrossCount,
    hGapMm,
    linerWidthMm: hold(linerWidthMm, limits.minLinerWidthMm, limits.maxLinerWidthMm),
    dpi: oneOf(supportedDpiValues, preset?.dpi, defaults.dpi),
    paddingMm: number("paddingMm", limits.minPaddingMm, maxPaddingMm),
    fontScale: number("fontScale", limits.minFontScale, limits.maxFontScale),
    invertFinalPrice: oneOf([true, false], preset?.invertFinalPrice, defaults.invertFinalPrice),
    ...layout,
    fontFamily: oneOf(labelFontIds, preset?.fontFamily, DEFAULT_LABEL_FONT_ID),
    codeFont: oneOf(labelCodeFontValues, preset?.codeFont, DEFAULT_LABEL_CODE_FONT),
    elements: resolveProductLabelElements(elements, labelHeightMm, layout),
    barcodeModuleDots: whole("barcodeModuleDots", limits.minBarcodeModuleDots, limits.maxBarcodeModuleDots),
    printMethod: oneOf(printMethodValues, preset?.printMethod, defaults.printMethod),
    expectedShelfLifeMonths: whole(
      "expectedShelfLifeMonths",
      limits.minShelfLifeMonths,
      limits.maxShelfLifeMonths,
    ),
    viewingDistanceMm: number("viewingDistanceMm", limits.minViewingDistanceMm, limits.maxViewingDistanceMm),
    acuityReserve: oneOf(acuityReserveValues, preset?.acuityReserve, defaults.acuityReserve),
    barcodeHeightMm: number("barcodeHeightMm", limits.minBarcodeHeightMm, limits.maxBarcodeHeightMm),
  };
}

function resolveLayout(layout: Untrusted<ProductLabelLayout>): ProductLabelLayout {
  const { textSize, productNameLines, textAlign, shopInfoPosition } = DEFAULT_PRODUCT_LABEL_LAYOUT;
  return {
    textSize: oneOf(labelTextSizeValues, layout?.textSize, textSize),
    productNameLines: oneOf(productNameLinesValues, layout?.productNameLines, productNameLines),
    textAlign: oneOf(labelTextAlignValues, layout?.textAlign, textAlign),
    shopInfoPosition: oneOf(shopInfoPositionValues, layout?.shopInfoPosition, shopInfoPosition),
  };
}

export function resolveProductLabelElements(
  elements?: Untrusted<ProductLabelElements>,
  labelHeightMm?: number | null,
  layout: ProductLabelLayout = DEFAULT_PRODUCT_LABEL_LAYOUT,
): ProductLabelElements {
  // Works on a copy, because the loop writes to it and the defaults are shared.
  const resolved = { ...DEFAULT_PRODUCT_LABEL_ELEMENTS };
  for (const key of productLabelElementKeys) {
    const given = elements?.[key];
    if (typeof given === "boolean") resolved[key] = given;
    // Runs after the given value is applied, so height overrules an explicit true. It can switch
    // an element off but never on, and is skipped when no height is known.
    if (labelHeightMm != null && !isLabelElementAllowed(key, labelHeightMm, layout)) resolved[key] = false;
  }
  // The digits belong to the barcode, so they disappear with it even if they were requested.
  return { ...resolved, hri: resolved.hri && resolved.barcode };
}

export function resolveProductLabelSettings(
  settings?: Untrusted<ProductLabelSettings>,
): ProductLabelSettings {
  const presets: ProductLabelPreset[] = [];
  const given: unknown[] = Array.isArray(settings?.presets) ? settings.presets : [];
  for (const [index, entry] of given.entries()) {
    // Counts accepted presets, so skipped and duplicate entries do not use up the limit.
    if (presets.length === limits.maxPresets) break;
    if (typeof entry !== "object" || entry === null || Array.isArray(entry)) continue;
    // The fallback id follows the position in the input: the second entry becomes preset-2 even if
    // the first was skipped.
    const preset = resolveProductLabelPreset(entry, `preset-${index + 1}`);
    // Ids must be unique because activePresetId selects by id. The first preset with an id wins.
    if (!presets.some((taken) => taken.id === preset.id)) presets.push(preset);
  }
  // Guarantees at least one preset, which the fallback to presets[0] below depends on.
  if (presets.length === 0) presets.push({ ...defaults });
  const activeId = text(settings?.activePresetId);
  return { presets, activePresetId: presets.some(({ id }) => id === activeId) ? activeId : presets[0].id };
}
