/**
 * Maps stock document types and statuses to their Persian labels, and derives both union types
 * from the keys, so a new label also adds a permitted value.
 */
export const STOCK_DOCUMENT_TYPE_LABELS = {
  OPENING: "موجودی اول دوره",
  PURCHASE_RECEIPT: "رسید خرید",
  ISSUE: "حوالهٔ مصرف داخلی",
  WASTE: "سند ضایعات",
  TRANSFER: "حوالهٔ انتقال بین شعب",
  ADJUSTMENT: "سند تعدیل موجودی",
  COUNT: "سند انبارگردانی",
  RECLASS: "سند جابه‌جایی بین تنوع‌ها",
};

/** DRAFT and COUNTING are counts that have not changed the stock yet. */
export const STOCK_DOCUMENT_STATUS_LABELS = {
  DRAFT: "پیش‌نویس شمارش",
  COUNTING: "در حال شمارش",
  ISSUED: "ثبت‌شده",
  CANCELLED: "باطل‌شده",
};

/**
 * `STOCK_TYPE_OF` never yields PURCHASE_RECEIPT; a goods receipt maps to null there.
 */
export type StockDocumentType = keyof typeof STOCK_DOCUMENT_TYPE_LABELS;
export type StockDocumentStatus = keyof typeof STOCK_DOCUMENT_STATUS_LABELS;
