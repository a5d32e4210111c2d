/*
 * Defines what the sales blocks read and converts the service's replies into it. One performance
 * reply can feed both the profit and the returns report, while the breakdown has a reply of its
 * own. The converters spread the reply first and then set `rows` and `totals`, so the report's
 * values replace the reply's; the reverse order would undo the conversion.
 */
import type {
  SalesDimensionAmounts,
  SalesDimensionsReply,
  SalesPerformanceReply,
} from "@/domain/accounting/report-records";

type Amount = number | string;

/** The gross profit on the shop's sales. */
export interface SalesProfitReport {
  rows: [];
  totals: {
    quantity?: Amount;
    netRevenue?: Amount;
    cogs?: Amount;
    grossProfit?: Amount;
    marginPercent?: number | null;
  };
}

/** How much returns and discounts reduced the sales. The rates are in percent, with one decimal. */
export interface SalesReturnsReport {
  rows: [];
  totals: {
    returns?: Amount;
    salesDiscount?: Amount;
    settlementDiscount: null;
    total: string;
    grossSales?: Amount;
    returnRate: number | null;
    discountRate: number | null;
  };
}

export interface SalesBreakdownAmounts {
  quantity?: Amount;
  orderCount?: number;
  grossRevenue?: Amount;
  discount?: Amount;
  netRevenue?: Amount;
  tax: null;
  total?: Amount;
}

export interface SalesBreakdownReport {
  rows: (SalesBreakdownAmounts & { key: string; title: string })[];
  totals: SalesBreakdownAmounts;
}

export function toSalesProfit<Reply extends SalesPerformanceReply>(reply: Reply): Reply & SalesProfitReport {
  const { quantity, netSales: netRevenue, cogs, grossProfit, marginPercent } = reply.totals;
  return { ...reply, rows: [], totals: { quantity, netRevenue, cogs, grossProfit, marginPercent } };
}

/**
 * The sum is built from numbers and sent on as a string. For returns of 30, a discount of 20 and
 * gross sales of 400, `total` is "50", `returnRate` 7.5 and `discountRate` 5.
 */
export function toSalesReturns<Reply extends SalesPerformanceReply>(
  reply: Reply,
): Reply & SalesReturnsReport {
  const { returns, discount, grossSales } = reply.totals;
  return {
    ...reply,
    rows: [],
    totals: {
      returns,
      salesDiscount: discount,
      settlementDiscount: null,
      total: String(plain(returns) + plain(discount)),
      grossSales,
      returnRate: percentOf(returns, grossSales),
      discountRate: percentOf(discount, grossSales),
    },
  };
}

/** Leaves out nested rows, because their parent row already includes their amounts. */
export function toSalesBreakdown(reply: SalesDimensionsReply): SalesBreakdownReport {
  return {
    ...reply,
    rows: reply.rows
      .filter(({ depth }) => depth === 0)
      .map((row) => ({ key: row.key, title: row.title, ...breakdownAmounts(row) })),
    totals: breakdownAmounts(reply.totals),
  };
}

/**
 * Used for the rows and the totals alike, so both keep the same field names. `total` repeats the
 * net sales, and `tax` is null rather than 0.
 */
function breakdownAmounts(amounts: SalesDimensionAmounts): SalesBreakdownAmounts {
  const { quantity, documents, grossSales, discount, netSales } = amounts;
  return {
    quantity,
    orderCount: documents,
    grossRevenue: grossSales,
    discount,
    netRevenue: netSales,
    tax: null,
    total: netSales,
  };
}

/**
 * Converts before any arithmetic, because `+` would join the strings "30" and "20" to "3020". A
 * missing amount counts as 0.
 */
const plain = (amount: Amount | undefined) => Number(amount ?? 0);

/**
 * Multiplying by 1000 and dividing by 10 after rounding keeps one decimal: 1 of 3 becomes 333 and
 * then 33.3. A whole that is missing, zero or negative gives null, so there is no division by
 * zero.
 */
function percentOf(part: Amount | undefined, whole: Amount | undefined): number | null {
  return plain(whole) > 0 ? Math.round((plain(part) / plain(whole)) * 1000) / 10 : null;
}
