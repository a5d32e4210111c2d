import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";

/** In percent, as the service worked it out; otherwise from the profit and the sales. */
export function salesMargin(
  marginPercent: number | null | undefined,
  netRevenue: FinanceMoneyValue,
  grossProfit: FinanceMoneyValue,
): number | null {
  if (typeof marginPercent === "number" && Number.isFinite(marginPercent)) return marginPercent;
  const revenue = parseMoney(netRevenue);
  return revenue === 0 ? null : (parseMoney(grossProfit) / revenue) * 100;
}
