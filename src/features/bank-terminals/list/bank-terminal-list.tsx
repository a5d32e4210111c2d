/*
 * Shows the terminals as a searchable, filterable list with pull-to-refresh. Two queries feed it:
 * the terminals, and the branches that give names to the rows and options to a filter. Filtering
 * happens on the phone, on the full answer of the server, so changing a filter sends no request.
 * The search text and the visibility of the filter bar come from the parent, while the chosen
 * filters live here.
 */
import { FlashList } from "@shopify/flash-list";
import { useRouter } from "expo-router";
import Building2 from "lucide-react-native/icons/building-2";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Receipt from "lucide-react-native/icons/receipt";
import Search from "lucide-react-native/icons/search";
import Users from "lucide-react-native/icons/users";
import { useMemo, useState } from "react";
import { RefreshControl, View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { bankTerminalListSchema } from "@/domain/terminals/records";
import { faNumber } from "@/domain/text/fa-number";
import { useBranches } from "@/records/branches/api";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { FilterBar, FilterSelect, getSelectedOption } from "@/ui/list/filter-bar";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { tm } from "../kit/messages";
import { TerminalFeedback } from "../kit/terminal-feedback";
import { useTerminalQuery } from "../kit/use-terminal-request";
import { BankTerminalRow } from "./bank-terminal-row";
import {
  ACCESS_OPTIONS,
  branchOptions,
  filterTerminals,
  NO_TERMINAL_FILTERS,
  providerOptions,
  STATUS_OPTIONS,
  type TerminalFilters,
} from "./terminal-filters";

type BankTerminalListProps = { searchQuery?: string; showFilters?: boolean };

/** The card terminals of the business, with a link to their unfinished payments. */
export function BankTerminalList({ searchQuery = "", showFilters = false }: BankTerminalListProps) {
  const branchQuery = useBranches();
  // Archived terminals are fetched as well, because the status filter can ask for them. The
  // default status, "CURRENT", keeps them out of the rows.
  const query = useTerminalQuery("/bank-terminals?includeArchived=true", bankTerminalListSchema);
  // One refresh covers both queries. The pull gesture and the retry link share it, since either
  // query can be the one that failed.
  const { isRefreshing, refresh } = useRefresh(branchQuery, query);
  const [filters, setFilters] = useState(NO_TERMINAL_FILTERS);
  // Makes the change handler for one filter and copies the other three, so `set("branch")("2")`
  // changes the branch and keeps status, provider and access.
  const set = (name: keyof TerminalFilters) => (value: string) => setFilters({ ...filters, [name]: value });
  // Compares with the default instead of testing for an empty string, because the default status
  // is "CURRENT". Choosing "ALL" thus counts as a filter that is set.
  const isSet = (name: keyof TerminalFilters) => filters[name] !== NO_TERMINAL_FILTERS[name];
  // The search text is left out, because resetting the filter bar does not clear it. The empty
  // state checks it separately.
  const isFiltered = isSet("status") || isSet("branch") || isSet("provider") || isSet("access");

  const branches = branchQuery.data ?? [];
  // Stays undefined until the first answer arrives, which is how the header knows to leave out the
  // device count instead of showing zero.
  const terminals = query.data?.items;
  // Depends on `branchQuery.data`, not on `branches`: while there is no data, `?? []` makes a new
  // array on every render, and the memo would never hold. Branches may arrive after the terminals;
  // the rows are then computed again, so that a search by branch name finds them.
  const rows = useMemo(
    () => filterTerminals(terminals ?? [], branchQuery.data ?? [], { ...filters, search: searchQuery }),
    [terminals, branchQuery.data, filters, searchQuery],
  );
  const byBranch = branchOptions(branches);
  // Built from all loaded terminals, not from `rows`. Otherwise choosing one provider would remove
  // the others from the menu.
  const byProvider = providerOptions(terminals ?? []);

  // The empty list has four cases, and their order matters. Loading comes first; after an error
  // nothing is shown, because the header already has the message and the retry link. Next, a
  // search or a set filter gives "nothing found", and what remains is the hint to add a terminal.
  // A search of spaces alone does not count as a search. The branch filter appears from two
  // branches on, as with one there is nothing to choose.
  return (
    <View className="flex-1">
      <FilterBar visible={showFilters} active={isFiltered} onReset={() => setFilters(NO_TERMINAL_FILTERS)}>
        <FilterSelect
          icon={CircleCheck}
          placeholder="وضعیت"
          options={STATUS_OPTIONS}
          value={getSelectedOption(STATUS_OPTIONS, filters.status)}
          isActive={isSet("status")}
          onValueChange={set("status")}
        />
        {branches.length > 1 ? (
          <FilterSelect
            icon={Building2}
            placeholder={tm.branch}
            options={byBranch}
            value={getSelectedOption(byBranch, filters.branch)}
            isActive={isSet("branch")}
            onValueChange={set("branch")}
          />
        ) : null}
        <FilterSelect
          icon={Receipt}
          placeholder={tm.provider}
          options={byProvider}
          value={getSelectedOption(byProvider, filters.provider)}
          isActive={isSet("provider")}
          onValueChange={set("provider")}
        />
        <FilterSelect
          icon={Users}
          placeholder="دسترسی"
          options={ACCESS_OPTIONS}
          value={getSelectedOption(ACCESS_OPTIONS, filters.access)}
          isActive={isSet("access")}
          onValueChange={set("access")}
        />
      </FilterBar>
      <FlashList
        data={rows}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <BankTerminalRow
            terminal={item}
            branchName={branches.find(({ id }) => id === item.branchId)?.name}
          />
        )}
        ItemSeparatorComponent={RowGap}
        contentContainerStyle={LIST_PADDING}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
        ListHeaderComponent={
          <View className="gap-3 pb-3">
            <PendingWorkLink />
            <View className="flex-row-reverse items-center justify-between">
              <Text accessibilityRole="header" className="font-bold text-[15px]">
                کارتخوان‌های بانکی
              </Text>
              {terminals ? (
                <Text className="text-[12px] text-muted-foreground">{faNumber(rows.length)} دستگاه</Text>
              ) : null}
            </View>
            <TerminalFeedback error={query.error ?? branchQuery.error} />
            {query.isError || branchQuery.isError ? <TextLink label="تلاش مجدد" onPress={refresh} /> : null}
          </View>
        }
        ListEmptyComponent={
          query.isPending ? (
            <TerminalFeedback loading />
          ) : query.isError ? null : searchQuery.trim() || isFiltered ? (
            <EmptyState
              icon={Search}
              title="کارتخوانی پیدا نشد"
              message="عبارت جستجو یا فیلترها را تغییر دهید."
            />
          ) : (
            <EmptyState
              icon={Receipt}
              title="هنوز کارتخوانی اضافه نکرده‌اید"
              message="با دکمهٔ + بالای صفحه، کارتخوان خود را اضافه کنید."
            />
          )
        }
      />
    </View>
  );
}

/**
 * Renders nothing for a user who may not open the pending payments. It sits in the list header, so
 * it can still be reached when the list is empty or failed to load. The access check takes the
 * route without a leading slash, the router with one.
 */
function PendingWorkLink() {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  if (!canOpen("bank-terminals/pending")) return null;
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel="پیگیری دریافت‌ها"
      onPress={() => router.push("/bank-terminals/pending")}
      className="flex-row-reverse items-center gap-3 rounded-2xl bg-accent-soft p-3"
    >
      <Icon as={Receipt} color="accentSoftForeground" />
      <View className="min-w-0 flex-1">
        <Text className="font-medium text-accent-soft-foreground">پیگیری دریافت‌ها</Text>
        <Text className="text-[12px] text-accent-soft-foreground">وضعیت پرداخت‌ها و دریافت‌های ناتمام</Text>
      </View>
      <Icon as={ChevronLeft} color="accentSoftForeground" />
    </AnimatedPressable>
  );
}

/**
 * Defined outside the component so that it is the same component on every render. An inline
 * function would be a new type each time, and React would remount the gaps.
 */
const RowGap = () => <View className="h-2.5" />;
const LIST_PADDING = { paddingHorizontal: 16, paddingVertical: 12 };
