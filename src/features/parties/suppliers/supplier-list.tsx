/*
 * Lists suppliers with filters for status, mobile number and address, plus search text. The outer
 * component holds the choices and trims the text; the inner one debounces the text, queries pages
 * and decides what to show. Loaded rows come first, even after a failed update, followed by
 * loading, error and the empty notice. One refresh object is passed to the list, the notices and
 * the retry buttons, so they all reflect the same refresh.
 */
import { useRouter } from "expo-router";
import BriefcaseBusiness from "lucide-react-native/icons/briefcase-business";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import MapPin from "lucide-react-native/icons/map-pin";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Search from "lucide-react-native/icons/search";
import { useCallback, useState } from "react";
import { View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useSupplierPages } from "@/records/suppliers/api";
import type { Supplier } from "@/records/suppliers/supplier";
import { AppButton } from "@/ui/app-button";
import { FilterBar, FilterSelect, getSelectedOption } from "@/ui/list/filter-bar";
import { ListLoading, ListNotice, type ListRefresh, useListRefresh } from "@/ui/list/list-states";
import { Text } from "@/ui/text";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { MOBILE_FILTER, presence, STATUS_FILTER, statusQuery } from "../party-filters";
import { PartyRows } from "../party-rows";
import { SupplierCard } from "./supplier-card";

/**
 * Doubles as the initial state, the reset value and the reference for `isSet`, so a default
 * changed here applies to all three.
 */
const NO_FILTERS = { status: "live", mobile: "all", address: "all" };
type Choices = typeof NO_FILTERS;

/**
 * Kept outside the component because its options are fixed. `isFiltered` walks the same table as
 * the filter bar, so a filter added here is counted as well. Each key must exist in `NO_FILTERS`.
 */
const SELECTS = [
  ["status", STATUS_FILTER],
  ["mobile", MOBILE_FILTER],
  [
    "address",
    {
      icon: MapPin,
      placeholder: "نشانی",
      options: [
        { value: "all", label: "همه نشانی‌ها" },
        { value: "with", label: "دارای نشانی" },
        { value: "without", label: "بدون نشانی" },
      ],
    },
  ],
] as const;

const isSet = (choices: Choices, filter: keyof Choices) => choices[filter] !== NO_FILTERS[filter];
const isFiltered = (choices: Choices) => SELECTS.some(([filter]) => isSet(choices, filter));

/**
 * A shared constant function, since `PartyRows` uses its identity to decide whether to filter out
 * repeated rows again.
 */
const supplierKey = ({ partyId }: Supplier) => partyId;

type SupplierListProps = { searchQuery?: string; showFilters?: boolean };

/**
 * The choices live above `FoundSuppliers`, so they survive whichever of its states is shown.
 */
export function SupplierList({ searchQuery = "", showFilters = false }: SupplierListProps) {
  const [choices, setChoices] = useState(NO_FILTERS);
  return (
    <View className="flex-1">
      <FilterBar visible={showFilters} active={isFiltered(choices)} onReset={() => setChoices(NO_FILTERS)}>
        {SELECTS.map(([filter, select]) => (
          <FilterSelect
            key={filter}
            {...select}
            value={getSelectedOption(select.options, choices[filter])}
            isActive={isSet(choices, filter)}
            onValueChange={(value) => setChoices({ ...choices, [filter]: value })}
          />
        ))}
      </FilterBar>
      <FoundSuppliers typed={searchQuery.trim()} choices={choices} />
    </View>
  );
}

function FoundSuppliers({ typed, choices }: { typed: string; choices: Choices }) {
  const router = useRouter();
  const search = useDebouncedValue(typed, 300);
  // An "all" choice becomes undefined, "with" true and "without" false. With status "live" and
  // mobile "with", the filters hold the search text and hasMobile: true, with no `active` or
  // `archived` key. Their JSON form also tells `PartyRows` when the query has changed and the list
  // should return to the top.
  const filters = {
    search,
    ...statusQuery(choices.status),
    hasMobile: presence(choices.mobile),
    hasAddress: presence(choices.address),
  };
  const list = useSupplierPages(filters);
  const { suppliers, error } = list;
  const refresh = useListRefresh(list.refetch);
  // Keeps its identity between renders while the router does, so the memoized `SupplierCard` is
  // not rendered again because of it.
  const open = useCallback(
    (supplierId: string) => router.push({ pathname: "/supplier/[supplierId]", params: { supplierId } }),
    [router],
  );

  // Checked before loading and errors, so a background fetch or a failure never takes away rows
  // the user can already read. A failure then appears as a note above the rows.
  if (suppliers.length > 0) {
    return (
      <PartyRows
        rows={suppliers}
        keyOf={supplierKey}
        renderRow={(supplier) => <SupplierCard supplier={supplier} onPress={open} />}
        header={error ? <OldDataNote refresh={refresh} /> : null}
        pages={list}
        listed={JSON.stringify(filters)}
        refresh={refresh}
      />
    );
  }
  // Text that has not reached `search` counts as loading; otherwise an empty notice could describe
  // the previous query. While a refresh is running, only `isPending` still brings up the spinner,
  // so fetching alone does not replace the notice on screen.
  if (list.isPending || (!refresh.isRefreshing && (list.isFetching || typed !== search))) {
    return <ListLoading text="در حال دریافت تامین‌کنندگان…" />;
  }
  // Comes after the loading check, so an error left from an earlier attempt is not shown while a
  // new query is being fetched.
  if (error) {
    return (
      <ListNotice
        icon={CircleAlert}
        tone="danger"
        title="دریافت تامین‌کنندگان انجام نشد"
        message={getUserFacingErrorMessage(error)}
        refresh={refresh}
      >
        <RetryButton refresh={refresh} />
      </ListNotice>
    );
  }
  // Separates a search or filter without results from a list that has no suppliers yet; the icon
  // and the advice differ accordingly.
  const isNarrowed = typed !== "" || isFiltered(choices);
  return (
    <ListNotice
      icon={isNarrowed ? Search : BriefcaseBusiness}
      tone="accent"
      title={emptyTitle(typed !== "", choices)}
      message={
        isNarrowed
          ? "فیلترها یا عبارت جستجو را تغییر دهید."
          : "برای ثبت تامین‌کننده، دکمه افزودن بالای صفحه را بزنید."
      }
      refresh={refresh}
    />
  );
}

/**
 * Search text leads to the general title whatever the filters are. Without it, "archived" gets its
 * own title even next to other filters, while "inactive" gets one only on its own: "inactive" with
 * mobile "with" falls through to the general title. With no search and no filters, the title says
 * that nothing has been recorded yet.
 */
function emptyTitle(isSearching: boolean, choices: Choices): string {
  const { status } = choices;
  if (!isSearching && status === "archived") return "تامین‌کنندهٔ بایگانی‌شده‌ای نیست";
  const hasOnlyStatus = !isSet(choices, "mobile") && !isSet(choices, "address");
  if (!isSearching && status === "inactive" && hasOnlyStatus) return "تامین‌کنندهٔ غیرفعالی نیست";
  return isSearching || isFiltered(choices) ? "تامین‌کننده‌ای پیدا نشد" : "هنوز تامین‌کننده‌ای ثبت نشده";
}

/**
 * Used by both the full-page error and the note above old rows. It shows its loading state during
 * a refresh started elsewhere too, because it reads the shared refresh state.
 */
function RetryButton({ refresh: { isRefreshing, refresh } }: { refresh: ListRefresh }) {
  return (
    <AppButton
      variant="outline"
      className="mt-3 px-6"
      icon={RefreshCw}
      label="تلاش مجدد"
      accessibilityLabel="تلاش مجدد برای دریافت تامین‌کنندگان"
      loading={isRefreshing}
      onPress={refresh}
    />
  );
}

/**
 * Passed as the list header, so it scrolls with the rows, and it disappears once the query no
 * longer reports an error.
 */
function OldDataNote({ refresh }: { refresh: ListRefresh }) {
  return (
    <View className="mb-2.5 items-center rounded-2xl border border-border bg-surface p-4">
      <Text className="text-[13px] text-center">
        به‌روزرسانی فهرست انجام نشد. اطلاعات قبلی نمایش داده می‌شود.
      </Text>
      <RetryButton refresh={refresh} />
    </View>
  );
}
