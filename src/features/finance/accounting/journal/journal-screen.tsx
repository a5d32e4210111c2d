/*
 * Connects the journal's filters to its paged list. The filters give a period, the period a date
 * range, and both together the request; the same range goes to the filter bar, so its chip and the
 * list can't disagree. The query then feeds the list, the pull to refresh and the count above the
 * rows.
 */
import { useRouter } from "expo-router";
import FileText from "lucide-react-native/icons/file-text";
import { useCallback } from "react";
import { View } from "react-native";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { FINANCE_ROUTES } from "../../core/routes";
import { useDateRange } from "../../core/use-date-range";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { FinanceBackHeader } from "../../kit/back-header";
import { FinanceLoading } from "../../kit/finance-loading";
import { FinancePagedList } from "../../kit/paged-list";
import { FinanceEmpty } from "../../kit/state-panels";
import { countOf } from "../../treasury/list-summary";
import { useJournal } from "./api";
import { JOURNAL_FILTER_DEFAULTS, JournalFilters, journalQuery, SEARCH_ONLY } from "./journal-filters";
import { JournalRow } from "./journal-row";

/** The shop's journal entries, newest first. */
export function JournalScreen() {
  const router = useRouter();
  // The search text is left out of `activeCount`. The empty state therefore has to test
  // `filters.q` as well: a search for "12" with no other filter gives a count of 0 but is still a
  // filtered list.
  const filtering = useFinanceFilters(JOURNAL_FILTER_DEFAULTS, { uncounted: SEARCH_ONLY });
  const { filters, activeCount, reset } = filtering;
  const range = useDateRange(filters.period);
  const journal = useJournal(journalQuery(filters, range));
  const refresh = useRefresh(journal);
  // Kept stable with `useCallback`, because a new function on each render would defeat the `memo`
  // of `JournalRow`.
  const open = useCallback((entryId: string) => router.push(FINANCE_ROUTES.journalEntry(entryId)), [router]);
  // `entries` holds the rows at hand and `total` the full count; the header shows the two
  // together, and only if there are rows.
  const { entries, total } = journal;
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader title="اسناد حسابداری" icon={FileText} fallbackHref={FINANCE_ROUTES.accounting} />
      <JournalFilters {...filtering} range={range} />
      <FinancePagedList
        query={journal}
        rows={entries}
        keyOf={({ id }) => id}
        renderRow={(entry, separator) => <JournalRow entry={entry} onPress={open} separator={separator} />}
        refresh={refresh}
        header={
          entries.length > 0 ? (
            <Text className="px-5 py-3 text-[12px] text-muted-foreground">
              {countOf(entries.length, total, "سند")}
            </Text>
          ) : null
        }
        loading={<FinanceLoading rows={8} />}
        empty={
          <NoEntries isFiltered={activeCount > 0 || filters.q !== ""} onClear={() => reset({ all: true })} />
        }
      />
    </View>
  );
}

/**
 * Tells a search without results from a journal without entries. Only the first offers a button,
 * since there is nothing to clear in the second. Its `onClear` resets with `all`, as the search
 * text may be what hides the entries.
 */
function NoEntries({ isFiltered, onClear }: { isFiltered: boolean; onClear: () => void }) {
  return isFiltered ? (
    <FinanceEmpty
      icon={FileText}
      title="سندی با این فیلترها پیدا نشد"
      description="بازهٔ تاریخ یا فیلترها را تغییر دهید."
      actionLabel="پاک کردن فیلترها"
      onAction={onClear}
    />
  ) : (
    <FinanceEmpty
      icon={FileText}
      title="هنوز سندی ثبت نشده است"
      description="فروش، خرید، دریافت، پرداخت و هزینه‌ها خودکار سند حسابداری می‌سازند."
    />
  );
}
