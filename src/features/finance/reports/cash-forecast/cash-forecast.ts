import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import type { ForecastSource, ForecastWeek } from "@/domain/accounting/report-records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { formatJalaliDay, isIsoDay } from "@/domain/dates/jalali";

export const FORECAST_WEEK_OPTIONS = ["4", "8", "12"] as const;

export interface ForecastLine {
  key: string;
  title: string;
  amount: number;
}

/** Returns the number of weeks from a route parameter; 4 if it is missing or invalid. */
export function forecastWeeks(parameter: unknown): number {
  return Number(FORECAST_WEEK_OPTIONS.find((option) => option === parameter) ?? FORECAST_WEEK_OPTIONS[0]);
}

export function forecastWeekTitle(week: number): string {
  return `هفتهٔ ${toPersianNumber(week)}`;
}

/** Returns a week's expected inflows and outflows by source, without sources at zero. */
export function forecastWeekLines(
  week: Readonly<Record<string, unknown>>,
  sources: readonly ForecastSource[],
): { inflows: ForecastLine[]; outflows: ForecastLine[] } {
  const linesOf = (direction: ForecastSource["direction"]) =>
    sources
      .filter((source) => source.direction === direction)
      .map(({ key, title }) => ({ key, title, amount: parseMoney((week[key] ?? 0) as FinanceMoneyValue) }))
      .filter(({ amount }) => amount !== 0);
  return { inflows: linesOf("in"), outflows: linesOf("out") };
}

export function isNegativeWeek({ negative, closing }: Pick<ForecastWeek, "negative" | "closing">): boolean {
  return negative || parseMoney(closing) < 0;
}

/** Returns text such as "۵ دی تا ۱۱ دی", or undefined if a day is missing or invalid. */
export function forecastDays(
  start: string | undefined,
  end: string | undefined,
  { withYear = false } = {},
): string | undefined {
  if (!isIsoDay(start) || !isIsoDay(end)) return undefined;
  const to = formatJalaliDay(end, { withYear });
  return start === end ? to : `${formatJalaliDay(start, { withYear: false })} تا ${to}`;
}
