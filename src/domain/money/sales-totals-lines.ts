/*
 * Prices the lines of a sales document before any discount on the whole document. `priceLine`
 * validates the input, settles the unit price, multiplies by the quantity and then takes off the
 * line's own discounts. The line it returns is mutable, and later discounts go through
 * `takeOffLine` too, which keeps `net` plus `lineDiscount` equal to `grossAmount`.
 */
import { type Amount, effectiveUnitPrice, minAmount, multiplyQuantity } from "./amount";
import { invalidInput } from "./money-error";
import { isGiven, portionOf, readAmount, readPercent, readPortion } from "./sales-totals-input";
import type { SalesTotalsLine, SalesTotalsLineInput } from "./sales-totals-types";

/** A line while the totals of its document are being calculated. Each discount on the line reduces `net`. */
export type PricedLine = Pick<
  SalesTotalsLine,
  "quantity" | "listUnitPrice" | "unitPrice" | "taxRate" | "listGrossAmount" | "grossAmount" | "lineDiscount"
> & { net: Amount };

/** Subtracts the discount from the line, but no more than its `net`, and returns the subtracted amount. */
export function takeOffLine(line: PricedLine, discount: Amount): Amount {
  // With 200 left, a discount of 500 takes only 200. Callers must count the returned amount, not
  // the one they asked for.
  const taken = minAmount(discount, line.net);
  line.net -= taken;
  line.lineDiscount += taken;
  return taken;
}

export function priceLine(input: SalesTotalsLineInput, position: number, currency: string): PricedLine {
  const { quantity } = input;
  if (typeof quantity !== "bigint" || quantity <= 0n) {
    throw invalidInput(`مقدار ردیف ${position} باید بیشتر از صفر باشد.`);
  }
  const listUnitPrice = readAmount(input.listUnitPrice, currency, `قیمت فهرست ردیف ${position}`);
  const unitPrice = readUnitPrice(input, listUnitPrice, position, currency);
  const taxRate = readPercent(input.taxRate, `نرخ مالیات ردیف ${position}`);
  const grossAmount = multiplyQuantity(unitPrice, quantity);
  const line: PricedLine = {
    quantity,
    listUnitPrice,
    unitPrice,
    taxRate,
    listGrossAmount: multiplyQuantity(listUnitPrice, quantity),
    grossAmount,
    lineDiscount: 0n,
    net: grossAmount,
  };
  // Percentages are taken of the gross amount, not of what earlier discounts left: 10% and 20% off
  // 1000 take 100 and 200, leaving 700 rather than 720. Order matters only once `net` runs out,
  // when later discounts take less.
  for (const discount of input.discounts ?? []) {
    takeOffLine(line, portionOf(grossAmount, readPortion(discount, currency, `تخفیف ردیف ${position}`)));
  }
  return line;
}

function readUnitPrice(
  { unitPrice, baseDiscountPercent }: SalesTotalsLineInput,
  listUnitPrice: Amount,
  position: number,
  currency: string,
): Amount {
  // Without a unit price, it is derived from the list price and the base discount. Giving both is
  // refused, since they could contradict each other.
  if (!isGiven(unitPrice)) return effectiveUnitPrice(listUnitPrice, baseDiscountPercent);
  if (isGiven(baseDiscountPercent) && baseDiscountPercent !== "") {
    throw invalidInput(`ردیف ${position} نمی‌تواند هم قیمت واحد و هم درصد تخفیف پایه داشته باشد.`);
  }
  const price = readAmount(unitPrice, currency, `قیمت واحد ردیف ${position}`);
  // A price above the list price would mean a negative base discount.
  if (price > listUnitPrice) throw invalidInput(`قیمت واحد ردیف ${position} از قیمت فهرست بیشتر است.`);
  return price;
}
