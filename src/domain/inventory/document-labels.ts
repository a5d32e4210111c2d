/** The type filter of the document list offers the types in this order. */
export const INVENTORY_DOCUMENT_TYPE_LABELS = {
  GOODS_RECEIPT: "دریافت کالا",
  INVENTORY_INCREASE: "افزایش موجودی کالا",
  INVENTORY_DECREASE: "کاهش موجودی کالا",
  INVENTORY_WASTE: "سند ضایعات کالا",
  INVENTORY_ADJUSTMENT: "تنظیم موجودی کالا",
};

export const INVENTORY_DOCUMENT_STATUS_LABELS = { DRAFT: "پیش‌نویس", CONFIRMED: "تایید شده" };

/**
 * Derived from the label keys, so adding a label also extends the type and its guard.
 */
export type InventoryDocumentType = keyof typeof INVENTORY_DOCUMENT_TYPE_LABELS;
export type InventoryDocumentStatus = keyof typeof INVENTORY_DOCUMENT_STATUS_LABELS;

/**
 * Own keys only: a plain "in" check would also accept inherited names such as "toString".
 */
export const isInventoryDocumentType = (value: unknown): value is InventoryDocumentType =>
  typeof value === "string" && Object.hasOwn(INVENTORY_DOCUMENT_TYPE_LABELS, value);

/**
 * Narrows an unknown value, such as one from outside the program, to a status that has a label.
 */
export const isInventoryDocumentStatus = (value: unknown): value is InventoryDocumentStatus =>
  typeof value === "string" && Object.hasOwn(INVENTORY_DOCUMENT_STATUS_LABELS, value);
