import type { AgingBucketCode } from "./codes";
import type { FinancialStatementRow, MoneyValue } from "./records";

export type AgingSide = "RECEIVABLE" | "PAYABLE";
export type SalesDimension = "channel" | "category";

export interface ProfitLossReport {
  rows: FinancialStatementRow[];
  totals: {
    netSales: MoneyValue;
    cogs: MoneyValue;
    grossProfit: MoneyValue;
    operatingExpenses: MoneyValue;
    otherNet: MoneyValue;
    netProfit: MoneyValue;
  };
}

export interface BalanceSheetReport {
  rows: FinancialStatementRow[];
  totals: {
    assets: MoneyValue;
    liabilities: MoneyValue;
    equity: MoneyValue;
    liabilitiesAndEquity: MoneyValue;
    /** The current year's profit or loss, not yet closed into equity. */
    currentProfitLoss: MoneyValue;
    difference: MoneyValue;
    balanced?: boolean;
  };
  /** Used if `totals.balanced` is missing. */
  balanced?: boolean;
  meta?: { from?: string; fiscalYearName?: string };
}

export interface ForecastSource {
  key: string;
  title: string;
  direction: "in" | "out";
}

/** Besides the fields below, a week has an amount for each `ForecastSource`, under that source's `key`. */
export interface ForecastWeek {
  key: string;
  week: number;
  start: string;
  end: string;
  opening: MoneyValue;
  closing: MoneyValue;
  negative: boolean;
  overdueIn: MoneyValue;
  overdueOut: MoneyValue;
  [source: string]: MoneyValue | boolean | null | undefined;
}

export interface CashForecastReport {
  rows: ForecastWeek[];
  sources: ForecastSource[];
  totals: {
    openingCash: MoneyValue;
    endingCash: MoneyValue;
    totalIn: MoneyValue;
    totalOut: MoneyValue;
    minClosing: MoneyValue;
    /** The number of the week with the lowest closing balance; 0 if the balance is lowest today. */
    minClosingWeek: number;
  };
  warnings: string[];
  /** Items that fall due after the last week. */
  beyond?: { count: number };
}

export type AgingAmounts = Partial<Record<AgingBucketCode, MoneyValue | null>>;

export interface AgingRow extends AgingAmounts {
  key: string;
  partyId: string;
  displayName: string;
  itemCount: number;
  total: MoneyValue;
}

export interface AgingReport {
  columns: { key: string; title?: string | null }[];
  rows: AgingRow[];
  totals: AgingAmounts & { total: MoneyValue; partyCount: number; itemCount: number };
}

export interface SalesPerformanceReply {
  totals: {
    quantity?: MoneyValue;
    netSales?: MoneyValue;
    cogs?: MoneyValue;
    grossProfit?: MoneyValue;
    marginPercent?: number | null;
    grossSales?: MoneyValue;
    discount?: MoneyValue;
    returns?: MoneyValue;
  };
}

export interface SalesDimensionAmounts {
  quantity?: MoneyValue;
  documents?: number;
  grossSales?: MoneyValue;
  discount?: MoneyValue;
  netSales?: MoneyValue;
}

export interface SalesDimensionsReply {
  rows: (SalesDimensionAmounts & { key: string; title: string; depth: number })[];
  totals: SalesDimensionAmounts;
}

export type VatPosition = "payable" | "credit" | "zero";

export interface VatReport {
  totals: {
    position?: string | null;
    net: MoneyValue;
    /** Collected on sales. */
    vatPayable: MoneyValue;
    /** Paid on purchases. */
    vatReceivable: MoneyValue;
  };
  rows: { key: string; period: string; net: MoneyValue }[];
}
