/*
 * Splits the amounts of a sold line among its returns so that no rounding difference is left once
 * the whole line is back. `prorateReturns` keeps a running returned quantity for each line and
 * passes it to `prorateLineReturn`, which prorates the stored amounts one by one through
 * `shareOfLine`. Totals and gross amounts are then rebuilt from those rounded parts, so each
 * returned line is consistent in itself. The result depends on the quantity returned earlier, so
 * returns must be calculated in sequence.
 */
import { type Amount, amount, divRoundHalfUp, type Quantity } from "./amount";
import { assertSameCurrency, currencyCode, type Money, money } from "./currency";
import { MoneyError } from "./money-error";
import type { SalesTotals, SalesTotalsLine, TaxPricing } from "./sales-totals-types";

export type ReturnQuantities = {
  /** The total quantity that was sold on the line. */
  quantity: Quantity;
  /**
   * The quantity returned before this return, which it does not include.
   */
  returnedQuantity: Quantity;
  returnQuantity: Quantity;
};

/**
 * Leaves out the prices and tax rate, which a return does not change, and the line's index.
 * `closesLine` is true when this return brings back the last of the sold quantity.
 */
export type LineReturn = Omit<SalesTotalsLine, "index" | "listUnitPrice" | "unitPrice" | "taxRate"> & {
  closesLine: boolean;
};

/**
 * Returns the part of a line's amount that belongs to this return. It is the difference of two rounded running totals,
 * so that all returns of a line add up to its amount, however the quantity is divided among them.
 */
export function prorateReturnAmount(value: Amount, quantities: ReturnQuantities): Amount;
export function prorateReturnAmount(value: Money, quantities: ReturnQuantities): Money;
export function prorateReturnAmount(value: Amount | Money, quantities: ReturnQuantities): Amount | Money {
  if (typeof value !== "bigint") {
    return money(prorateReturnAmount(amount(value.amount), quantities), value.currency);
  }
  const { quantity, returnedQuantity, returnQuantity } = quantities;
  // Must come before the divisions below, because it rules out a zero `quantity`.
  checkQuantities(quantities);
  if (value < 0n) throw new MoneyError("MONEY_INVALID_INPUT", "مبلغ ردیف برای برگشت نمی‌تواند منفی باشد.");

  // For an amount of 100 and three returns of one unit out of 3, the running totals are 33, 67 and
  // 100, so the returns get 33, 34 and 33. Rounding each third separately would give 99.
  const before = divRoundHalfUp(value * returnedQuantity, quantity);
  const after = divRoundHalfUp(value * (returnedQuantity + returnQuantity), quantity);
  return amount(after - before);
}

function checkQuantities({ quantity, returnedQuantity, returnQuantity }: ReturnQuantities): void {
  const invalidQuantity = (message: string) => new MoneyError("MONEY_INVALID_QUANTITY", message);
  if ([quantity, returnedQuantity, returnQuantity].some((value) => typeof value !== "bigint")) {
    throw invalidQuantity("مقدار برگشتی نامعتبر است.");
  }
  if (quantity <= 0n || returnedQuantity < 0n || returnQuantity <= 0n) {
    throw invalidQuantity("مقدار برگشتی باید بیشتر از صفر باشد.");
  }
  // Returning exactly the remaining quantity is allowed, and makes the last running total equal
  // the full amount.
  if (returnedQuantity + returnQuantity > quantity) {
    throw invalidQuantity("مقدار برگشتی از مقدار باقی‌ماندهٔ ردیف بیشتر است.");
  }
}

type SharedAmounts = Pick<
  SalesTotalsLine,
  | "baseDiscountAmount"
  | "lineDiscount"
  | "invoiceDiscountShare"
  | "netAmount"
  | "taxAmount"
  | "discountEx"
  | "adjustmentShares"
>;

/** Returns the amounts of a returned line. `share` calculates the returned part of a single amount. */
export function shareOfLine(line: SharedAmounts, taxPricing: TaxPricing, share: (value: Amount) => Amount) {
  const baseDiscountAmount = share(line.baseDiscountAmount);
  const lineDiscount = share(line.lineDiscount);
  const invoiceDiscountShare = share(line.invoiceDiscountShare);
  const netAmount = share(line.netAmount);
  const taxAmount = share(line.taxAmount);

  const isExclusive = taxPricing === "EXCLUSIVE";
  // Sums are built from parts that are already rounded. Prorating the total separately could make
  // it differ from net plus tax by a unit.
  const totalAmount = amount(netAmount + taxAmount);
  const discount = amount(lineDiscount + invoiceDiscountShare);
  // Gross is on the same tax basis as the unit prices. With net 90, tax 9 and discounts of 10, it
  // is 100 if prices exclude tax and 109 if they include it.
  const grossAmount = amount((isExclusive ? netAmount : totalAmount) + discount);
  const discountEx = isExclusive ? discount : share(line.discountEx);
  return {
    listGrossAmount: amount(grossAmount + baseDiscountAmount),
    baseDiscountAmount,
    grossAmount,
    lineDiscount,
    invoiceDiscountShare,
    grossEx: amount(netAmount + discountEx),
    discountEx,
    netAmount,
    taxAmount,
    totalAmount,
    adjustmentShares: line.adjustmentShares.map(share),
  };
}

export function prorateLineReturn(
  line: SalesTotalsLine,
  taxPricing: TaxPricing,
  returnedQuantity: Quantity,
  returnQuantity: Quantity,
): LineReturn {
  const quantities = { quantity: line.quantity, returnedQuantity, returnQuantity };
  return {
    quantity: returnQuantity,
    ...shareOfLine(line, taxPricing, (value) => prorateReturnAmount(value, quantities)),
    closesLine: returnedQuantity + returnQuantity === line.quantity,
  };
}

/** Calculates the amounts of each return. Several entries for the same line count as successive returns. */
export function prorateReturns(
  document: SalesTotals,
  requests: readonly { line: number; quantity: Quantity }[],
  returnedBefore: readonly (Quantity | undefined)[] = [],
  returnCurrency?: string,
): LineReturn[] {
  currencyCode(document.currency);
  if (returnCurrency !== undefined) assertSameCurrency(document.currency, returnCurrency, "برگشت");

  // A new array, so the caller's `returnedBefore` stays unchanged. Lines without an entry start at
  // zero.
  const returned = document.lines.map((_, index) => returnedBefore[index] ?? 0n);
  return requests.map(({ line: index, quantity }) => {
    const line = Number.isInteger(index) ? document.lines[index] : undefined;
    if (!line) {
      throw new MoneyError("MONEY_INVALID_INPUT", "برگشت به ردیفی اشاره می‌کند که وجود ندارد.");
    }
    const part = prorateLineReturn(line, document.taxPricing, returned[index], quantity);
    // Updated only after the line is prorated, so that the next entry for it starts here. For a
    // sold quantity of 3 and an amount of 100, entries of 1 and 2 get 33 and 67.
    returned[index] += quantity;
    return part;
  });
}
