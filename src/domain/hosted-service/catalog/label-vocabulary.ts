/*
 * Defines the data that describes a printed product label: the choices for its fields, the ranges
 * of its numbers, the type of a preset and the default preset. The choices are constant arrays,
 * and the types are derived from them, so a choice added to an array widens the type too. A preset
 * joins the layout choices with the roll's dimensions and the flags for what is printed. Nothing
 * here checks a value.
 */
import {
  DEFAULT_LABEL_CODE_FONT,
  DEFAULT_LABEL_FONT_ID,
  type LabelCodeFont,
  type LabelFontId,
} from "./label-fonts";

/**
 * Each range holds for one field alone, not for a combination: six labels across at the greatest
 * width would need 720 mm, far more than the widest liner of 130 mm.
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

/**
 * `as const` keeps the literals, so the same list serves as a set of values at run time and as the
 * type `203 | 300`.
 */
export const supportedDpiValues = [203, 300] as const;
export const labelTextSizeValues = ["standard", "small"] as const;
export const productNameLinesValues = ["full", "single"] as const;
export const labelTextAlignValues = ["right", "center"] as const;
export const shopInfoPositionValues = ["top", "bottom"] as const;
export const printMethodValues = ["DIRECT_THERMAL", "THERMAL_TRANSFER"] as const;
export const acuityReserveValues = ["STANDARD", "COMFORTABLE"] as const;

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
/**
 * A `Record` needs every key, so a new element key does not compile until the default elements
 * below give it a value.
 */
export type ProductLabelElements = Record<ProductLabelElement, boolean>;

export type ProductLabelLayout = {
  textSize: (typeof labelTextSizeValues)[number];
  productNameLines: (typeof productNameLinesValues)[number];
  textAlign: (typeof labelTextAlignValues)[number];
  shopInfoPosition: (typeof shopInfoPositionValues)[number];
};

/** The dimensions of a label roll, and what is printed on its labels and how. */
export type ProductLabelPreset = ProductLabelLayout & {
  id: string;
  name: string;
  labelWidthMm: number;
  labelHeightMm: number;
  acrossCount: number;
  hGapMm: number;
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
 * With a module of 3 dots at 203 dpi, about 0.375 mm, the 113 modules of an EAN-13 with its quiet
 * zones take about 42.4 mm of the 46 mm between the paddings. The layout is copied in, but
 * `elements` is the same object as the default elements, so a change to one would show in the
 * other.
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
