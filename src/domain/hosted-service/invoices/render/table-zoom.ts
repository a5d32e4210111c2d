import { formatMoneyFa } from "@/domain/invoices/format";
import type { InvoiceRenderContext } from "./context";
import { baseFontSize } from "./page-style";

const PX_PER_MM = 96 / 25.4;
const COLUMNS = 11;
/** Widths that do not depend on the font size: the name column, and the padding and border of every other column. */
const FIXED_PX = 30 * PX_PER_MM + (COLUMNS - 1) * (3 * PX_PER_MM + 1);
/** Widths in em: a digit, the heading of an amount column, and the row number, goods id, quantity and unit columns. */
const DIGIT = 0.62;
const MONEY_TITLE = 5.6;
const OTHER_COLUMNS = 2.5 + 7.5 + 3.2 + 2.4;

/**
 * Returns the CSS `zoom` (at most 1) at which the eleven columns fit between the page's margins. Without it, a wide
 * table would run off the paper and lose its last column, which has the amounts to be paid.
 */
export function officialTableZoom({ snapshot, pageSize }: InvoiceRenderContext): number {
  const { subtotal, lineDiscountTotal, invoiceDiscountAmount, taxTotal, total } = snapshot.totals;
  const highestPrice = Math.max(0, ...snapshot.lines.map((line) => line.unitPrice));
  const widest = [
    highestPrice,
    subtotal,
    lineDiscountTotal + invoiceDiscountAmount,
    subtotal,
    taxTotal,
    total,
  ];
  const moneyColumns = widest.reduce(
    (width, amount) => width + Math.max(MONEY_TITLE, formatMoneyFa(amount).length * DIGIT),
    0,
  );
  const needed = FIXED_PX + (OTHER_COLUMNS + moneyColumns) * baseFontSize(pageSize);
  const available = (pageSize.widthMm - 2 * pageSize.marginMm) * PX_PER_MM;
  return Math.min(1, Math.floor((available / needed) * 100) / 100);
}
