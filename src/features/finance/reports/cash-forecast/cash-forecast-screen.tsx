/*
 * Forecasts cash for the number of weeks picked in the toolbar. The choice is kept as a filter,
 * turned into a number, and used for both the request and the selected tab. Once the report has
 * totals, CashForecast lays it out from the general to the detailed: closing cash, a shortage
 * warning, key figures, the server's remarks, then a card for each week. The warning and the cards
 * share isNegativeWeek, so the number of weeks it names equals the number of cards marked as
 * short.
 */
import ChartLine from "lucide-react-native/icons/chart-line";
import { StyleSheet, View } from "react-native";
import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import type { CashForecastReport } from "@/domain/accounting/report-records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { FinanceHero } from "../../kit/hero";
import { FinanceSection } from "../../kit/section";
import { SegmentedTabs } from "../../kit/segmented-tabs";
import { FinanceStatCard } from "../../kit/stat-card";
import { useCashForecast } from "../api";
import { ReportQueryState } from "../kit/report-query-state";
import { ReportNote, ReportWarning } from "../kit/report-remarks";
import { ReportScaffold } from "../kit/report-scaffold";
import {
  FORECAST_WEEK_OPTIONS,
  forecastDays,
  forecastWeeks,
  forecastWeekTitle,
  isNegativeWeek,
} from "./cash-forecast";
import { WeekCard } from "./week-card";

/**
 * A string, because the filter is compared with the string options in FORECAST_WEEK_OPTIONS.
 */
const DEFAULTS = { weeks: "4" };
const WEEK_TABS = FORECAST_WEEK_OPTIONS.map((value) => ({ value, label: `${toPersianNumber(value)} هفته` }));

/** How the shop's cash will move in the coming weeks. */
export function CashForecastScreen() {
  const { filters, setFilter } = useFinanceFilters(DEFAULTS);
  // An unlisted value becomes the first option: "12" gives 12, but "6" gives 4. The result is
  // therefore one of the tabs' values, which the cast in the toolbar relies on.
  const weeks = forecastWeeks(filters.weeks);
  const query = useCashForecast(weeks);
  return (
    <ReportScaffold
      title="پیش‌بینی نقدینگی"
      icon={ChartLine}
      onRefresh={query.refetch}
      toolbar={
        <View className="border-border px-4 py-2" style={HAIRLINE_BELOW}>
          <SegmentedTabs
            accessibilityLabel="بازهٔ پیش‌بینی"
            options={WEEK_TABS}
            value={String(weeks) as (typeof FORECAST_WEEK_OPTIONS)[number]}
            onChange={(value) => setFilter("weeks", value)}
          />
        </View>
      }
    >
      <ReportQueryState query={query} hasData={query.data !== undefined}>
        {query.data?.totals ? <CashForecast report={query.data} /> : null}
      </ReportQueryState>
    </ReportScaffold>
  );
}

function CashForecast({ report }: { report: CashForecastReport }) {
  // Sources and warnings may be absent, hence the empty defaults. Rows may be empty: the hero then
  // has no caption, because forecastDays returns undefined without a first and last day.
  const { rows, sources = [], totals, warnings = [], beyond } = report;
  // Counts the items that fall due after the last week; zero or a missing value hides the note
  // about them.
  const later = beyond?.count ?? 0;
  return (
    <>
      <FinanceHero
        label="نقد پیش‌بینی‌شده در پایان دوره"
        value={totals.endingCash}
        caption={forecastDays(rows[0]?.start, rows.at(-1)?.end, { withYear: true })}
      />
      <ShortageWarning rows={rows} />
      <KeyFigures totals={totals} />
      {warnings.map((warning) => (
        <ReportNote key={warning}>{warning}</ReportNote>
      ))}
      <FinanceSection title="هفته به هفته">
        {rows.map((week) => (
          <WeekCard key={week.key} week={week} sources={sources} />
        ))}
      </FinanceSection>
      {later > 0 ? (
        <ReportNote>
          {`${toPersianNumber(later)} قلم بعد از این بازه سررسید می‌شود؛ بازهٔ بلندتری انتخاب کنید تا در پیش‌بینی بیاید.`}
        </ReportNote>
      ) : null}
      <ReportNote>
        پیش‌بینی بر پایهٔ چک‌ها، اقساط و طلب و بدهی‌های سررسیددار است و درصد وصول هر منبع را در نظر می‌گیرد؛ فروش و
        هزینهٔ روزانه در آن نیست.
      </ReportNote>
    </>
  );
}

function ShortageWarning({ rows }: Pick<CashForecastReport, "rows">) {
  // Filtering keeps the order of the rows, so the first match is the earliest week as long as the
  // rows are in order of time. With closing cash of 50, -10, -5 and 20 in weeks 1 to 4, the text
  // names 2 weeks, starting with week 2.
  const short = rows.filter(isNegativeWeek);
  if (short.length === 0) return null;
  const first = forecastWeekTitle(short[0].week);
  return (
    <ReportWarning>
      {`در ${toPersianNumber(short.length)} هفته نقد منفی می‌شود؛ اولین بار ${first}. وصول طلب‌ها یا جابه‌جایی پرداخت‌ها را از همین حالا برنامه‌ریزی کنید.`}
    </ReportWarning>
  );
}

function KeyFigures({ totals }: Pick<CashForecastReport, "totals">) {
  // A `minClosingWeek` of 0 means that cash is lowest today, before the first week, so the hint
  // says so instead of naming a week.
  const { totalIn, totalOut, openingCash, minClosing, minClosingWeek } = totals;
  return (
    <View className="gap-2.5 px-4">
      <View className="flex-row-reverse gap-2.5">
        <FinanceStatCard label="ورود مورد انتظار" value={totalIn} tone="in" />
        <FinanceStatCard label="خروج مورد انتظار" value={totalOut} tone="out" />
      </View>
      <View className="flex-row-reverse gap-2.5">
        <FinanceStatCard label="نقد اول دوره" value={openingCash} tone={toneOf(openingCash)} />
        <FinanceStatCard
          label="کمترین نقد"
          value={minClosing}
          tone={toneOf(minClosing)}
          hint={minClosingWeek > 0 ? forecastWeekTitle(minClosingWeek) : "امروز"}
        />
      </View>
    </View>
  );
}

/**
 * Marks an amount below zero as money out; zero stays plain.
 */
const toneOf = (value: FinanceMoneyValue) => (parseMoney(value) < 0 ? "out" : "plain");
const HAIRLINE_BELOW = { borderBottomWidth: StyleSheet.hairlineWidth };
