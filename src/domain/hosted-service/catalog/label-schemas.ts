/*
 * Describes label presets and settings as Zod schemas in two strengths: strict ones for complete
 * values and lenient ones for input in which fields may be missing. The lenient schemas are
 * derived from the strict ones, so a new field or changed limit reaches both. Limits and choices
 * come from the same constants that the preset resolver uses, which keeps validation and
 * resolution in agreement. Unlike the resolver, a schema rejects an out-of-range value and does
 * not adjust it, so input is meant to pass through here first and be completed afterwards.
 */
import { z } from "zod";
import { labelCodeFontValues, labelFontIds } from "./label-fonts";
import {
  acuityReserveValues,
  labelTextAlignValues,
  labelTextSizeValues,
  PRODUCT_LABEL_LIMITS as limits,
  printMethodValues,
  productNameLinesValues,
  shopInfoPositionValues,
  supportedDpiValues,
} from "./label-vocabulary";

/**
 * Both bounds are inclusive. The minimum of one rejects an empty string, which the resolver would
 * otherwise replace with a fallback.
 */
const text = (maxLength: number) => z.string().min(1).max(maxLength);
const number = (min: number, max: number) => z.number().min(min).max(max);
/**
 * Rejects fractions, for counts that cannot be split, such as labels across the roll or printer
 * dots per module.
 */
const whole = (min: number, max: number) => z.int().min(min).max(max);

/**
 * Every switch is required here. The input variant below relaxes this, so a new element needs
 * adding in this one place only, along with the vocabulary.
 */
const ElementsSchema = z
  .object({
    shopName: z.boolean().describe("نمایش نام فروشگاه"),
    shopPhone: z.boolean().describe("نمایش شماره تماس فروشگاه"),
    productName: z.boolean().describe("نمایش نام کالا"),
    variantLine: z.boolean().describe("نمایش ویژگی‌های تنوع"),
    sku: z.boolean().describe("نمایش کد کالا"),
    location: z.boolean().describe("نمایش محل کالا در انبار"),
    basePrice: z.boolean().describe("نمایش قیمت پیش از تخفیف"),
    finalPrice: z.boolean().describe("نمایش قیمت نهایی"),
    discountBadge: z.boolean().describe("نمایش نشان درصد تخفیف"),
    barcode: z.boolean().describe("نمایش بارکد"),
    hri: z.boolean().describe("نمایش عدد زیر بارکد"),
  })
  .describe("اجزای قابل نمایش روی برچسب");

/** A complete preset: every field is required. */
export const ProductLabelPresetValueSchema = z.object({
  id: text(limits.maxIdLength).describe("شناسه پیش‌تنظیم"),
  name: text(limits.maxNameLength).describe("نام پیش‌تنظیم"),
  labelWidthMm: number(limits.minLabelWidthMm, limits.maxLabelWidthMm).describe("عرض برچسب به میلی‌متر"),
  labelHeightMm: number(limits.minLabelHeightMm, limits.maxLabelHeightMm).describe("ارتفاع برچسب به میلی‌متر"),
  acrossCount: whole(limits.minAcrossCount, limits.maxAcrossCount).describe("تعداد برچسب در عرض رول"),
  hGapMm: number(limits.minHGapMm, limits.maxHGapMm).describe("فاصله افقی بین برچسب‌ها به میلی‌متر"),
  linerWidthMm: number(limits.minLinerWidthMm, limits.maxLinerWidthMm).describe(
    "عرض کاغذ پشتی رول به میلی‌متر",
  ),
  dpi: z.literal(supportedDpiValues).describe("دقت چاپگر (۲۰۳ یا ۳۰۰)"),
  paddingMm: number(limits.minPaddingMm, limits.maxPaddingMm).describe("حاشیه داخلی برچسب به میلی‌متر"),
  fontScale: number(limits.minFontScale, limits.maxFontScale).describe("ضریب مقیاس اندازه فونت"),
  invertFinalPrice: z.boolean().describe("نمایش قیمت فروش با متن سفید روی زمینهٔ مشکی"),
  textSize: z
    .enum(labelTextSizeValues)
    .describe("اندازه متن: استاندارد، یا ریز برای برچسب‌های کوچک مثل ۳۰×۱۸"),
  productNameLines: z
    .enum(productNameLinesValues)
    .describe("نام کالا کامل در چند خط، یا در یک خط با کوتاه‌سازی"),
  textAlign: z.enum(labelTextAlignValues).describe("چینش متن: راست یا وسط"),
  shopInfoPosition: z
    .enum(shopInfoPositionValues)
    .describe("جای نام و تلفن فروشگاه: بالای برچسب یا یک خط زیر بارکد"),
  fontFamily: z
    .enum(labelFontIds)
    .describe(
      "فونت متن برچسب: iranyekanx (ایران‌یکان)، iransansx (ایران‌سنس)، dana (دانا)، anjoman (انجمن)، peyda (پیدا)، ekraan (اکران)، darya (دیجی دریا) یا nastaliq (ایران نستعلیق)",
    ),
  codeFont: z
    .enum(labelCodeFontValues)
    .describe("فونت عدد زیر بارکد، کد کالا و محل کالا: standard هم‌خانواده فونت برچسب، mono تک‌فاصله"),
  elements: ElementsSchema,
  barcodeModuleDots: whole(limits.minBarcodeModuleDots, limits.maxBarcodeModuleDots).describe(
    "پهنای هر ماژول بارکد بر حسب نقطه چاپگر",
  ),
  barcodeHeightMm: number(limits.minBarcodeHeightMm, limits.maxBarcodeHeightMm).describe(
    "ارتفاع بارکد به میلی‌متر",
  ),
  printMethod: z.enum(printMethodValues).describe("روش چاپ برچسب"),
  expectedShelfLifeMonths: whole(limits.minShelfLifeMonths, limits.maxShelfLifeMonths).describe(
    "مدت ماندگاری مورد انتظار برچسب به ماه",
  ),
  viewingDistanceMm: number(limits.minViewingDistanceMm, limits.maxViewingDistanceMm).describe(
    "فاصله خواندن قیمت به میلی‌متر",
  ),
  acuityReserve: z.enum(acuityReserveValues).describe("هدف خوانایی برچسب"),
});

/**
 * An omitted switch is not the same as false: resolveProductLabelElements keeps the default for
 * it. The result may also differ from the input, since short labels lose elements whatever was
 * requested.
 */
export const ProductLabelElementsInputSchema = ElementsSchema.partial().describe(
  "اجزای قابل نمایش روی برچسب",
);

/** A partial preset; `resolveProductLabelPreset` fills in the missing fields. */
export const ProductLabelPresetInputSchema = ProductLabelPresetValueSchema.extend({
  elements: ProductLabelElementsInputSchema,
}).partial();

const PRESETS = "فهرست پیش‌تنظیم‌های برچسب";
/**
 * Checks the length only. Whether the id names one of the presets is settled by
 * resolveProductLabelSettings, which falls back to the first preset if it does not.
 */
const activePresetId = text(limits.maxIdLength).describe("شناسه پیش‌تنظیم فعال");

/**
 * Needs at least one preset, which matches what resolveProductLabelSettings returns: it adds the
 * default preset when none is left.
 */
export const ProductLabelSettingsValueSchema = z.object({
  presets: z.array(ProductLabelPresetValueSchema).min(1).max(limits.maxPresets).describe(PRESETS),
  activePresetId,
});

/**
 * Has no minimum number of presets, because an empty or missing list is resolved to the default
 * preset. Fields may be left out, but null is still rejected, and a field that is given must meet
 * the same limits as in a complete preset.
 */
export const ProductLabelSettingsInputSchema = z
  .object({
    presets: z.array(ProductLabelPresetInputSchema).max(limits.maxPresets).describe(PRESETS),
    activePresetId,
  })
  .partial();
