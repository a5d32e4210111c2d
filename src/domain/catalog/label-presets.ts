/*
 * Turns stored or requested label presets and printer calibration, whose members may be missing or
 * wrong, into complete objects whose values fall within fixed limits. Settings resolve preset by
 * preset; a preset settles its size and layout first, because its padding, liner width and printed
 * elements depend on them. Device settings take a separate path and are not checked against the
 * presets, while calibration warnings are read from a resolved device. Small helpers at the end do
 * the clamping, choice checking and text trimming, and none of the resolvers changes its input or
 * the shared defaults.
 */
import {
  DEFAULT_LABEL_CODE_FONT,
  DEFAULT_LABEL_FONT_ID,
  type LabelCodeFont,
  type LabelFontId,
  labelCodeFontValues,
  labelFontIds,
} from "./label-fonts";

/**
 * Both ends of each range are allowed. The lowest height, 10 mm, equals the smallest height that
 * productName and finalPrice need, so the height of a resolved preset never switches those two
 * off.
 */
export const PRODUCT_LABEL_LIMITS = {
  minLabelWidthMm: 15,
  maxLabelWidthMm: 120,
  minLabelHeightMm: 10,
  maxLabelHeightMm: 200,
  minAcrossCount: 1,
  maxAcrossCount: 6,
  minHGapMm: 0,
  maxHGapMm: 10,
  minLinerWidthMm: 15,
  maxLinerWidthMm: 130,
  minPaddingMm: 0.5,
  maxPaddingMm: 6,
  maxIdLength: 64,
  maxNameLength: 80,
  minFontScale: 0.7,
  maxFontScale: 1.5,
  minBarcodeModuleDots: 2,
  maxBarcodeModuleDots: 6,
  minShelfLifeMonths: 1,
  maxShelfLifeMonths: 60,
  minViewingDistanceMm: 200,
  maxViewingDistanceMm: 2000,
  minBarcodeHeightMm: 5,
  maxBarcodeHeightMm: 40,
  maxPresets: 20,
};

export const PRODUCT_LABEL_DEVICE_LIMITS = {
  minOffsetMm: -10,
  maxOffsetMm: 10,
  minInkspread: -3,
  maxInkspread: 3,
};

const MAX_DEVICE_TEXT = 60;

export const supportedDpiValues = [203, 300] as const;
export const labelTextSizeValues = ["standard", "small"] as const;
export const productNameLinesValues = ["full", "single"] as const;
export const labelTextAlignValues = ["right", "center"] as const;
export const shopInfoPositionValues = ["top", "bottom"] as const;
export const printMethodValues = ["DIRECT_THERMAL", "THERMAL_TRANSFER"] as const;
export const acuityReserveValues = ["STANDARD", "COMFORTABLE"] as const;

/**
 * This list yields the element type and drives the loop that resolves the switches. A key added
 * here must also get a default and a lowest height, because both records are typed to hold every
 * key.
 */
export const productLabelElementKeys = [
  "shopName",
  "shopPhone",
  "productName",
  "variantLine",
  "sku",
  "location",
  "basePrice",
  "finalPrice",
  "discountBadge",
  "barcode",
  "hri",
] as const;

export type ProductLabelElement = (typeof productLabelElementKeys)[number];
export type ProductLabelElements = Record<ProductLabelElement, boolean>;

export type ProductLabelLayout = {
  textSize: (typeof labelTextSizeValues)[number];
  productNameLines: (typeof productNameLinesValues)[number];
  textAlign: (typeof labelTextAlignValues)[number];
  shopInfoPosition: (typeof shopInfoPositionValues)[number];
};

/** One roll of labels and one layout on it. */
export type ProductLabelPreset = ProductLabelLayout & {
  id: string;
  name: string;
  labelWidthMm: number;
  labelHeightMm: number;
  acrossCount: number;
  hGapMm: number;
  /**
   * The width that the whole row of labels needs, gaps included, and not that of a single label.
   */
  linerWidthMm: number;
  dpi: (typeof supportedDpiValues)[number];
  paddingMm: number;
  fontScale: number;
  invertFinalPrice: boolean;
  fontFamily: LabelFontId;
  codeFont: LabelCodeFont;
  elements: ProductLabelElements;
  barcodeModuleDots: number;
  printMethod: (typeof printMethodValues)[number];
  expectedShelfLifeMonths: number;
  viewingDistanceMm: number;
  acuityReserve: (typeof acuityReserveValues)[number];
  barcodeHeightMm: number;
};

export type ProductLabelSettings = { presets: ProductLabelPreset[]; activePresetId: string };

/** The calibration of one printer, kept apart from the presets. */
export type ProductLabelDeviceSettings = {
  /**
   * Null if the device has no choice of its own. The id is only trimmed, so it may name a preset
   * that does not exist.
   */
  activePresetId: string | null;
  offsetXMm: number;
  offsetYMm: number;
  printerModel: string;
  mediaId: string;
  /**
   * Null means not recorded, which differs from 0, a valid darkness; calibrationWarnings depends
   * on the difference.
   */
  darkness: number | null;
  speed: number | null;
  inkspread: number;
};

/** A record from storage or a request: any member may be missing or wrong. */
type Untrusted<T> = { [Field in keyof T]?: unknown } | null | undefined;

export const DEFAULT_PRODUCT_LABEL_LAYOUT: ProductLabelLayout = {
  textSize: "standard",
  productNameLines: "full",
  textAlign: "right",
  shopInfoPosition: "top",
};

export const DEFAULT_PRODUCT_LABEL_ELEMENTS: ProductLabelElements = {
  shopName: true,
  shopPhone: false,
  productName: true,
  variantLine: true,
  sku: false,
  location: false,
  basePrice: false,
  finalPrice: true,
  discountBadge: false,
  barcode: true,
  hri: true,
};

/**
 * Used unresolved when no stored preset is usable, so these values must already keep the rules
 * that resolving enforces: the liner is as wide as the one label across it (50 mm), and the
 * padding of 2 mm is below the cap for a height of 30 mm.
 */
export const DEFAULT_PRODUCT_LABEL_PRESET: ProductLabelPreset = {
  id: "default",
  name: "برچسب ۵۰×۳۰",
  labelWidthMm: 50,
  labelHeightMm: 30,
  acrossCount: 1,
  hGapMm: 0,
  linerWidthMm: 50,
  dpi: 203,
  paddingMm: 2,
  fontScale: 1,
  invertFinalPrice: false,
  ...DEFAULT_PRODUCT_LABEL_LAYOUT,
  fontFamily: DEFAULT_LABEL_FONT_ID,
  codeFont: DEFAULT_LABEL_CODE_FONT,
  elements: DEFAULT_PRODUCT_LABEL_ELEMENTS,
  barcodeModuleDots: 3,
  printMethod: "DIRECT_THERMAL",
  expectedShelfLifeMonths: 6,
  viewingDistanceMm: 500,
  acuityReserve: "STANDARD",
  barcodeHeightMm: 8,
};

/** The lowest label that still has room for an element beside the ones that matter more. */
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
 * Small text needs less height, so it lowers each threshold: variantLine needs 25 mm with standard
 * text but 17.5 mm with small text.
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

/** What cannot be used gives way to a default or a limit, so that a stored preset always prints. */
export function resolveProductLabelPreset(
  preset?: Untrusted<ProductLabelPreset>,
  fallbackId = "default",
): ProductLabelPreset {
  const limits = PRODUCT_LABEL_LIMITS;
  const defaults = DEFAULT_PRODUCT_LABEL_PRESET;
  // A missing width or null takes the default of 50, but a value that is no number, such as "abc",
  // reaches hold and becomes the lower limit of 15. The other measures below follow the same
  // pattern.
  const labelWidthMm = hold(
    preset?.labelWidthMm ?? defaults.labelWidthMm,
    limits.minLabelWidthMm,
    limits.maxLabelWidthMm,
  );
  const labelHeightMm = hold(
    preset?.labelHeightMm ?? defaults.labelHeightMm,
    limits.minLabelHeightMm,
    limits.maxLabelHeightMm,
  );
  const acrossCount = holdWhole(
    preset?.acrossCount ?? defaults.acrossCount,
    limits.minAcrossCount,
    limits.maxAcrossCount,
  );
  const hGapMm = hold(preset?.hGapMm ?? defaults.hGapMm, limits.minHGapMm, limits.maxHGapMm);
  // Gaps lie only between labels, so there is one fewer than there are labels: three labels of 40
  // mm with gaps of 2 mm need 3 × 40 + 2 × 2 = 124 mm.
  const neededLinerMm = acrossCount * labelWidthMm + (acrossCount - 1) * hGapMm;
  const layout = resolveLayout(preset);

  // The padding may take at most a quarter of the label's height, itself held between 0.5 and 6
  // mm: a label 10 mm high allows 2.5 mm, and one 30 mm high allows 6 mm rather than 7.5. A
  // numeric liner width below the needed width is raised to it before the limits apply.
  return {
    id: text(preset?.id, limits.maxIdLength) || fallbackId,
    name: text(preset?.name ?? defaults.name, limits.maxNameLength) || defaults.name,
    labelWidthMm,
    labelHeightMm,
    acrossCount,
    hGapMm,
    linerWidthMm: hold(
      Math.max(Number(preset?.linerWidthMm ?? neededLinerMm), neededLinerMm),
      limits.minLinerWidthMm,
      limits.maxLinerWidthMm,
    ),
    dpi: oneOf(supportedDpiValues, preset?.dpi, defaults.dpi),
    paddingMm: hold(
      preset?.paddingMm ?? defaults.paddingMm,
      limits.minPaddingMm,
      hold(labelHeightMm / 4, limits.minPaddingMm, limits.maxPaddingMm),
    ),
    fontScale: hold(preset?.fontScale ?? defaults.fontScale, limits.minFontScale, limits.maxFontScale),
    invertFinalPrice:
      typeof preset?.invertFinalPrice === "boolean" ? preset.invertFinalPrice : defaults.invertFinalPrice,
    ...layout,
    fontFamily: oneOf(labelFontIds, preset?.fontFamily, DEFAULT_LABEL_FONT_ID),
    codeFont: oneOf(labelCodeFontValues, preset?.codeFont, DEFAULT_LABEL_CODE_FONT),
    elements: resolveProductLabelElements(
      preset?.elements as Untrusted<ProductLabelElements>,
      labelHeightMm,
      layout,
    ),
    barcodeModuleDots: holdWhole(
      preset?.barcodeModuleDots ?? defaults.barcodeModuleDots,
      limits.minBarcodeModuleDots,
      limits.maxBarcodeModuleDots,
    ),
    printMethod: oneOf(printMethodValues, preset?.printMethod, defaults.printMethod),
    expectedShelfLifeMonths: holdWhole(
      preset?.expectedShelfLifeMonths ?? defaults.expectedShelfLifeMonths,
      limits.minShelfLifeMonths,
      limits.maxShelfLifeMonths,
    ),
    viewingDistanceMm: hold(
      preset?.viewingDistanceMm ?? defaults.viewingDistanceMm,
      limits.minViewingDistanceMm,
      limits.maxViewingDistanceMm,
    ),
    acuityReserve: oneOf(acuityReserveValues, preset?.acuityReserve, defaults.acuityReserve),
    barcodeHeightMm: hold(
      preset?.barcodeHeightMm ?? defaults.barcodeHeightMm,
      limits.minBarcodeHeightMm,
      limits.maxBarcodeHeightMm,
    ),
  };
}

/**
 * Accepts a whole preset too, since a preset carries the layout members at its top level.
 */
function resolveLayout(layout: Untrusted<ProductLabelLayout>): ProductLabelLayout {
  const defaults = DEFAULT_PRODUCT_LABEL_LAYOUT;
  return {
    textSize: oneOf(labelTextSizeValues, layout?.textSize, defaults.textSize),
    productNameLines: oneOf(productNameLinesValues, layout?.productNameLines, defaults.productNameLines),
    textAlign: oneOf(labelTextAlignValues, layout?.textAlign, defaults.textAlign),
    shopInfoPosition: oneOf(shopInfoPositionValues, layout?.shopInfoPosition, defaults.shopInfoPosition),
  };
}

/**
 * Without a height, no element is dropped for lack of room; only the given switches and the tie
 * between hri and barcode count.
 */
export function resolveProductLabelElements(
  elements?: Untrusted<ProductLabelElements>,
  labelHeightMm?: number | null,
  layout: ProductLabelLayout = DEFAULT_PRODUCT_LABEL_LAYOUT,
): ProductLabelElements {
  // The copy keeps the loop from writing into the shared defaults.
  const resolved = { ...DEFAULT_PRODUCT_LABEL_ELEMENTS };
  for (const key of productLabelElementKeys) {
    const given = elements?.[key];
    if (typeof given === "boolean") resolved[key] = given;
    // Comes after the given value, so that too low a label switches an element off even if the
    // preset asks for it.
    if (labelHeightMm != null && !isLabelElementAllowed(key, labelHeightMm, layout)) resolved[key] = false;
  }
  // The hri element is never on without the barcode. The reverse can happen: with standard text, a
  // label 16 mm high has room for the barcode (15) but not for hri (18).
  return { ...resolved, hri: resolved.hri && resolved.barcode };
}

export function resolveProductLabelSettings(
  settings?: Untrusted<ProductLabelSettings>,
): ProductLabelSettings {
  const presets: ProductLabelPreset[] = [];
  const given: unknown[] = Array.isArray(settings?.presets) ? settings.presets : [];
  for (const [index, entry] of given.entries()) {
    // Counts the presets kept so far, so skipped entries do not use up the maximum.
    if (presets.length === PRODUCT_LABEL_LIMITS.maxPresets) break;
    if (typeof entry !== "object" || entry === null || Array.isArray(entry)) continue;
    // The fallback id comes from the position in the given list, skipped entries included: an
    // entry without an id in third place becomes "preset-3" even if the second was skipped.
    const preset = resolveProductLabelPreset(entry, `preset-${index + 1}`);
    // Ids must stay unique because the active preset is found by id; among duplicates the first
    // one wins.
    if (!presets.some((taken) => taken.id === preset.id)) presets.push(preset);
  }
  // Guarantees at least one preset, on which the fallback to the first preset's id below relies.
  // The copy is shallow, so its elements object is still the shared default.
  if (presets.length === 0) presets.push({ ...DEFAULT_PRODUCT_LABEL_PRESET });
  const activeId = text(settings?.activePresetId);
  return { presets, activePresetId: presets.some(({ id }) => id === activeId) ? activeId : presets[0].id };
}

export function resolveProductLabelDeviceSettings(
  device?: Untrusted<ProductLabelDeviceSettings>,
): ProductLabelDeviceSettings {
  const { minOffsetMm, maxOffsetMm, minInkspread, maxInkspread } = PRODUCT_LABEL_DEVICE_LIMITS;
  return {
    activePresetId: (typeof device?.activePresetId === "string" && device.activePresetId.trim()) || null,
    offsetXMm: hold(device?.offsetXMm ?? 0, minOffsetMm, maxOffsetMm),
    offsetYMm: hold(device?.offsetYMm ?? 0, minOffsetMm, maxOffsetMm),
    printerModel: text(device?.printerModel, MAX_DEVICE_TEXT),
    mediaId: text(device?.mediaId, MAX_DEVICE_TEXT),
    darkness: device?.darkness == null ? null : holdWhole(device.darkness, 0, 30),
    speed: device?.speed == null ? null : holdWhole(device.speed, 1, 30),
    inkspread: hold(device?.inkspread ?? 0, minInkspread, maxInkspread),
  };
}

/**
 * Expects resolved settings. The warnings concern only the inkspread compensation, so an inkspread
 * of 0 gives none, even if darkness and printer model are missing.
 */
export function calibrationWarnings(device: ProductLabelDeviceSettings): string[] {
  if (device.inkspread === 0) return [];
  const warnings: string[] = [];
  if (device.darkness === null) {
    warnings.push(
      "جبران پخش حرارت تنظیم شده ولی مقدار تیرگی (darkness) چاپگر ثبت نشده است. اول تیرگی و سرعت چاپگر را تنظیم و ثبت کنید؛ جبران هندسی آخرین راه است.",
    );
  }
  if (!device.printerModel) {
    warnings.push(
      "این کالیبراسیون به چاپگر مشخصی نسبت داده نشده است. با تعویض چاپگر یا رول، مقادیر دیگر معتبر نیستند.",
    );
  }
  return warnings;
}

/** The lower limit stands for what is no number. */
function hold(value: unknown, min: number, max: number): number {
  // Numeric strings are accepted, so "12.5" counts as 12.5. Infinity is treated like text that is
  // no number and gives the lower limit.
  const number = Number(value);
  return Number.isFinite(number) ? Math.min(Math.max(number, min), max) : min;
}

/**
 * Rounds before clamping; as the limits passed in are whole, the result is whole too. With limits
 * 2 and 6, 2.6 becomes 3 and 9 becomes 6.
 */
const holdWhole = (value: unknown, min: number, max: number) => hold(Math.round(Number(value)), min, max);

/**
 * Compares without conversion, unlike hold: a dpi given as the string "300" matches nothing and
 * falls back to 203.
 */
function oneOf<T>(values: readonly T[], value: unknown, fallback: T): T {
  return values.includes(value as T) ? (value as T) : fallback;
}

/**
 * Null and undefined become an empty string, which lets callers use || for a fallback. Trimming
 * comes before the cut so that leading spaces do not use up the length; without a maximum, nothing
 * is cut.
 */
function text(value: unknown, maxLength?: number): string {
  return String(value ?? "")
    .trim()
    .slice(0, maxLength);
}
