/**
 * Turns invoice lines and an optional discount on the whole invoice into amounts in whole units.
 * What each line costs after its own discount serves twice: the sum is the ceiling for the invoice
 * discount, and the single nets are the weights for spreading it back over the lines. Tax is
 * rounded line by line on the rest, and the invoice's subtotal, tax and total are sums over the
 * finished lines. Numbers that are missing, negative or not finite count as zero.
 */
export interface InvoiceTotalsLine {
  quantity: number;
  unitPrice: number;
  /**
   * Wins over `discountAmount` if it is above zero; the two are not added together.
   */
  discountPercent?: number | null;
  discountAmount?: number | null;
  taxRatePercent?: number | null;
}

export interface InvoiceDiscountInput {
  type: "PERCENT" | "AMOUNT" | null;
  value: number;
}

export interface InvoiceLineTotals {
  lineBase: number;
  lineDiscount: number;
  invoiceDiscountShare: number;
  /**
   * What is left of `lineBase` after both discounts.
   */
  taxableBase: number;
  taxAmount: number;
  lineTotal: number;
}

export interface InvoiceTotals {
  subtotal: number;
  lineDiscountTotal: number;
  invoiceDiscountAmount: number;
  taxTotal: number;
  total: number;
  lines: InvoiceLineTotals[];
}

/** Calculates an invoice: first the line discounts, then the discount on the whole invoice, then each line's tax. */
export function computeInvoiceTotals(
  lines: readonly InvoiceTotalsLine[],
  discount?: InvoiceDiscountInput | null,
): InvoiceTotals {
  const priced = lines.map((line) => {
    const lineBase = Math.round(usable(line.quantity) * usable(line.unitPrice));
    return { line, lineBase, lineDiscount: lineDiscountOf(line, lineBase) };
  });
  // Whole and not below zero, since `lineDiscountOf` rounds the discount and caps it at the base.
  // `spread` depends on both.
  const nets = priced.map(({ lineBase, lineDiscount }) => lineBase - lineDiscount);
  const invoiceDiscountAmount = invoiceDiscountOf(sum(nets), discount);
  const shares = spread(invoiceDiscountAmount, nets);

  const lineTotals = priced.map(({ line, lineBase, lineDiscount }, index): InvoiceLineTotals => {
    const taxableBase = nets[index] - shares[index];
    // Rounding per line can differ from rounding once: bases of 4 and 4 at 10 percent give no tax,
    // while a single base of 8 gives 1.
    const taxAmount = Math.round((taxableBase * usable(line.taxRatePercent)) / 100);
    return {
      lineBase,
      lineDiscount,
      invoiceDiscountShare: shares[index],
      taxableBase,
      taxAmount,
      lineTotal: taxableBase + taxAmount,
    };
  });

  return {
    subtotal: sum(lineTotals.map((line) => line.lineBase)),
    lineDiscountTotal: sum(lineTotals.map((line) => line.lineDiscount)),
    invoiceDiscountAmount,
    taxTotal: sum(lineTotals.map((line) => line.taxAmount)),
    total: sum(lineTotals.map((line) => line.lineTotal)),
    lines: lineTotals,
  };
}

const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + amount, 0);

const usable = (value: number | null | undefined) =>
  typeof value === "number" && Number.isFinite(value) && value > 0 ? value : 0;

/**
 * The cap at 100 keeps the result within the base. Callers pass the percentage through `usable`
 * first, so it is not negative here.
 */
const percentOf = (base: number, percent: number) => Math.round((base * Math.min(percent, 100)) / 100);

function lineDiscountOf({ discountPercent, discountAmount }: InvoiceTotalsLine, lineBase: number): number {
  const percent = usable(discountPercent);
  // Round to whole units, otherwise the shares that `spread` returns might not add up to the invoice discount.
  const discount = percent > 0 ? percentOf(lineBase, percent) : Math.round(usable(discountAmount));
  return Math.min(discount, lineBase);
}

function invoiceDiscountOf(net: number, discount: InvoiceDiscountInput | null | undefined): number {
  const value = usable(discount?.value);
  // Either way the result is at most `net`, so the total cannot fall below zero. A missing
  // discount has the value 0 and ends as 0.
  return discount?.type === "PERCENT" ? percentOf(net, value) : Math.min(Math.round(value), net);
}

/**
 * Splits the discount into whole units in proportion to the net amounts. Units left over by rounding down go to the
 * largest remainders.
 */
function spread(discount: number, nets: readonly number[]): number[] {
  // Also prevents a division by zero below: the discount is at most the sum of the nets, so it is
  // 0 whenever that sum is.
  if (discount === 0) return nets.map(() => 0);
  const total = sum(nets);
  const exact = nets.map((net) => (net / total) * discount);
  const shares = exact.map(Math.floor);
  // The sort is stable, so lines with equal remainders keep their order and the earlier one gets
  // its unit first.
  const byRemainder = nets
    .map((_, index) => index)
    .sort((a, b) => exact[b] - shares[b] - (exact[a] - shares[a]));

  let left = discount - sum(shares);
  for (const index of byRemainder) {
    if (left <= 0) break;
    // A line that is already used up, or had a net of 0 from the start, takes no more, or its
    // taxable base would be negative.
    if (shares[index] >= nets[index]) continue;
    shares[index] += 1;
    left -= 1;
  }
  return shares;
}
