/*
 * Holds the Persian labels for the kinds of attention items and the Zod schema that checks one
 * item's record. The label table is the source of both the kind type and the kind list, but the
 * schema accepts kinds outside it, and the label function gives those a general text. The other
 * fields are stricter: unknown keys are refused, and the status must agree with the resolution
 * time.
 */
import { z } from "zod";
import { businessDocumentTypeSchema } from "./enums";
import { contractIssue, instant, intId, orNull, text, uuidRef, uuidV7Id, whenValid } from "./wire";

// Cases that the server wants a person to check, such as a sale below the allowed price or a till document that was not
// recorded.

export const ATTENTION_ITEM_KIND_LABELS = {
  LATE_ADMISSION: "ثبت دیرهنگام در دورهٔ بسته",
  NEGATIVE_STOCK: "فروش با کمبود موجودی",
  CREDIT_LIMIT: "عبور از سقف اعتبار",
  OVER_RETURN: "مرجوعی بیش از مقدار فروش",
  RETURN_BASIS_DRIFT: "اختلاف مبنای مرجوعی",
  PRICE_BELOW_POLICY: "فروش زیر قیمت مجاز",
  UNKNOWN_PARTY: "فروش با مشتری نامعلوم",
  DUPLICATE_CARD_REFERENCE: "مرجع کارت تکراری",
  UNCOSTED_ITEM: "کالای بدون قیمت خرید",
  MOADIAN_REJECTED: "رد در سامانهٔ مودیان",
  MOADIAN_CONNECTION_FAILED: "اتصال سامانهٔ مودیان ناموفق",
  MOADIAN_CERT_EXPIRING: "گواهی امضای مودیان رو به انقضا",
  MOADIAN_RESULT_LATE: "نتیجهٔ مودیان نیامد",
  MOADIAN_SEND_FAILED: "ارسال به مودیان ناموفق",
  MOADIAN_BUILD_FAILED: "ساخت صورتحساب مودیان ناموفق",
  IMPORT_EXCEPTION: "استثنای ورود داده",
  ACCESS_CHANGED: "کار صندوق پیش از تغییر دسترسی",
  AFTER_SHIFT_CLOSE: "کار صندوق پس از بستن شیفت",
  EXPIRED_LOT_SOLD: "فروش سری تاریخ‌گذشته",
  PAYMENT_METHOD_UNAVAILABLE: "روش پرداخت غیرفعال",
  POS_UNAVAILABLE: "شیفت روی صندوق غیرفعال",
  CUSTOMER_CREATE: "مشتری ثبت‌شده از صندوق",
  CUSTOMER_EDIT: "ویرایش مشتری از صندوق",
  STALE_PRICE: "تغییر قیمت قدیمی صندوق",
  INVENTORY_SHORTFALL: "کسری در اصلاح موجودی",
  SHIFT_RECONSTRUCTED: "شیفت بازسازی‌شده",
  SECOND_COUNT: "شمارش دوم شیفت",
  UNEXPLAINED_DISCREPANCY: "مغایرت بی‌توضیح شیفت",
  OPEN_CARD_PAYMENT: "پرداخت کارتی باز در بستن شیفت",
  SHIFT_CASH_POSTING: "سند نقد شیفت ثبت‌نشده در دفتر",
  MONEY_ACCOUNT_MISSING: "حساب وجه تعیین‌نشده",
  PRODUCT_PLACEHOLDER: "کالای جانشین صندوق",
  PRODUCT_ARCHIVED: "کالای سریع بایگانی‌شده",
  PARENT_NOT_LANDABLE: "کار صندوق ثبت‌نشده",
  RETURN_REQUEST_REFUSED: "درخواست مرجوعی ردشده",
  DEVICE_REASSIGNED: "کار صندوق پیش از جابه‌جایی",
  ACTOR_PROOF_RETIRED_TOKEN: "کار صندوق پیش از تعویض توکن",
  ACTOR_REVOKED_IN_GRANT_WINDOW: "کار صندوقدار در بازهٔ مجوز، پس از تغییر دسترسی",
  SIGNED_GRANT_INVALID: "مجوز نامعتبر صندوقدار",
  DISCOUNT_RECONCILIATION_REQUIRED: "مغایرت مصرف تخفیف",
  RETURN_WITHOUT_ORDER_PRICE_REVIEW: "مرجوعی بدون فاکتور بالاتر از قیمت امروز",
  FOREIGN_PRICE_LINE: "فروش صندوق با قیمت ارزی بدون نرخ",
  STALE_RATE_SALE: "فروش صندوق با نرخ کهنه",
  ARCHIVED_CUSTOMER_SALE: "فروش به مشتری بایگانی‌شده",
  STOCK_POSTING_PENDING: "بهای کالای ثبت‌نشده در دفتر",
  STOCK_OPENING_DIFFERENCE: "اختلاف افتتاحیهٔ انبار با دفتر",
  STOCK_OPENING_REQUIRED: "موجودی شعبه نیازمند افتتاحیهٔ انبار",
  OPEN_ITEM_UNLINKED: "قلم باز بدون ردیف دفتر",
  TILL_PRICING_DRIFT: "اختلاف حساب مبلغ صندوق",
  PAYMENT_REVIEW: "دریافت صندوق نیازمند بررسی",
  DEVICE_CANCEL_HELD: "ابطال صندوق انجام‌نشده",
  ONLINE_SALE_PENDING: "فاکتور فروش آنلاینِ صادرنشده",
  EXCHANGE_REVIEW: "تعویض صندوق نیازمند بررسی",
  TILL_ADMISSION_PENDING: "سند صندوق در انتظار ثبت",
  RETURN_ORIGIN_CANCELLED: "مرجوعی صندوق از فاکتور ابطال‌شده",
  PSP_SETTLEMENT_REVIEW: "ردیف فایل تسویه نیازمند بررسی",
  GATEWAY_PAYMENT_PENDING: "پرداخت درگاهِ ثبت‌نشده در دفتر",
  GATEWAY_REFUND_PENDING: "استرداد درگاهِ تأییدنشده",
  GATEWAY_ORDER_HOLD: "رزرو نشدن کالای سفارش پرداخت‌شده",
  GATEWAY_ORDER_NOTICE: "اعلان ثبت سفارش پرداخت‌شده ارسال نشد",
  PAYMENT_PROOF_REVIEW: "رسید کارت‌به‌کارتِ سفارش بسته",
  DEVICE_ADMISSION_PENDING: "سند صندوق در صف ثبت",
  DEVICE_ADMISSION_FAILED: "سند صندوق ثبت نشد",
  BNPL_DELIVERY_PENDING: "تحویلِ اعلام‌نشده به دیجی‌پی",
  BNPL_CLEARING_SETTLEMENT_BANK: "بانک واریز حساب واسط خرید اعتباری",
  PROOF_ORDER_HOLD: "رزرو نشدن کالای سفارش با رسید کارت‌به‌کارت",
  STOREFRONT_ORDER_ORPHAN: "سفارش ویترینِ رهاشده پس از شکست درگاه",
  DOCUMENT_REVISED_AFTER_SHIFT_CLOSE: "ویرایش سند پس از بستن شیفت",
  RETURN_ORIGIN_REVISED: "مرجوعی صندوق از نسخهٔ قدیم فاکتور",
  OUTSIDE_DATA_SCOPE: "کار صندوق بیرون از محدودهٔ همکار",
} as const;

/**
 * Covers the kinds that have a label here. The `kind` of a parsed record is a plain string, so it
 * must be checked against the table before it is treated as this type.
 */
export type AttentionItemKind = keyof typeof ATTENTION_ITEM_KIND_LABELS;
/**
 * `Object.keys` is typed as `string[]`, hence the cast. The order is that of the table, so moving
 * an entry there moves it here.
 */
export const ATTENTION_ITEM_KINDS = Object.keys(ATTENTION_ITEM_KIND_LABELS) as readonly AttentionItemKind[];

/**
 * Wider than the `status` of `attentionItemRecordSchema`, which accepts OPEN and RESOLVED but not
 * ACKNOWLEDGED.
 */
export const ATTENTION_ITEM_STATUSES = ["OPEN", "ACKNOWLEDGED", "RESOLVED"] as const;
/**
 * Not part of the record below, whose strict object would refuse a `severity` key.
 */
export const ATTENTION_ITEM_SEVERITIES = ["INFO", "WARNING", "CRITICAL"] as const;

/** Any well-formed kind is valid, because the server may know kinds that this version of the app does not. */
export const attentionItemKindSchema = z
  .string()
  .regex(/^[A-Z][A-Z0-9_]{0,63}$/, "نوع مورد نیازمند رسیدگی باید نام لاتین بزرگ (A-Z، رقم، _) باشد.");

/**
 * Takes any string. `Object.hasOwn` ignores inherited names such as "toString", for which a plain
 * lookup would return a function instead of a label. A well-formed kind without an entry, say
 * NEW_KIND, gets the general text.
 */
export const attentionItemKindLabel = (kind: string): string =>
  Object.hasOwn(ATTENTION_ITEM_KIND_LABELS, kind)
    ? ATTENTION_ITEM_KIND_LABELS[kind as AttentionItemKind]
    : "مورد نیازمند رسیدگی";

/**
 * A key that is not listed makes the whole record invalid, so a new field must be added here
 * before records carry it. Unlike `kind`, `documentType` is a closed list, and a code outside it
 * fails too. `detail` may hold any JSON under its keys, so code that reads it must check each
 * value.
 */
export const attentionItemRecordSchema = z
  .strictObject({
    id: uuidV7Id,
    kind: attentionItemKindSchema,
    documentType: businessDocumentTypeSchema,
    documentId: uuidRef,
    detail: z.record(z.string(), z.json()),
    status: z.enum(["OPEN", "RESOLVED"]),
    resolvedById: orNull(intId),
    resolvedAt: orNull(instant),
    note: orNull(text(1000)),
  })
  .superRefine(({ status, resolvedAt }, context) => {
    // Both sides are booleans that must match: RESOLVED with a time and OPEN with null pass, while
    // RESOLVED with null and OPEN with a time are reported. `resolvedById` and `note` are not tied
    // to the status here.
    if ((status === "RESOLVED") === (resolvedAt !== null)) return;
    const message = "زمان رسیدگی فقط و حتماً برای مورد رسیدگی‌شده است.";
    // The path names `resolvedAt` in both failing cases, even if the status is the value that is
    // off.
    contractIssue(context, "ATTENTION_RESOLUTION", message, ["resolvedAt"]);
  }, whenValid);

/**
 * The type after parsing, derived from the schema so that the two cannot drift apart.
 */
export type AttentionItemRecord = z.output<typeof attentionItemRecordSchema>;
