import type { Percent, Quantity } from "../money/amount";
import { type Amount, amount, divRoundHalfUp, HUNDRED_PERCENT, maxAmount, minAmount } from "../money/amount";
import { MoneyError } from "../money/money-error";
import { prorateReturnAmount, shareOfLine } from "../money/return-proration";
import type { TaxPricing } from "../money/sales-totals-types";
import type { SalesInvoice, SalesInvoiceLine } from "./sales-invoice";

/**
 * Whether a document is a return from a known invoice. Its amounts are then shares of that invoice's amounts, never
 * calculated from prices.
 */
export const isProratedReturn = ({ kind, originInvoiceId }: Pick<SalesInvoice, "kind" | "originInvoiceId">) =>
  kind === "RETURN" && originInvoiceId !== null;

export type ReturnLineShare = ReturnType<typeof shareOfLine> & {
  quantity: Quantity;
  /** Whether the line is then fully returned. */
  closesLine: boolean;
  /** The part of `quantity` that exceeds what was left to return. */
  excessQuantity: Quantity;
};

/**
 * Returns the part of a line's amounts that belongs to the returned `quantity`. `basis` is the quantity of earlier
 * returns. If more is returned than was sold, the excess is valued at the line's average price per unit. It is not an
 * error here, because the service decides whether to accept such a return.
 */
export function prorateReturnOnBasis(
  line: SalesInvoiceLine,
  taxPricing: TaxPricing,
  basis: Quantity,
  quantity: Quantity,
): ReturnLineShare {
  const sold = line.quantity;
  const invalidQuantity = (message: string) => new MoneyError("MONEY_INVALID_QUANTITY", message);
  if ([sold, basis, quantity].some((value) => typeof value !== "bigint")) {
    throw invalidQuantity("مقدار برگشتی نامعتبر است.");
  }
  if (sold <= 0n || basis < 0n || quantity <= 0n) {
    throw invalidQuantity("مقدار برگشتی باید بیشتر از صفر باشد.");
  }

  const returnable = minAmount(quantity, maxAmount(sold - basis, 0n));
  const excessQuantity = quantity - returnable;
  const quantities = { quantity: sold, returnedQuantity: basis, returnQuantity: returnable };
  const shareOf = (value: Amount) =>
    amount(
      (returnable > 0n ? prorateReturnAmount(value, quantities) : 0n) +
        divRoundHalfUp(value * excessQuantity, sold),
    );
  return {
    quantity,
    ...shareOfLine(line, taxPricing, shareOf),
    closesLine: basis + quantity >= sold,
    excessQuantity,
  };
}

/** Returns a line's discount in percent, without discounts on the whole invoice. Null if the line has no list price. */
export function linePercentOf({
  listGrossAmount,
  baseDiscountAmount,
  lineDiscount,
}: Pick<SalesInvoiceLine, "listGrossAmount" | "baseDiscountAmount" | "lineDiscount">): Percent | null {
  if (listGrossAmount <= 0n) return null;
  const percent = divRoundHalfUp((baseDiscountAmount + lineDiscount) * HUNDRED_PERCENT, listGrossAmount);
  return minAmount(maxAmount(percent, 0n), HUNDRED_PERCENT);
}

export const RETURN_PERCENT_BELOW_SALE =
  "بیشتر از مبلغ فروش برنمی‌گردد؛ درصد برگشت از درصد فاکتور کمتر نمی‌شود.";

/** Applies the return's own discount percent, if it has one. A return may refund less than was paid, never more. */
export function atReturnPercent(
  share: ReturnLineShare,
  taxPricing: TaxPricing,
  salePercent: Percent | null,
  returnPercent: Percent | null,
): ReturnLineShare {
  if (returnPercent === null || returnPercent === salePercent) return share;
  const invalidPercent = (message: string) => new MoneyError("MONEY_INVALID_PERCENT", message);
  if (salePercent === null) throw invalidPercent("درصد این ردیف تغییر نمی‌کند: قیمت فهرست ندارد.");
  if (returnPercent < salePercent) throw invalidPercent(RETURN_PERCENT_BELOW_SALE);

  const { netAmount, taxAmount, totalAmount } = share;
  const isExclusive = taxPricing === "EXCLUSIVE";
  const charged = isExclusive ? netAmount : totalAmount;
  const gross = divRoundHalfUp(share.listGrossAmount * (HUNDRED_PERCENT - returnPercent), HUNDRED_PERCENT);
  const discount = minAmount(maxAmount(share.grossAmount - share.lineDiscount - gross, 0n), charged);
  if (discount === 0n) return share;

  const left = charged - discount;
  const tax = divRoundHalfUp(taxAmount * left, charged);
  const net = isExclusive ? left : left - tax;
  return {
    ...share,
    lineDiscount: amount(share.lineDiscount + discount),
    discountEx: amount(share.discountEx + netAmount - net),
    netAmount: net,
    taxAmount: tax,
    totalAmount: amount(net + tax),
  };
}
