import { type Amount, amountToString } from "../money/amount";

/** The calculated amounts of an invoice line, except for its adjustment shares. */
export const LINE_AMOUNTS = [
  "listGrossAmount",
  "baseDiscountAmount",
  "grossAmount",
  "lineDiscount",
  "invoiceDiscountShare",
  "grossEx",
  "discountEx",
  "netAmount",
  "taxAmount",
  "totalAmount",
] as const;

/** The totals that are sums over all lines, each with the line amount that it adds up. */
export const SUMMED_COLUMNS = [
  ["listGrossTotal", "listGrossAmount"],
  ["baseDiscountTotal", "baseDiscountAmount"],
  ["grossTotal", "grossAmount"],
  ["lineDiscountTotal", "lineDiscount"],
  ["invoiceDiscountTotal", "invoiceDiscountShare"],
  ["netTotal", "netAmount"],
  ["taxTotal", "taxAmount"],
  ["linesTotal", "totalAmount"],
] as const;

export function pick<T extends object, K extends keyof T>(record: T, keys: readonly K[]): Pick<T, K> {
  const picked: Partial<T> = {};
  for (const key of keys) picked[key] = record[key];
  return picked as Pick<T, K>;
}

export const amountTexts = <K extends string>(amounts: Readonly<Record<K, Amount>>) =>
  Object.fromEntries(
    Object.entries<Amount>(amounts).map(([name, value]) => [name, amountToString(value)]),
  ) as Record<K, string>;
