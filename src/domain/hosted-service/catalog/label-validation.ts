/*
 * Checks a resolved preset for problems that would show up in print and reports them as codes and
 * Persian messages. Small independent checks each return a list of findings, which are joined in a
 * fixed order and then split into issues, warnings and errors. Only errors make a preset fail;
 * warnings leave it usable. The barcode is fitted once with a sample payload, and the barcode
 * checks read that result, while the crowding check estimates the price height from the enabled
 * elements.
 */
import type { BarcodeSymbology } from "@/domain/catalog/barcode";
import { convertEnglishToPersian } from "@/domain/text/digits";
import {
  ABSOLUTE_MIN_X_DIMENSION_MM,
  BARCODE_HEIGHT_LIMITS_MM,
  type BarcodeGeometry,
  GS1_MIN_X_DIMENSION_MM,
  maxCode128NumericDigits,
  type PresetBarcodeFit,
  resolvePresetBarcodeGeometry,
  VENDOR_EDGE_MM,
  VENDOR_EDGE_TARGET_MM,
} from "./label-fit";
import type { ProductLabelPreset } from "./label-vocabulary";

/**
 * Compared with the whole liner and not with one label. Three labels of 34 mm with 2 mm gaps need
 * 106 mm and pass.
 */
const MAX_PRINT_WIDTH_MM = 108;

/** Minimum text heights in mm, so that labels stay readable; `hri` is the line of digits under the barcode. */
export const LABEL_TEXT_METRICS: Record<
  ProductLabelPreset["textSize"],
  { persian: number; digit: number; hri: number }
> = {
  standard: { persian: 2, digit: 2.4, hri: 2.2 },
  small: { persian: 1.5, digit: 1.8, hri: 1.7 },
};

export const PRINT_METHOD_LEGIBLE_MONTHS: Record<ProductLabelPreset["printMethod"], number> = {
  DIRECT_THERMAL: 6,
  THERMAL_TRANSFER: 36,
};

/**
 * Stand in when the caller gives no payload. For the EAN and UPC types the width is fixed, so the
 * digits do not affect the fit; for Code 128 the length does.
 */
const SAMPLE_PAYLOADS: Record<BarcodeSymbology, string> = {
  ean13: "6221234567891",
  ean8: "62212342",
  upca: "012345678905",
  code128: "20123456",
};

const LINE_HEIGHT = 1.35;
const HRI_GAP_MM = 0.7;
const SHOP_LINE_GAP_MM = 0.5;
/** Text size of the other lines relative to the price. */
const TEXT_TO_PRICE = 0.65;

export type LabelIssueCode =
  | "CONTENT_OVERFLOW"
  | "SHELF_LIFE_EXCEEDS_PRINT_METHOD"
  | "BARCODE_EDGE_CLEARANCE_BELOW_VENDOR"
  | "BARCODE_BELOW_ABSOLUTE_FLOOR"
  | "BARCODE_BELOW_GS1_FLOOR"
  | "BARCODE_HEIGHT_TRUNCATED"
  | "BARCODE_TOO_WIDE"
  | "PRESET_OVERSUBSCRIBED";

type Box = { widthMm: number; heightMm: number };

/**
 * ok depends on errors alone. barcode is null if the preset has no barcode or the padding leaves
 * no room for content.
 */
export type LabelValidation = {
  ok: boolean;
  issues: LabelIssueCode[];
  warnings: string[];
  errors: string[];
  contentBox: Box;
  barcode: PresetBarcodeFit | null;
};

/**
 * A finding may lack a code: the liner and small-text checks give a message only, so issues can be
 * empty although there are messages.
 */
type Finding = { code?: LabelIssueCode; warning?: string; error?: string };

/** Reports the problems that a preset would cause in print, before the shop wastes a roll of labels on it. */
export function validateProductLabelPreset(
  preset: ProductLabelPreset,
  sample: { symbology?: BarcodeSymbology; samplePayload?: string } = {},
): LabelValidation {
  const contentBox = {
    widthMm: Math.max(0, preset.labelWidthMm - 2 * preset.paddingMm),
    heightMm: Math.max(0, preset.labelHeightMm - 2 * preset.paddingMm),
  };
  // Checked before the early return below, so that a liner error is reported together with the
  // overflow.
  const liner = checkLiner(preset);
  // Without a content area the remaining checks would have nothing meaningful to measure, so they
  // are skipped.
  if (contentBox.widthMm === 0 || contentBox.heightMm === 0) {
    const overflow: Finding = { code: "CONTENT_OVERFLOW", error: "حاشیه از اندازه برچسب بزرگ‌تر است." };
    return report([...liner, overflow], contentBox, null);
  }
  const symbology = sample.symbology ?? "ean13";
  const barcode = preset.elements.barcode
    ? resolvePresetBarcodeGeometry({
        preset,
        symbology,
        payload: sample.samplePayload ?? SAMPLE_PAYLOADS[symbology],
        availableHeightMm: Math.min(preset.barcodeHeightMm, contentBox.heightMm),
      })
    : null;
  const findings = [
    ...liner,
    ...checkShelfLife(preset),
    ...(barcode ? [...checkEdge(preset), ...checkBarcode(preset, symbology, barcode)] : []),
    ...checkSmallText(preset),
    ...checkCrowding(preset, contentBox),
  ];
  return report(findings, contentBox, barcode);
}

function report(findings: Finding[], contentBox: Box, barcode: PresetBarcodeFit | null): LabelValidation {
  // flatMap drops the empty arrays that stand for absent messages and keeps each string whole.
  const errors = findings.flatMap(({ error }) => error ?? []);
  // Codes are deduplicated because checkEdge and borrowedPadding share one. Both warnings are
  // kept, since their texts differ.
  return {
    ok: errors.length === 0,
    issues: [...new Set(findings.flatMap(({ code }) => code ?? []))],
    warnings: findings.flatMap(({ warning }) => warning ?? []),
    errors,
    contentBox,
    barcode,
  };
}

function checkLiner({ linerWidthMm }: ProductLabelPreset): Finding[] {
  if (linerWidthMm <= MAX_PRINT_WIDTH_MM) return [];
  return [{ error: `عرض لاینر (${linerWidthMm}mm) از حداکثر عرض چاپ ${MAX_PRINT_WIDTH_MM}mm بیشتر است.` }];
}

function checkShelfLife({ printMethod, expectedShelfLifeMonths: months }: ProductLabelPreset): Finding[] {
  const legibleMonths = PRINT_METHOD_LEGIBLE_MONTHS[printMethod];
  if (months <= legibleMonths) return [];
  const warning =
    printMethod === "DIRECT_THERMAL"
      ? `چاپ حرارتی مستقیم حدود ${legibleMonths} ماه خوانا می‌ماند، ولی این برچسب‌ها ${months} ماه روی کالا می‌مانند. برای ماندگاری بیشتر از ریبون (ترمال ترانسفر) استفاده کنید.`
      : `ماندگاری مورد انتظار (${months} ماه) از عمر خوانایی این روش چاپ (${legibleMonths} ماه) بیشتر است.`;
  return [{ code: "SHELF_LIFE_EXCEEDS_PRINT_METHOD", warning }];
}

/**
 * Looks at the padding alone: 2 mm meets the target of 1 + 1, 1 mm does not.
 */
function checkEdge({ paddingMm }: ProductLabelPreset): Finding[] {
  if (paddingMm >= VENDOR_EDGE_TARGET_MM) return [];
  const { quietSpace, feedError } = VENDOR_EDGE_MM;
  return [
    {
      code: "BARCODE_EDGE_CLEARANCE_BELOW_VENDOR",
      warning: `فاصله بارکد تا لبه برچسب ${paddingMm.toFixed(1)}mm است؛ توصیه سازنده چاپگر ${VENDOR_EDGE_TARGET_MM}mm (${quietSpace}mm فضای آزاد + ${feedError}mm خطای تغذیه) است. روی برچسب‌های کوچک این فاصله در دسترس نیست؛ اگر اسکنر در خواندن لبه مشکل داشت، برچسب بزرگ‌تری بردارید.`,
    },
  ];
}

function checkBarcode(
  preset: ProductLabelPreset,
  symbology: BarcodeSymbology,
  fit: PresetBarcodeFit,
): Finding[] {
  if (fit.fits) {
    return [
      ...(fit.borrowsPadding ? [borrowedPadding(preset, fit.geometry)] : []),
      ...checkModuleWidth(fit.geometry),
      ...checkBarcodeHeight(fit.geometry),
    ];
  }
  // Merely a warning for Code 128, because its width grows with the payload and shorter codes may
  // still fit. The other types have a fixed width, so not fitting is an error.
  if (symbology === "code128") return [{ code: "BARCODE_TOO_WIDE", warning: code128Capacity(preset) }];
  // The 1 mm equals EDGE_RESERVE_MM in the fit code. Change both together, or the message will
  // state the wrong space.
  const availableMm = (preset.labelWidthMm - 1).toFixed(1);
  return [
    {
      code: "BARCODE_TOO_WIDE",
      error: `بارکد حتی با باریک‌ترین ماژول ${fit.narrowestWidthMm.toFixed(1)}mm عرض دارد و در ${availableMm}mm فضای موجود جا نمی‌شود.`,
    },
  ];
}

/**
 * The barcode is assumed to be centred. A 30 mm label at 203 dpi holds an EAN-13 with 2-dot
 * modules of (113 × 2 + 2) × 25.4 / 203 = 28.5 mm, which leaves about 0.7 mm on each side.
 */
function borrowedPadding({ labelWidthMm }: ProductLabelPreset, { widthMm }: BarcodeGeometry): Finding {
  const edgeMm = ((labelWidthMm - widthMm) / 2).toFixed(1);
  return {
    code: "BARCODE_EDGE_CLEARANCE_BELOW_VENDOR",
    warning: `بارکد برای جا شدن، حاشیه سفید دو طرفش را تا ${edgeMm}mm از لبه برچسب ادامه می‌دهد. اگر برچسب هنگام چاپ جابه‌جا شود، اسکنر ممکن است لبه را نخواند.`,
  };
}

function checkModuleWidth({ xDimensionMm, belowAbsoluteFloor, belowGs1Floor }: BarcodeGeometry): Finding[] {
  const width = xDimensionMm.toFixed(3);
  // Tested first, because a module below this floor is below the GS1 limit as well and should give
  // one finding. Two dots are 0.169 mm at 300 dpi, an error, but 0.250 mm at 203 dpi, which leads
  // to the warning further down.
  if (belowAbsoluteFloor) {
    return [
      {
        code: "BARCODE_BELOW_ABSOLUTE_FLOOR",
        error: `پهنای ماژول ${width}mm زیر حد مطلق ${ABSOLUTE_MIN_X_DIMENSION_MM}mm است و هیچ استانداردی آن را مجاز نمی‌داند. برچسب بزرگ‌تر یا چاپگر با دقت کمتر لازم است.`,
      },
    ];
  }
  if (!belowGs1Floor) return [];
  return [
    {
      code: "BARCODE_BELOW_GS1_FLOOR",
      warning: `پهنای ماژول ${width}mm زیر حد استاندارد GS1 (${GS1_MIN_X_DIMENSION_MM}mm) است و فقط با مجوز چاپ حرارتی مجاز است.`,
    },
  ];
}

/**
 * The flag includes the limit itself, so a barcode of exactly 7 mm also gets the warning.
 */
function checkBarcodeHeight({ heightMm, heightBelowWarn }: BarcodeGeometry): Finding[] {
  if (!heightBelowWarn) return [];
  return [
    {
      code: "BARCODE_HEIGHT_TRUNCATED",
      warning: `ارتفاع بارکد ${heightMm.toFixed(1)}mm است (حد هشدار ${BARCODE_HEIGHT_LIMITS_MM.warn}mm). با اسکنر دستی خوانده می‌شود، ولی با اسکنر ثابت صندوق ممکن است نیاز به زاویه دقیق‌تر داشته باشد.`,
    },
  ];
}

function code128Capacity(preset: ProductLabelPreset): string {
  const digits = maxCode128NumericDigits(preset);
  const capacity =
    digits > 0
      ? `روی این برچسب بارکد Code 128 عددی حداکثر ${convertEnglishToPersian(String(digits))} رقمی جا می‌شود؛ کالاهایی که بارکد بلندتری دارند بدون بارکد چاپ می‌شوند.`
      : "روی این برچسب هیچ بارکد Code 128 جا نمی‌شود.";
  // Shops often have EAN-13 codes beside their own, so the message adds whether those fit. The fit
  // depends on width only; the height passed here does not change the answer.
  const ean13 = resolvePresetBarcodeGeometry({
    preset,
    symbology: "ean13",
    payload: SAMPLE_PAYLOADS.ean13,
    availableHeightMm: preset.barcodeHeightMm,
  });
  return ean13.fits
    ? `${capacity} بارکدهای ۱۳ رقمی با رقم کنترل درست (EAN-13) به‌صورت EAN-13 چاپ می‌شوند و جا می‌شوند.`
    : capacity;
}

function checkSmallText({ textSize, dpi }: ProductLabelPreset): Finding[] {
  if (textSize !== "small") return [];
  return [
    {
      warning: `متن ریز انتخاب شده است (حداقل ${LABEL_TEXT_METRICS.small.persian}mm). روی چاپگر ${dpi} نقطه‌ای، نقطه‌های حروف و صفرهای فارسی ممکن است کمرنگ یا پر شوند؛ قبل از چاپ انبوه یک چاپ آزمایشی بگیرید.`,
    },
  ];
}

/** Warns if the label has so many elements that the price becomes too small to read. */
function checkCrowding(preset: ProductLabelPreset, { heightMm }: Box): Finding[] {
  const { elements } = preset;
  const metrics = LABEL_TEXT_METRICS[preset.textSize];
  // Shop name and phone count as one line together. At the bottom, that line gets a fixed height
  // of its own and is left out of the list below.
  const hasShopInfo = elements.shopName || elements.shopPhone;
  const isShopInfoBelow = hasShopInfo && preset.shopInfoPosition === "bottom";
  const { productName, variantLine, sku, location, basePrice, finalPrice } = elements;
  const lines = [
    productName,
    variantLine,
    sku,
    location,
    basePrice,
    finalPrice,
    hasShopInfo && !isShopInfoBelow,
  ];
  const lineCount = lines.filter(Boolean).length;
  // The estimate is about the price, so there is nothing to check without it. This also ensures
  // that lineCount is at least one below.
  if (!finalPrice) return [];

  const hriMm = elements.hri ? metrics.hri + HRI_GAP_MM : 0;
  const barcodeMm = elements.barcode ? preset.barcodeHeightMm + hriMm : 0;
  const shopMm = isShopInfoBelow ? LINE_HEIGHT * metrics.persian + SHOP_LINE_GAP_MM : 0;
  // Solves the remaining height for the price size, with every other line at 0.65 of it. With 26
  // mm of content, an 8 mm barcode and 2.9 mm for its digits, 15.1 mm remain. Four lines give 15.1
  // / (1.35 × 2.95) = 3.8 mm, which is enough; seven give 2.3 mm, below the standard minimum of
  // 2.4 mm. The result is negative if the barcode alone exceeds the content, which is why the
  // message cuts it off at zero.
  const priceMm = (heightMm - barcodeMm - shopMm) / (LINE_HEIGHT * (1 + TEXT_TO_PRICE * (lineCount - 1)));
  if (priceMm >= metrics.digit) return [];
  return [
    {
      code: "PRESET_OVERSUBSCRIBED",
      warning: `با این اجزا، اندازه قیمت به حدود ${Math.max(0, priceMm).toFixed(1)}mm می‌رسد که زیر حد خوانایی ${metrics.digit}mm است. بعضی اجزا هنگام چاپ حذف می‌شوند.`,
    },
  ];
}
