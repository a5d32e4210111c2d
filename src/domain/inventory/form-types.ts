import type { StockDocumentType } from "./stock-labels";

/** The types of inventory documents that users can create, in the order in which the form offers them. */
export const INVENTORY_FORM_TYPES = [
  "GOODS_RECEIPT",
  "ADJUSTMENT_IN",
  "ADJUSTMENT_OUT",
  "WASTE",
  "COUNT",
  "ISSUE",
  "TRANSFER",
  "RECLASS",
  "OPENING",
] as const;

export type InventoryFormType = (typeof INVENTORY_FORM_TYPES)[number];

export const INVENTORY_FORM_TYPE_LABEL: Record<InventoryFormType, string> = {
  GOODS_RECEIPT: "دریافت کالا",
  ADJUSTMENT_IN: "افزایش موجودی",
  ADJUSTMENT_OUT: "کاهش موجودی",
  WASTE: "ضایعات",
  COUNT: "شمارش موجودی",
  ISSUE: "مصرف داخلی",
  TRANSFER: "انتقال بین شعب",
  RECLASS: "جابه‌جایی بین تنوع‌ها",
  OPENING: "موجودی اول دوره",
};

export const INVENTORY_FORM_TYPE_HELPER: Record<InventoryFormType, string> = {
  GOODS_RECEIPT: "ورود کالا از تامین‌کننده؛ پس از ذخیره، سند را تایید کنید.",
  OPENING: "موجودی کالاهایی که پیش از شروع کار با پارمل داشته‌اید، با بهای واحد هر کدام.",
  ADJUSTMENT_IN: "افزایش موجودی با دلیل؛ به بهای میانگین، یا بهای واردشده برای کالای بی‌بها.",
  ADJUSTMENT_OUT: "کاهش موجودی با دلیل؛ به بهای میانگین.",
  WASTE: "کالای خراب، تاریخ‌گذشته یا ازدست‌رفته؛ به بهای میانگین.",
  ISSUE: "کالایی که برای مصرف خود فروشگاه از انبار خارج می‌شود؛ به بهای میانگین.",
  TRANSFER: "کالا از این شعبه به شعبهٔ دیگر می‌رود، به بهای میانگین شعبهٔ مبدأ.",
  RECLASS: "موجودی یک تنوع به تنوع دیگرِ همان کالا منتقل می‌شود، به بهای میانگین مبدأ.",
  COUNT:
    "موجودی واقعی قفسه را وارد کنید. شمارش با نخستین کالا شروع می‌شود و موجودی سیستمی همان لحظه است؛ کسری و اضافه با سند انبارگردانی ثبت می‌شود.",
};

/** Null for a goods receipt, because the service stores it as another kind of document, which has a supplier. */
export const STOCK_TYPE_OF: Record<InventoryFormType, StockDocumentType | null> = {
  GOODS_RECEIPT: null,
  ADJUSTMENT_IN: "ADJUSTMENT",
  ADJUSTMENT_OUT: "ADJUSTMENT",
  WASTE: "WASTE",
  COUNT: "COUNT",
  ISSUE: "ISSUE",
  TRANSFER: "TRANSFER",
  RECLASS: "RECLASS",
  OPENING: "OPENING",
};

const OLDER_TYPES = new Map<unknown, InventoryFormType>([
  ["INVENTORY_INCREASE", "ADJUSTMENT_IN"],
  ["INVENTORY_DECREASE", "ADJUSTMENT_OUT"],
  ["INVENTORY_WASTE", "WASTE"],
  ["INVENTORY_ADJUSTMENT", "COUNT"],
]);

/** Accepts current type names and those that older documents, drafts and links use. Returns null for other values. */
export function inventoryFormTypeOf(value: unknown): InventoryFormType | null {
  return INVENTORY_FORM_TYPES.find((type) => type === value) ?? OLDER_TYPES.get(value) ?? null;
}

export type LineMode = {
  /** The line contains the quantity counted on the shelf, not a quantity that is added or removed. */
  counted: boolean;
  unitCost: "optional" | "required" | "none";
  unitCostLabel: string;
};

const LINE_MODES: Partial<Record<InventoryFormType, LineMode>> = {
  GOODS_RECEIPT: { counted: false, unitCost: "optional", unitCostLabel: "قیمت خرید (اختیاری)" },
  ADJUSTMENT_IN: { counted: false, unitCost: "optional", unitCostLabel: "بهای واحد (اختیاری)" },
  COUNT: { counted: true, unitCost: "optional", unitCostLabel: "بها (اگر اضافه است)" },
  OPENING: { counted: false, unitCost: "required", unitCostLabel: "بهای واحد" },
};
const OUTGOING: LineMode = { counted: false, unitCost: "none", unitCostLabel: "بهای واحد" };

export const lineModeOf = (type: InventoryFormType): LineMode => LINE_MODES[type] ?? OUTGOING;
