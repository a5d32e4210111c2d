/*
 * Shows who owes the business, or whom it owes, split by age as of a chosen day. Side, day and
 * bucket are kept as text filters and validated on each render before use. Side and day select the
 * report to load, whereas the bucket only narrows what is displayed and causes no request. The
 * report then feeds the hero, the buckets and the list of parties, which all use the texts of the
 * report's own side.
 */
import Clock from "lucide-react-native/icons/clock";
import Users from "lucide-react-native/icons/users";
import { View } from "react-native";
import { parseMoney } from "@/domain/accounting/money-values";
import type { AgingReport, AgingSide } from "@/domain/accounting/report-records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { formatJalaliDay, isIsoDay } from "@/domain/dates/jalali";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { FinanceHero } from "../../kit/hero";
import { SegmentedTabs } from "../../kit/segmented-tabs";
import { FinanceEmpty } from "../../kit/state-panels";
import { usePartyAging } from "../api";
import { ReportAsOfBar } from "../kit/report-as-of-bar";
import { ReportQueryState } from "../kit/report-query-state";
import { ReportScaffold } from "../kit/report-scaffold";
import { formatShare } from "../kit/shares";
import { agingBuckets, isAgingBucket } from "./aging";
import { AgingBuckets } from "./aging-buckets";
import { AgingParties } from "./aging-parties";
import { AGING_SIDES, type AgingSideTexts } from "./aging-sides";

/**
 * Filters are plain strings, so an unset day or bucket is an empty string and is resolved to today
 * or null below.
 */
const DEFAULTS = { side: "RECEIVABLE", asOf: "", bucket: "" };
const TABS: readonly { value: AgingSide; label: string }[] = [
  { value: "RECEIVABLE", label: AGING_SIDES.RECEIVABLE.label },
  { value: "PAYABLE", label: AGING_SIDES.PAYABLE.label },
];

/** Receivables or payables, grouped by how long they are overdue. */
export function AgingScreen() {
  const { filters, setFilter, setFilters } = useFinanceFilters(DEFAULTS);
  const today = useTehranDay();
  // Any value other than "PAYABLE" falls back to receivables, so an unknown filter value never
  // reaches the request.
  const side: AgingSide = filters.side === "PAYABLE" ? "PAYABLE" : "RECEIVABLE";
  // An unset or malformed day becomes today. The bar in the toolbar still receives the raw filter
  // value.
  const asOf = isIsoDay(filters.asOf) ? filters.asOf : today;
  const day = formatJalaliDay(asOf);
  const bucket = isAgingBucket(filters.bucket) ? filters.bucket : null;
  const query = usePartyAging(side, asOf);
  const report = query.data;
  // The loaded report's side takes precedence over the chosen one. After a switch from receivables
  // to payables, the old report stays visible while the new one loads, and its figures must keep
  // the receivable labels and tone.
  const texts = AGING_SIDES[report?.side ?? side];
  // Changing the side clears the bucket in the same update, so the other side starts unfiltered. A
  // report whose total is zero or negative gets the empty state instead of the three sections.
  return (
    <ReportScaffold
      title="سن مطالبات و بدهی"
      icon={Clock}
      onRefresh={query.refetch}
      toolbar={
        <>
          <View className="px-4 pt-3">
            <SegmentedTabs
              accessibilityLabel="طلب یا بدهی"
              options={TABS}
              value={side}
              onChange={(value) => setFilters({ side: value, bucket: "" })}
            />
          </View>
          <ReportAsOfBar value={filters.asOf} onChange={(value) => setFilter("asOf", value)} />
        </>
      }
    >
      <ReportQueryState query={query} hasData={report !== undefined}>
        {report && !(parseMoney(report.totals.total) <= 0) ? (
          <>
            <AgingHero report={report} texts={texts} />
            <AgingBuckets
              buckets={agingBuckets(report.totals, report.columns)}
              day={day}
              texts={texts}
              selected={bucket}
              onSelect={(value) => setFilter("bucket", value ?? "")}
            />
            <AgingParties
              report={report}
              texts={texts}
              bucket={bucket}
              onShowAll={() => setFilter("bucket", "")}
            />
          </>
        ) : (
          <FinanceEmpty
            icon={Users}
            title={texts.emptyTitle}
            description={`تا ${day} قلم بازی برای ${texts.label} ثبت نشده است.`}
          />
        )}
      </ReportQueryState>
    </ReportScaffold>
  );
}

/**
 * Must not be shown for a total of zero, because the overdue share divides by it. The screen's
 * check on the total ensures this.
 */
function AgingHero({ report, texts }: { report: AgingReport; texts: AgingSideTexts }) {
  const { totals, columns } = report;
  // Adds up everything except `CURRENT`. With a total of 1000 made up of 600 current, 300 in D1_30
  // and 100 in D90_PLUS, the overdue sum is 400 and the share 0.4.
  const overdue = agingBuckets(totals, columns)
    .filter(({ key }) => key !== "CURRENT")
    .reduce((sum, { amount }) => sum + amount, 0);
  const caption = [
    `${toPersianNumber(totals.partyCount)} شخص`,
    `${toPersianNumber(totals.itemCount)} قلم باز`,
    overdue > 0 ? `${formatShare(overdue / parseMoney(totals.total))} سررسیدگذشته` : "همه در موعد",
  ];
  return <FinanceHero label={texts.totalLabel} value={totals.total} caption={caption.join(" · ")} />;
}
