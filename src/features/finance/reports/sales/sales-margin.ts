import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";

/** Returns the margin in percent: the service's figure, or else profit divided by sales, or null if sales are 0. */
export function salesMargin(
  marginPercent: number | null | undefined,
  netRevenue: FinanceMoneyValue,
  grossProfit: FinanceMoneyValue,
): number | null {
  if (typeof marginPercent === "number" && Number.isFinite(marginPercent)) return marginPercent;
  const revenue = parseMoney(netRevenue);
  return revenue === 0 ? null : (parseMoney(grossProfit) / revenue) * 100;
}
