/*
 * Shows the chart of accounts as a searchable tree that can be expanded and collapsed.
 * `ChartScreen` owns the query and the search text, because the header edits the text and
 * `ChartTree` filters by it. `ChartTree` owns the set of expanded ids and turns roots, expanded
 * ids and search into a flat list of rows, since the list component can't nest. A tap changes the
 * set or opens a ledger, and a changed set produces new rows.
 */
import { FlashList } from "@shopify/flash-list";
import { useRouter } from "expo-router";
import Layers from "lucide-react-native/icons/layers";
import Search from "lucide-react-native/icons/search";
import { type ReactNode, useCallback, useMemo, useState } from "react";
import { Pressable, ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { ChartNode } from "@/domain/accounting/records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { searchKey } from "@/domain/text/search";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { FINANCE_ROUTES, glAccountHref } from "../../core/routes";
import { FinanceBackHeader } from "../../kit/back-header";
import { FinanceQueryState } from "../../kit/query-state";
import { FinanceRefreshControl } from "../../kit/refresh-control";
import { FinanceEmpty } from "../../kit/state-panels";
import { useChartTree } from "./api";
import { ChartRow } from "./chart-row";
import { chartParentIds, countChartNodes, flattenChartTree } from "./chart-tree";

/**
 * One shared array, so `roots` keeps its identity between renders while there is no data. A
 * literal `[]` in the component would be a new value each time and defeat the memos that depend on
 * it.
 */
const NO_ROOTS: ChartNode[] = [];
/**
 * The shared empty set, used as the initial state and to collapse everything. It must stay empty,
 * so `toggle` changes a copy and not the current set.
 */
const NONE: ReadonlySet<string> = new Set();

/** The shop's chart of accounts, as a tree. */
export function ChartScreen() {
  const query = useChartTree();
  const refresh = useRefresh(query);
  const [search, setSearch] = useState("");
  const [isSearchOpen, setIsSearchOpen] = useState(false);
  const roots = query.data?.roots ?? NO_ROOTS;
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader
        title="سرفصل حساب‌ها"
        icon={Layers}
        fallbackHref={FINANCE_ROUTES.accounting}
        search={{
          query: search,
          onChange: setSearch,
          open: isSearchOpen,
          onOpenChange: setIsSearchOpen,
          placeholder: "کد یا نام حساب",
        }}
      />
      <FinanceQueryState query={query} hasData={roots.length > 0} empty={<NoChart refresh={refresh} />}>
        <ChartTree roots={roots} search={search} refresh={refresh} />
      </FinanceQueryState>
    </View>
  );
}

type Refresh = ReturnType<typeof useRefresh>;

/**
 * The empty state sits in a scroll view so that pulling down can still refresh, for example after
 * accounting has been turned on in the web panel.
 */
function NoChart({ refresh: { isRefreshing, refresh } }: { refresh: Refresh }) {
  return (
    <ScrollView refreshControl={<FinanceRefreshControl refreshing={isRefreshing} onRefresh={refresh} />}>
      <FinanceEmpty
        icon={Layers}
        title="سرفصل حساب‌ها هنوز ساخته نشده است"
        description="با فعال شدن حسابداری در پنل وب، سرفصل‌ها اینجا دیده می‌شوند."
      />
    </ScrollView>
  );
}

type ChartTreeProps = { roots: ChartNode[]; search: string; refresh: Refresh };

function ChartTree({ roots, search, refresh: { isRefreshing, refresh } }: ChartTreeProps) {
  const router = useRouter();
  const { bottom } = useSafeAreaInsets();
  // Kept apart from the search, which opens branches without adding them here. Clearing the search
  // therefore brings back the branches the user had open.
  const [expandedIds, setExpandedIds] = useState(NONE);
  // A search opens the path to each match, so the matched rows in this list are all the matches.
  // The header counts just those: if account 1102 is the only match, rows 1, 11 and 1102 are
  // visible but the count is 1.
  const rows = useMemo(() => flattenChartTree(roots, expandedIds, search), [roots, expandedIds, search]);
  const parentIds = useMemo(() => chartParentIds(roots), [roots]);
  // Tests the normalized text, as `flattenChartTree` does, so both agree on whether a search is
  // active when the text normalizes to nothing. The list also gets this value as `extraData`,
  // because the rows' `dimmed` depends on it and it isn't part of an item.
  const isSearching = searchKey(search) !== "";

  // The updater reads the current set from its argument, so the callback needs no dependencies and
  // keeps its identity for the memoized rows.
  const toggle = useCallback((accountId: string) => {
    setExpandedIds((current) => {
      // A copy is needed because React skips the update if it gets the same set back.
      const next = new Set(current);
      // `delete` returns false if the id wasn't in the set. In that case the account was
      // collapsed, and adding its id expands it.
      if (!next.delete(accountId)) next.add(accountId);
      return next;
    });
  }, []);
  const open = useCallback((accountId: string) => router.push(glAccountHref(accountId)), [router]);
  return (
    <FlashList
      data={rows}
      extraData={isSearching}
      keyExtractor={({ node }) => node.id}
      renderItem={({ item }) => (
        <ChartRow row={item} dimmed={isSearching && !item.matched} onToggle={toggle} onOpen={open} />
      )}
      ListHeaderComponent={
        isSearching ? (
          <Toolbar text={`${toPersianNumber(rows.filter(({ matched }) => matched).length)} حساب پیدا شد`} />
        ) : (
          <Toolbar text={`${toPersianNumber(countChartNodes(roots))} حساب`}>
            <ExpandAllButton parentIds={parentIds} expandedIds={expandedIds} onChange={setExpandedIds} />
          </Toolbar>
        )
      }
      ListEmptyComponent={
        <FinanceEmpty
          icon={Search}
          title="حسابی پیدا نشد"
          description="کد یا بخشی از نام حساب را جستجو کنید."
        />
      }
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
      refreshControl={<FinanceRefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
    />
  );
}

function Toolbar({ text, children }: { text: string; children?: ReactNode }) {
  return (
    <View className="min-h-11 flex-row-reverse items-center justify-between gap-3 px-4">
      <Text className="text-[12px] text-muted-foreground">{text}</Text>
      {children}
    </View>
  );
}

type ExpandAllButtonProps = {
  parentIds: readonly string[];
  expandedIds: ReadonlySet<string>;
  /**
   * Receives the complete new set, which replaces the old one.
   */
  onChange: (expandedIds: ReadonlySet<string>) => void;
};

function ExpandAllButton({ parentIds, expandedIds, onChange }: ExpandAllButtonProps) {
  // In a chart where no account has children, there is nothing to expand.
  if (parentIds.length === 0) return null;
  // One collapsed parent is enough to make the button expand everything. It offers to collapse
  // only when each parent is expanded, so a refresh that brings a new parent switches it back to
  // expanding.
  const areAllExpanded = parentIds.every((id) => expandedIds.has(id));
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => onChange(areAllExpanded ? NONE : new Set(parentIds))}
      className="-my-3 min-h-10 justify-center active:opacity-60"
    >
      <Text className="font-medium text-[13px] text-link">
        {areAllExpanded ? "بستن همه" : "باز کردن همه"}
      </Text>
    </Pressable>
  );
}
