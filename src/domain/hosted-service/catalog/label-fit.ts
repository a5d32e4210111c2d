import type { BarcodeSymbology } from "@/domain/catalog/barcode";
import type { ProductLabelPreset } from "./label-vocabulary";

const MM_PER_INCH = 25.4;
/** Extra width, because renderers round each edge of the barcode outwards to a whole dot. */
const RENDER_ALLOWANCE_DOTS = 2;
const MIN_MODULE_DOTS = 2;
const MODULE_DOT_WIDTHS = [4, 3, 2];
/** The part of the label's width that a barcode must leave free, half of it on each side. */
const EDGE_RESERVE_MM = 1;
const MAX_CODE128_DIGITS = 48;

export const GS1_MIN_X_DIMENSION_MM = 0.264;
/** The narrowest module that any standard allows, and only for thermal printing. */
export const ABSOLUTE_MIN_X_DIMENSION_MM = 0.249;
export const BARCODE_HEIGHT_LIMITS_MM = { floor: 5, ceiling: 25, warn: 7 };
/** The distance that printer makers recommend between a barcode and the label's edge. */
export const VENDOR_EDGE_MM = { quietSpace: 1, feedError: 1 };
export const VENDOR_EDGE_TARGET_MM = VENDOR_EDGE_MM.quietSpace + VENDOR_EDGE_MM.feedError;

/** Widths in modules: the bars and the quiet zones on both sides. */
const FIXED_MODULES = { ean13: 95 + 11 + 7, ean8: 67 + 7 + 7, upca: 95 + 9 + 9 };
const CODE128_QUIET_MODULES = 20;

export type BarcodeGeometry = {
  symbology: BarcodeSymbology;
  moduleDots: number;
  xDimensionMm: number;
  nominalWidthMm: number;
  widthMm: number;
  heightMm: number;
  modules: number;
  belowGs1Floor: boolean;
  belowAbsoluteFloor: boolean;
  heightBelowWarn: boolean;
};

export type BarcodeFit =
  { fits: true; geometry: BarcodeGeometry } | { fits: false; reason: "TOO_WIDE"; narrowestWidthMm: number };

export type PresetBarcodeFit = BarcodeFit & {
  /** True if the barcode only fits by extending into the label's margins. */
  borrowsPadding: boolean;
};

export function totalBarcodeModules(symbology: BarcodeSymbology, payload: string): number {
  if (symbology !== "code128") return FIXED_MODULES[symbology];
  return 11 * (code128Characters(payload) + 2) + 13 + CODE128_QUIET_MODULES;
}

/**
 * Code 128 packs digits in pairs. An odd number of digits also needs a character that switches the code set, so packing
 * them only saves space if there are at least five.
 */
function code128Characters(payload: string): number {
  const { length } = payload;
  if (!/^[0-9]+$/.test(payload)) return length;
  if (length % 2 === 0) return length / 2;
  return length < 5 ? length : (length - 1) / 2 + 2;
}

const renderedWidthMm = (modules: number, moduleDots: number, dpi: number) =>
  ((modules * moduleDots + RENDER_ALLOWANCE_DOTS) * MM_PER_INCH) / dpi;

export function resolveBarcodeGeometry(request: {
  symbology: BarcodeSymbology;
  payload: string;
  contentWidthMm: number;
  availableHeightMm: number;
  dpi: number;
  preferredModuleDots?: number | null;
}): BarcodeFit {
  const { symbology, dpi, preferredModuleDots } = request;
  const modules = totalBarcodeModules(symbology, request.payload);
  const moduleDots = candidateModuleDots(preferredModuleDots).find(
    (dots) => renderedWidthMm(modules, dots, dpi) <= request.contentWidthMm,
  );
  if (moduleDots === undefined) {
    const narrowestWidthMm = renderedWidthMm(modules, MIN_MODULE_DOTS, dpi);
    return { fits: false, reason: "TOO_WIDE", narrowestWidthMm };
  }
  const xDimensionMm = (moduleDots * MM_PER_INCH) / dpi;
  const { floor, ceiling, warn } = BARCODE_HEIGHT_LIMITS_MM;
  const heightMm = Math.min(Math.max(request.availableHeightMm, floor), ceiling);
  return {
    fits: true,
    geometry: {
      symbology,
      moduleDots,
      xDimensionMm,
      nominalWidthMm: modules * xDimensionMm,
      widthMm: renderedWidthMm(modules, moduleDots, dpi),
      heightMm,
      modules,
      belowGs1Floor: xDimensionMm < GS1_MIN_X_DIMENSION_MM,
      belowAbsoluteFloor: xDimensionMm < ABSOLUTE_MIN_X_DIMENSION_MM,
      heightBelowWarn: heightMm <= warn,
    },
  };
}

function candidateModuleDots(preferred: number | null | undefined): number[] {
  const others = MODULE_DOT_WIDTHS.filter((dots) => dots !== preferred);
  return preferred != null && Number.isFinite(preferred) && preferred >= MIN_MODULE_DOTS
    ? [preferred, ...others]
    : others;
}

export function resolvePresetBarcodeGeometry(request: {
  preset: ProductLabelPreset;
  symbology: BarcodeSymbology;
  payload: string;
  availableHeightMm: number;
}): PresetBarcodeFit {
  const { preset, ...barcode } = request;
  const fitWithin = (contentWidthMm: number) =>
    resolveBarcodeGeometry({
      ...barcode,
      contentWidthMm,
      dpi: preset.dpi,
      preferredModuleDots: preset.barcodeModuleDots,
    });
  const contentWidthMm = Math.max(0, preset.labelWidthMm - 2 * preset.paddingMm);
  const wideWidthMm = preset.labelWidthMm - EDGE_RESERVE_MM;
  const fit = fitWithin(contentWidthMm);
  if (fit.fits || wideWidthMm <= contentWidthMm) return { ...fit, borrowsPadding: false };
  const wideFit = fitWithin(wideWidthMm);
  return wideFit.fits ? { ...wideFit, borrowsPadding: true } : { ...fit, borrowsPadding: false };
}

/**
 * Returns the highest number of digits at which numeric codes always fit on the label as Code 128. A slightly longer
 * code may still fit if its number of digits is even, because Code 128 packs digits in pairs.
 */
export function maxCode128NumericDigits(preset: Pick<ProductLabelPreset, "labelWidthMm" | "dpi">): number {
  const fits = (digits: number) =>
    renderedWidthMm(totalBarcodeModules("code128", "0".repeat(digits)), MIN_MODULE_DOTS, preset.dpi) <=
    preset.labelWidthMm - EDGE_RESERVE_MM;
  let digits = 0;
  while (digits < MAX_CODE128_DIGITS && fits(digits + 1)) digits++;
  return digits;
}

export function barcodeEdgeClearance(label: {
  paddingMm: number;
  barcodeHeightMm: number;
  hriHeightMm: number;
  labelHeightMm: number;
}) {
  const { paddingMm, barcodeHeightMm, hriHeightMm, labelHeightMm } = label;
  const freeMm = Math.max(0, labelHeightMm - (barcodeHeightMm + hriHeightMm) - 2 * paddingMm);
  return {
    availableMm: paddingMm,
    achievableMm: Math.min(VENDOR_EDGE_TARGET_MM, paddingMm + freeMm),
    targetMm: VENDOR_EDGE_TARGET_MM,
    meetsVendorTarget: paddingMm >= VENDOR_EDGE_TARGET_MM,
    shortfallMm: Math.max(0, VENDOR_EDGE_TARGET_MM - paddingMm),
  };
}
