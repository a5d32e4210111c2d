/*
 * Shows the customer list with a filter bar above it and narrows it by search text, status, group
 * and mobile number. The outer component owns the chosen filters and the loaded groups; it gives
 * both to the bar, which edits the choices, and to the result part, which queries with them. The
 * result part turns debounced text and choices into query filters, then shows one outcome:
 * loading, error, rows, nothing found, or no customers yet. The order of those checks matters,
 * because each later one relies on the earlier ones having been ruled out.
 */
import { useRouter } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Search from "lucide-react-native/icons/search";
import Users from "lucide-react-native/icons/users";
import { useCallback, useMemo, useState } from "react";
import { View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { type Customer, type CustomerListFilters, useCustomerPages } from "@/records/customers/api";
import { buildCustomerGroupNameMap, type CustomerGroup, useCustomerGroups } from "@/records/customers/groups";
import { AppButton } from "@/ui/app-button";
import { FilterBar, FilterSelect, getSelectedOption } from "@/ui/list/filter-bar";
import { ListLoading, ListNotice, useListRefresh } from "@/ui/list/list-states";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { CustomerCard } from "./customer-card";
import { MOBILE_FILTER, presence, STATUS_FILTER, statusQuery } from "./party-filters";
import { PartyRows } from "./party-rows";

/**
 * Serves as the initial state, the value that a reset restores, and the reference for deciding
 * whether a filter is set. The three uses have to agree, or a fresh list would count as filtered.
 */
const NO_FILTERS = { status: "live", group: "all", mobile: "all" };
type Choices = typeof NO_FILTERS;

/**
 * Compares with the default rather than testing for a value, since "all" and "live" are non-empty
 * strings too. For example, mobile "all" is not set, while "with" is.
 */
const isSet = (choices: Choices, filter: keyof Choices) => choices[filter] !== NO_FILTERS[filter];
const isFiltered = (choices: Choices) =>
  (["status", "group", "mobile"] as const).some((one) => isSet(choices, one));

/**
 * The group choice is one string with three meanings. "5" becomes groupId 5; "none" becomes
 * ungrouped: true; "all" adds neither. Number("all") and Number("none") are NaN, and NaN > 0 is
 * false, so words never end up as a groupId.
 */
function toQuery(search: string, { status, group, mobile }: Choices): CustomerListFilters {
  return {
    search,
    ...statusQuery(status),
    ...(group === "none" && { ungrouped: true }),
    ...(Number(group) > 0 && { groupId: Number(group) }),
    hasMobile: presence(mobile),
  };
}

type CustomerListProps = { searchQuery?: string; showFilters?: boolean };

export function CustomerList({ searchQuery = "", showFilters = false }: CustomerListProps) {
  const [choices, setChoices] = useState(NO_FILTERS);
  const { data: groups } = useCustomerGroups();
  return (
    <View className="flex-1">
      <CustomerFilters isOpen={showFilters} groups={groups ?? []} choices={choices} onChange={setChoices} />
      <FoundCustomers searchQuery={searchQuery} choices={choices} groups={groups} />
    </View>
  );
}

type CustomerFiltersProps = {
  isOpen: boolean;
  /**
   * Empty until the groups have loaded; the select then offers just the two fixed options.
   */
  groups: CustomerGroup[];
  choices: Choices;
  /**
   * Receives the complete set of choices, not only the changed one, so a caller can store it
   * directly as state.
   */
  onChange: (choices: Choices) => void;
};

function CustomerFilters({ isOpen, groups, choices, onChange }: CustomerFiltersProps) {
  // Ids become strings here because select values and the choices are strings; `toQuery` turns
  // them back into numbers.
  const groupFilter = {
    icon: Users,
    placeholder: "گروه مشتری",
    width: 240,
    options: [
      { value: "all", label: "همه گروه‌ها" },
      { value: "none", label: "بدون گروه" },
      ...groups.map(({ id, name }) => ({ value: String(id), label: name })),
    ],
  };
  // `as const` keeps each first item a literal key of `Choices`, which lets it index the choices
  // and name the property to change.
  const selects = [
    ["status", STATUS_FILTER],
    ["group", groupFilter],
    ["mobile", MOBILE_FILTER],
  ] as const;
  return (
    <FilterBar visible={isOpen} active={isFiltered(choices)} onReset={() => onChange(NO_FILTERS)}>
      {selects.map(([filter, select]) => (
        <FilterSelect
          key={filter}
          {...select}
          value={getSelectedOption(select.options, choices[filter])}
          isActive={isSet(choices, filter)}
          onValueChange={(value) => onChange({ ...choices, [filter]: value })}
        />
      ))}
    </FilterBar>
  );
}

/**
 * Defined outside the component so that its identity never changes. `PartyRows` memoizes the
 * removal of repeated rows on it, and an inline function would redo that work on every render.
 */
const customerKey = ({ id }: Customer) => String(id);

type FoundCustomersProps = { searchQuery: string; choices: Choices; groups: CustomerGroup[] | undefined };

function FoundCustomers({ searchQuery, choices, groups }: FoundCustomersProps) {
  const router = useRouter();
  const typed = searchQuery.trim();
  // Lags behind `typed` while the user is still typing, so the query does not change with each
  // keystroke.
  const search = useDebouncedValue(typed, 300);
  const filters = toQuery(search, choices);
  const list = useCustomerPages(filters);
  const { customers } = list;
  const refresh = useListRefresh(list.refetch);
  const groupNameById = useMemo(() => buildCustomerGroupNameMap(groups ?? []), [groups]);
  const open = useCallback((customerId: number) => router.push(`/customer/${customerId}`), [router]);

  // With no rows to show, a running fetch or text not yet searched means the answer is still open.
  // If the user has typed "ali" while `search` is still "", this shows the spinner instead of an
  // empty-list message about the old query. A refresh in progress is excepted, so the notice
  // already on screen is not replaced on its account.
  const isWaiting = customers.length === 0 && !refresh.isRefreshing && (list.isFetching || typed !== search);
  if (list.isPending || isWaiting) return <ListLoading text="در حال بارگذاری مشتریان..." />;
  // An error takes over the page only when there are no rows. Customers that are already loaded
  // stay visible if a later request fails.
  if (list.error && customers.length === 0) {
    return (
      <ListNotice
        icon={CircleAlert}
        tone="danger"
        title="خطا در بارگذاری مشتریان"
        message={getUserFacingErrorMessage(list.error)}
        refresh={refresh}
      >
        <AppButton
          className="mt-3 px-6"
          icon={RefreshCw}
          label="تلاش مجدد"
          loading={refresh.isRefreshing}
          onPress={refresh.refresh}
        />
      </ListNotice>
    );
  }
  if (customers.length > 0) {
    return (
      <PartyRows
        rows={customers}
        keyOf={customerKey}
        renderRow={(customer) => (
          <CustomerCard customer={customer} groupNameById={groupNameById} onPress={open} />
        )}
        pages={list}
        listed={JSON.stringify(filters)}
        refresh={refresh}
      />
    );
  }
  // No rows and no error remain at this point. Active search text or filters explain the empty
  // result, so the user is told to change them; otherwise there are no customers to list and the
  // last notice suggests adding one.
  if (search || isFiltered(choices)) {
    return (
      <ListNotice
        icon={Search}
        title={nothingFoundTitle(searchQuery, choices)}
        message="فیلترها یا عبارت جستجو را تغییر دهید"
        refresh={refresh}
      />
    );
  }
  return (
    <ListNotice
      icon={Users}
      tone="accent"
      title="هیچ مشتری‌ای وجود ندارد"
      message={"برای شروع یک مشتری جدید اضافه کنید\nیا برای بارگذاری مجدد به پایین بکشید"}
      refreshLabel="بارگذاری مجدد"
      refresh={refresh}
    />
  );
}

/**
 * Search text takes precedence over filters. A status gets its own title only when it is the sole
 * filter: "archived" alone names archived customers, but "archived" together with group "5" gets
 * the general title, since the group may be the reason for the empty result.
 */
function nothingFoundTitle(searchQuery: string, choices: Choices): string {
  if (searchQuery.trim()) return `نتیجه‌ای برای «${searchQuery}» یافت نشد`;
  const hasOnlyStatus = !isSet(choices, "group") && !isSet(choices, "mobile");
  if (hasOnlyStatus && choices.status === "inactive") return "مشتری غیرفعالی نیست";
  if (hasOnlyStatus && choices.status === "archived") return "مشتری بایگانی‌شده‌ای نیست";
  return "مشتری‌ای با این فیلترها پیدا نشد";
}
