import { useRouter } from "expo-router";
import Receipt from "lucide-react-native/icons/receipt";
import { useCallback, useState } from "react";
import { View } from "react-native";
import type { DateRange } from "@/domain/dates/ranges";
import { useRefresh } from "@/ui/list/use-refresh";
import { FINANCE_ROUTES } from "../../core/routes";
import { useDateRange } from "../../core/use-date-range";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { dueRangeQuery } from "../../documents/range-query";
import { FinanceBackHeader } from "../../kit/back-header";
import { FinanceLoading } from "../../kit/finance-loading";
import { FinancePagedList } from "../../kit/paged-list";
import { ScrollableSegmentedTabs } from "../../kit/segmented-tabs";
import { FinanceEmpty } from "../../kit/state-panels";
import { countOf, ListSummary } from "../list-summary";
import { useChequesFiltered } from "./api";
import {
  CHEQUE_FILTER_DEFAULTS,
  ChequeFilters,
  type ChequeFilterValues,
  UNCOUNTED_CHEQUE_FILTERS,
} from "./cheque-filters";
import { ChequeListRow } from "./cheque-list-row";
import {
  CHEQUE_SEGMENTS,
  type ChequeListView,
  type ChequeSegmentKey,
  chequeSegmentConfig,
  chequeSegmentView,
  parseChequeSegment,
} from "./cheque-segments";
import { ChequeViewChips } from "./cheque-view-chips";

export function ChequesScreen() {
  const filtering = useFinanceFilters(CHEQUE_FILTER_DEFAULTS, { uncounted: UNCOUNTED_CHEQUE_FILTERS });
  const { filters, setFilters, activeCount } = filtering;
  const range = useDateRange(filters.period);
  const [chosenViews, setChosenViews] = useState<Partial<Record<ChequeSegmentKey, string>>>({});
  const segment = chequeSegmentConfig(parseChequeSegment(filters.segment));
  const view = chequeSegmentView(segment.value, chosenViews[segment.value]);
  const isSearching = filters.q.trim() !== "";
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader title="چک‌ها" icon={Receipt} />
      <View className="px-4 pt-3">
        <ScrollableSegmentedTabs
          options={CHEQUE_SEGMENTS}
          // A search covers all segments, so none is selected meanwhile. Selecting one ends the search.
          value={isSearching ? null : segment.value}
          onChange={(value) => setFilters({ segment: value, q: "" })}
          accessibilityLabel="دستهٔ چک‌ها"
        />
      </View>
      {segment.views.length > 1 ? (
        <ChequeViewChips
          views={segment.views}
          value={isSearching ? null : view.view}
          onChange={(chosen) => {
            setChosenViews((views) => ({ ...views, [segment.value]: chosen }));
            setFilters({ q: "" });
          }}
        />
      ) : null}
      <ChequeFilters {...filtering} range={range} />
      <ChequeList
        key={view.view}
        view={view}
        filters={filters}
        range={range}
        isFiltered={activeCount > 0 || isSearching}
      />
    </View>
  );
}

type ChequeListProps = {
  view: ChequeListView;
  filters: ChequeFilterValues;
  range: DateRange;
  isFiltered: boolean;
};

function ChequeList({ view, filters, range, isFiltered }: ChequeListProps) {
  const router = useRouter();
  const q = filters.q.trim();
  const list = useChequesFiltered({
    // A search ignores the view, because some cheques are in none, such as received ones that were paid or passed on.
    ...(q ? { q } : { view: view.view }),
    ...(filters.partyId && { partyId: filters.partyId }),
    ...dueRangeQuery(range),
  });
  const refresh = useRefresh(list);
  const open = useCallback((chequeId: string) => router.push(FINANCE_ROUTES.cheque(chequeId)), [router]);
  const { cheques } = list;
  return (
    <FinancePagedList
      query={list}
      rows={cheques}
      keyOf={({ id }) => id}
      renderRow={(cheque, separator) => (
        <ChequeListRow cheque={cheque} onPress={open} separator={separator} />
      )}
      refresh={refresh}
      header={
        cheques.length > 0 ? (
          <ListSummary
            label={`جمع ${countOf(cheques.length, list.total, "چک")}`}
            caption={q ? "در همهٔ چک‌ها" : view.caption}
            // A search finds both received and issued cheques, so their total would mean nothing.
            amount={q ? undefined : list.totalAmount}
          />
        ) : null
      }
      loading={<FinanceLoading rows={6} />}
      empty={
        isFiltered ? (
          <FinanceEmpty
            icon={Receipt}
            title="چکی با این فیلترها پیدا نشد"
            description="جستجو یا فیلترها را تغییر دهید."
          />
        ) : (
          <FinanceEmpty icon={Receipt} title={view.emptyTitle} description={view.emptyDescription} />
        )
      }
    />
  );
}
