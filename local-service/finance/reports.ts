/*
 * Serves the finance reports as GET routes, each behind a permission check. The handlers take the
 * books from `booksOf`, which first posts the latest sales and deposits, so the reports include
 * them. Statements and sales figures are computed elsewhere; cash forecast, aging and VAT are put
 * together here from journal movements, cheques and open items. The sales and VAT reports keep
 * only the days that `isWithin` accepts.
 */
import {
  CASH_FORECAST_INFLOW_SOURCES,
  CASH_FORECAST_OUTFLOW_SOURCES,
  CASH_FORECAST_SOURCE_LABELS,
  type CashForecastItem,
  computeCashForecast,
  isCashForecastInflow,
} from "@/domain/accounting/cash-forecast";
import { AGING_BUCKET_CODES, AGING_BUCKET_LABELS } from "@/domain/accounting/codes";
import { agingBucket } from "@/domain/accounting/overdue";
import type { AgingReport, AgingSide, SalesDimension, VatReport } from "@/domain/accounting/report-records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { type IsoDay, isIsoDay, isoToJalali, todayIso } from "@/domain/dates/jalali";
import { type Ctx, can, type Feature } from "../context";
import { ok } from "../reply";
import { type Books, balanceOf, movements } from "./books";
import { GL } from "./chart";
import { type Partner, partnersOf } from "./partners";
import { booksOf } from "./records";
import { isWithin } from "./replies";
import { salesDimensions, salesPerformance, soldIn } from "./sales-figures";
import { balanceSheet, profitLoss } from "./statements";

/**
 * A missing or malformed day means today, so these reports answer even without `asOf`.
 */
const dayOf = (value: string | undefined): IsoDay => (isIsoDay(value) ? value : todayIso());

export const financeReports: Feature = (app) => {
  const sold = (c: Ctx) => soldIn(c.var, booksOf(c.var), (day) => isWithin(c, day));

  app.get("/v0/accounting/reports/profit-loss", can("reports.financial.profit_loss"), (c) =>
    ok(c, profitLoss(booksOf(c.var), c.req.query())),
  );
  app.get("/v0/accounting/reports/balance-sheet", can("reports.financial.balance_sheet"), (c) =>
    ok(c, balanceSheet(booksOf(c.var), dayOf(c.req.query("asOf")))),
  );
  // A missing, zero or non-numeric `weeks` becomes undefined, which leaves the length to
  // `computeCashForecast`.
  app.get("/v0/reports/finance/treasury/cash-forecast", can("reports.treasury.cash_forecast"), (c) =>
    ok(c, cashForecast(booksOf(c.var), Number(c.req.query("weeks")) || undefined)),
  );
  app.get("/v0/reports/finance/parties/aging", can("reports.parties.aging"), (c) => {
    const { side, asOf } = c.req.query();
    return ok(c, aging(booksOf(c.var), partnersOf(c.var), side as AgingSide, dayOf(asOf)));
  });
  app.get(
    "/v0/reports/finance/sales/performance",
    can("reports.sales.performance", "reports.sales.breakdown"),
    (c) => ok(c, salesPerformance(sold(c))),
  );
  app.get("/v0/reports/finance/sales/dimensions", can("reports.sales.breakdown"), (c) =>
    ok(c, salesDimensions(c.var, sold(c), c.req.query("by") as SalesDimension)),
  );
  app.get(
    "/v0/reports/finance/tax/vat",
    can("reports.financial.ledger", "reports.financial.profit_loss"),
    (c) =>
      ok(
        c,
        vat(booksOf(c.var), (day) => isWithin(c, day)),
      ),
  );
};

/** Forecasts the cash balance of each week, from today's balance and the due dates of cheques and open items. */
function cashForecast(books: Books, weeks?: number) {
  // Only cheques that can still bring in or take out cash are counted; an endorsed one, for
  // example, has gone to another party.
  const cheques = books.cheques
    .filter(({ status }) => ["IN_HAND", "DEPOSITED", "ISSUED"].includes(status))
    .map(({ id: key, direction, amount, dueDate }): CashForecastItem => {
      const source = direction === "RECEIVED" ? "cheque_received" : "cheque_issued";
      return { key, source, amount: Number(amount), dueDate };
    });
  // Uses what is left of each item, so parts already settled do not count again.
  const claims = books.openItems.map(({ id: key, side, remaining: amount, dueDate }): CashForecastItem => {
    const source = side === "RECEIVABLE" ? "receivable" : "payable";
    return { key, source, amount, dueDate };
  });
  // Clearing accounts are left out, so the opening balance covers only the money in the other
  // accounts.
  const held = books.accounts.filter(({ type }) => !type.endsWith("_CLEARING")).map(({ id }) => id);
  const opening = balanceOf(movements(books, (line) => held.includes(line.moneyAccountId ?? "")));
  const forecast = computeCashForecast({ today: todayIso(), opening, items: [...cheques, ...claims], weeks });
  const { totals, beyond } = forecast;
  // Spreads the inflows and outflows into each row, so that a row has its amounts by source and
  // `sources` describes those columns. Sources starting with `average` are dropped because no item
  // above has such a source.
  return {
    rows: forecast.weeks.map(({ inflows, outflows, ...week }) => ({
      key: `week-${week.week}`,
      ...week,
      ...inflows,
      ...outflows,
    })),
    sources: [...CASH_FORECAST_INFLOW_SOURCES, ...CASH_FORECAST_OUTFLOW_SOURCES]
      .filter((key) => !key.startsWith("average"))
      .map((key) => ({
        key,
        title: CASH_FORECAST_SOURCE_LABELS[key],
        direction: isCashForecastInflow(key) ? "in" : "out",
      })),
    totals: {
      openingCash: totals.opening,
      endingCash: totals.closing,
      totalIn: totals.totalIn,
      totalOut: totals.totalOut,
      minClosing: totals.minClosing,
      minClosingWeek: totals.minClosingWeek,
    },
    warnings: [],
    beyond,
  };
}

function aging(books: Books, partners: readonly Partner[], side: AgingSide, asOf: IsoDay): AgingReport {
  // Leaves out fully settled items and those documented after `asOf`.
  const open = books.openItems.filter(
    (item) => item.side === side && item.remaining > 0 && item.documentDate <= asOf,
  );
  // Serves both the party rows and the grand total, so they follow the same bucket rules. An item
  // of 300 in one bucket and one of 200 in another give those two fields, a total of 500 and an
  // item count of 2.
  const summed = (items: typeof open) => {
    const amount = (own: typeof open) => own.reduce((sum, { remaining }) => sum + remaining, 0);
    const buckets = AGING_BUCKET_CODES.map((bucket) => [
      bucket,
      amount(items.filter(({ dueDate }) => agingBucket(dueDate, asOf) === bucket)),
    ]);
    return { ...Object.fromEntries(buckets), total: amount(items), itemCount: items.length };
  };
  // Parties come from the open items, so a party without a matching item gets no row.
  const partyIds = [...new Set(open.map(({ partyId }) => partyId))];
  const rows = partyIds.map((partyId) => ({
    key: partyId,
    partyId,
    displayName: partners.find(({ id }) => id === partyId)?.displayName ?? "",
    ...summed(open.filter((item) => item.partyId === partyId)),
  }));
  return {
    columns: AGING_BUCKET_CODES.map((key) => ({ key, title: AGING_BUCKET_LABELS[key] })),
    rows: rows.sort((a, b) => b.total - a.total),
    totals: { ...summed(open), partyCount: rows.length },
  };
}

const SEASONS = ["بهار", "تابستان", "پاییز", "زمستان"];

/** Returns the quarter of a day as season and year, because VAT is declared quarterly. */
function seasonOf(day: IsoDay): string {
  // Months 1 to 3 give index 0. Month 7 gives (7 - 1) / 3 = 2, the third season.
  const { jy, jm } = isoToJalali(day);
  return `${SEASONS[Math.floor((jm - 1) / 3)]} ${toPersianNumber(jy)}`;
}

function vat(books: Books, isWithinPeriod: (day: IsoDay) => boolean): VatReport {
  const lines = movements(
    books,
    ({ accountId }, entry) =>
      [GL.VAT_ON_SALES, GL.VAT_ON_PURCHASES].includes(accountId) && isWithinPeriod(entry.effectiveDate),
  );
  // Credits count as negative in `balanceOf`, so the sign is turned for sales VAT. With 900 on
  // sales and 400 on purchases, the net is 500 and payable; with the figures swapped it is -500, a
  // credit.
  const vatPayable = -balanceOf(lines.filter(({ accountId }) => accountId === GL.VAT_ON_SALES));
  const vatReceivable = balanceOf(lines.filter(({ accountId }) => accountId === GL.VAT_ON_PURCHASES));
  const net = vatPayable - vatReceivable;
  // Only seasons with VAT movements in the period get a row, in the order their first line
  // appears. Each row nets both accounts at once, as in -(-900 + 400) = 500, so the rows add up to
  // `net`.
  const seasons = [...new Set(lines.map(({ entry }) => seasonOf(entry.effectiveDate)))];
  return {
    totals: { position: net === 0 ? "zero" : net > 0 ? "payable" : "credit", net, vatPayable, vatReceivable },
    rows: seasons.map((period) => ({
      key: period,
      period,
      net: -balanceOf(lines.filter(({ entry }) => seasonOf(entry.effectiveDate) === period)),
    })),
  };
}
