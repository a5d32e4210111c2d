import { toPersianNumber } from "../dates/finance-labels";

export type PurchaseTotalsCode =
  | "PURCHASE_LINE_QUANTITY"
  | "PURCHASE_LINE_NEGATIVE"
  | "PURCHASE_LINE_DISCOUNT_EXCEEDS"
  | "PURCHASE_LINE_TAX_RATE"
  | "PURCHASE_INVOICE_NEGATIVE"
  | "PURCHASE_INVOICE_DISCOUNT_EXCEEDS"
  | "PURCHASE_FREIGHT_WITHOUT_GOODS";

type Details = { lineNo?: number; label?: string };

/** Thrown for invalid figures in a purchase. `message` is shown to the user. */
export class PurchaseTotalsError extends Error {
  override readonly name = "PurchaseTotalsError";

  constructor(
    readonly code: PurchaseTotalsCode,
    message: string,
    readonly details: Details = {},
  ) {
    super(message);
  }
}

/** `index` starts at 0, but the line number shown to the user starts at 1. */
export function lineRefusal(code: PurchaseTotalsCode, index: number, reason: string): PurchaseTotalsError {
  const lineNo = index + 1;
  return new PurchaseTotalsError(code, `ردیف ${toPersianNumber(lineNo)}: ${reason}`, { lineNo });
}
