/*
 * Lists the branches, narrowed by a search text from the parent component and by two filters held
 * here. The query's data passes through `filterBranches` to become the rows, while the record list
 * also receives the query itself. Pressing a card opens the route of that branch. Since the level
 * and channel are kept in this component, hiding the filter bar does not reset them and they go on
 * narrowing the rows.
 */
import { useRouter } from "expo-router";
import Building2 from "lucide-react-native/icons/building-2";
import { useMemo, useState } from "react";
import { View } from "react-native";
import { branchKeys, useBranches } from "@/records/branches/api";
import { FilterBar, FilterSelect, getSelectedOption } from "@/ui/list/filter-bar";
import { RecordList } from "@/ui/list/record-list";
import { BranchCard } from "./branch-card";
import { CHANNEL_OPTIONS, filterBranches, LEVEL_OPTIONS } from "./filters";

type BranchListProps = { searchQuery?: string; showFilters?: boolean };

export function BranchList({ searchQuery = "", showFilters = false }: BranchListProps) {
  const router = useRouter();
  const branches = useBranches();
  // Both filters start at "all", the value that `filterBranches` treats as no restriction.
  const [level, setLevel] = useState("all");
  const [channel, setChannel] = useState("all");
  // Until the first answer, `data` is undefined and counts as an empty list. Filtering runs again
  // only when the data or one of the three criteria changes.
  const rows = useMemo(
    () => filterBranches(branches.data ?? [], { search: searchQuery, level, channel }),
    [branches.data, searchQuery, level, channel],
  );
  return (
    <View className="flex-1">
      <FilterBar
        visible={showFilters}
        active={level !== "all" || channel !== "all"}
        onReset={() => {
          // Resets the two selects only, because the search text belongs to the parent component.
          setLevel("all");
          setChannel("all");
        }}
      >
        <FilterSelect
          icon={Building2}
          placeholder="سطح شعبه"
          options={LEVEL_OPTIONS}
          value={getSelectedOption(LEVEL_OPTIONS, level)}
          isActive={level !== "all"}
          onValueChange={setLevel}
        />
        <FilterSelect
          icon={Building2}
          placeholder="کانال فروش"
          options={CHANNEL_OPTIONS}
          value={getSelectedOption(CHANNEL_OPTIONS, channel)}
          isActive={channel !== "all"}
          onValueChange={setChannel}
        />
      </FilterBar>
      <RecordList
        query={branches}
        listsKey={branchKeys.lists()}
        loadingText="در حال بارگذاری شعب..."
        failedTitle="خطا در بارگذاری شعب"
        empty={{
          icon: Building2,
          title: "هیچ شعبه‌ای وجود ندارد",
          message: "برای شروع یک شعبه جدید اضافه کنید\nیا برای بارگذاری مجدد به پایین بکشید",
        }}
        nothingFound={{
          title: searchQuery.trim()
            ? `نتیجه‌ای برای «${searchQuery}» یافت نشد`
            : "شعبه‌ای با این فیلترها پیدا نشد",
          message: "فیلترها یا عبارت جستجو را تغییر دهید",
        }}
        rows={rows}
        keyOf={(branch) => String(branch.id)}
        renderRow={(branch) => (
          <BranchCard branch={branch} onPress={() => router.push(`/branch/${branch.id}`)} />
        )}
      />
    </View>
  );
}
