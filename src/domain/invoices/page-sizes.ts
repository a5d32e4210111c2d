/**
 * Defines the allowed template and page size ids as constant tuples and derives the union types
 * from them, so the same lists serve type checks and checks at run time. A record keyed by id
 * holds the measurements in millimetres.
 */
export const INVOICE_TEMPLATE_IDS = ["informal", "official", "thermal"] as const;
export const INVOICE_PAGE_SIZE_IDS = ["A4", "A5", "THERMAL_80", "THERMAL_58"] as const;

export type InvoiceTemplateId = (typeof INVOICE_TEMPLATE_IDS)[number];
export type InvoicePageSizeId = (typeof INVOICE_PAGE_SIZE_IDS)[number];

export interface InvoicePageSize {
  id: InvoicePageSizeId;
  title: string;
  widthMm: number;
  /** Undefined for rolls, which are as long as the printed content. */
  heightMm?: number;
  kind: "sheet" | "roll";
  marginMm: number;
}

/**
 * Typed by `InvoicePageSizeId`, so a new id in the tuple does not compile until it has an entry
 * here.
 */
export const INVOICE_PAGE_SIZES: Readonly<Record<InvoicePageSizeId, InvoicePageSize>> = {
  A4: { id: "A4", title: "A4", widthMm: 210, heightMm: 297, kind: "sheet", marginMm: 10 },
  A5: { id: "A5", title: "A5", widthMm: 148, heightMm: 210, kind: "sheet", marginMm: 8 },
  THERMAL_80: { id: "THERMAL_80", title: "حرارتی ۸ سانتی", widthMm: 80, kind: "roll", marginMm: 3 },
  THERMAL_58: { id: "THERMAL_58", title: "حرارتی ۵.۸ سانتی", widthMm: 58, kind: "roll", marginMm: 2 },
};
