import { type InvoiceDraftLine, nextLineKey } from "@/domain/invoices/draft-lines";
import { INVOICE_UNIT_OPTIONS } from "@/domain/invoices/labels";

export type LineDiscountMode = "none" | "percent" | "amount";

/** An invoice line while it is edited in its sheet. */
export interface LineDraft {
  variantId: number | null;
  name: string;
  unitLabel: string | null;
  quantity: number;
  unitPrice: number;
  discountMode: LineDiscountMode;
  discountValue: number;
}

export const blankLine = (unitLabel: string | null): LineDraft => ({
  variantId: null,
  name: "",
  unitLabel,
  quantity: 1,
  unitPrice: 0,
  discountMode: "none",
  discountValue: 0,
});

/**
 * Returns the unit to suggest for the line after this one: the same unit or, if this line is a catalogue product, the
 * default unit, because every catalogue product has its own unit.
 */
export const unitAfter = ({ variantId, unitLabel }: Pick<LineDraft, "variantId" | "unitLabel">) =>
  variantId ? INVOICE_UNIT_OPTIONS[0] : unitLabel;

export function draftOf(line: InvoiceDraftLine): LineDraft {
  const { variantId, name, unitLabel, quantity, unitPrice, discountPercent, discountAmount } = line;
  return {
    variantId,
    name,
    unitLabel,
    quantity,
    unitPrice,
    discountMode: discountPercent ? "percent" : discountAmount ? "amount" : "none",
    discountValue: discountPercent || discountAmount || 0,
  };
}

type LineOrigin = {
  /** The line that is being edited. */
  line?: InvoiceDraftLine;
  usualTaxRate: number | null;
  /** If false, the line is saved without a discount. */
  takesDiscount: boolean;
};

export function lineOf(
  draft: LineDraft,
  { line, usualTaxRate, takesDiscount }: LineOrigin,
): InvoiceDraftLine {
  const { discountMode, discountValue, ...fields } = draft;
  const discountIn = (mode: LineDiscountMode) =>
    takesDiscount && discountMode === mode ? discountValue || null : null;
  return {
    key: line?.key ?? nextLineKey(),
    ...fields,
    discountPercent: discountIn("percent"),
    discountAmount: discountIn("amount"),
    taxRatePercent: line ? line.taxRatePercent : usualTaxRate,
    note: line?.note ?? null,
  };
}

type LineErrors = { name?: string; quantity?: string; unitPrice?: string; discount?: string };

export function lineErrors(draft: LineDraft): LineErrors {
  const { name, quantity, unitPrice, discountMode, discountValue } = draft;
  const isAboveLine = discountMode === "amount" && discountValue > Math.round(quantity * unitPrice);
  return {
    ...(!name.trim() && { name: "نام کالا یا خدمت را بنویسید" }),
    ...(!(quantity > 0) && { quantity: "تعداد باید بیشتر از صفر باشد" }),
    ...(!(unitPrice > 0) && { unitPrice: "قیمت واحد را وارد کنید" }),
    ...(isAboveLine && { discount: "تخفیف از مبلغ ردیف بیشتر است" }),
  };
}
