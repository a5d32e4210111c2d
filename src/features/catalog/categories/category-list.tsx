/*
 * Shows the categories as a foldable tree, or as a flat list while a filter is set. The loaded
 * records become a tree, and `categoryRows` turns that tree, the search text, the filters and the
 * expanded ids into rows for `RecordList`. Both steps are memoized, so folding a branch or typing
 * a search does not rebuild the tree. The search text comes from the parent, while the filters and
 * folded ids are state of this component.
 */
import { useRouter } from "expo-router";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Folder from "lucide-react-native/icons/folder";
import { useMemo, useState } from "react";
import { View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { categoryKeys, useCategories } from "@/records/categories";
import { FilterBar, FilterSelect, getSelectedOption } from "@/ui/list/filter-bar";
import { RecordList } from "@/ui/list/record-list";
import { CategoryCard } from "./category-card";
import { buildCategoryTree, categoryRows, LEVEL_OPTIONS, STATUS_OPTIONS } from "./category-tree";

type CategoryListProps = { searchQuery?: string; showFilters?: boolean };

/**
 * `showFilters` is just passed to the bar. The rows follow `status` and `level` whether or not the
 * bar is visible.
 */
export function CategoryList({ searchQuery = "", showFilters = false }: CategoryListProps) {
  const router = useRouter();
  // Without this access the rows get no `onPress`, so they are still listed but cannot be opened.
  const mayEdit = useRouteAccess().canOpen("category/[categoryId]");
  const categories = useCategories();
  const [status, setStatus] = useState("all");
  const [level, setLevel] = useState("all");
  const isFiltered = status !== "all" || level !== "all";
  // Trimmed as in `categoryRows`, so a search of spaces alone leaves the tree foldable.
  const isSearched = searchQuery.trim() !== "";

  const tree = useMemo(() => buildCategoryTree(categories.data ?? []), [categories.data]);
  // Stores the collapsed categories, not the expanded ones, so a category that gets its first child is expanded.
  const [folded, setFolded] = useState<ReadonlySet<number>>(NONE);
  // `delete` returns whether the id was in the set, so one line covers both directions: {3}
  // becomes empty for id 3, and an empty set becomes {3}.
  const toggle = (id: number) => {
    // Changes a copy, because React and the memo below notice a new set by its identity, not by
    // its content.
    const next = new Set(folded);
    if (!next.delete(id)) next.add(id);
    setFolded(next);
  };

  // Turns the folded ids into the expanded ones that `categoryRows` expects: with ids 1, 2 and 3
  // and 2 folded, the result is {1, 3}.
  const rows = useMemo(() => {
    const expanded = new Set(tree.categories.map(({ id }) => id).filter((id) => !folded.has(id)));
    return categoryRows(tree, { search: searchQuery, status, level, expanded });
  }, [tree, searchQuery, status, level, folded]);
  // The cards get no toggle during a search or under a filter, since the rows then ignore the
  // folded ids and a press would change nothing visible.
  return (
    <View className="flex-1">
      <FilterBar
        visible={showFilters}
        active={isFiltered}
        onReset={() => {
          setStatus("all");
          setLevel("all");
        }}
      >
        <FilterSelect
          icon={CircleCheck}
          placeholder="وضعیت"
          options={STATUS_OPTIONS}
          value={getSelectedOption(STATUS_OPTIONS, status)}
          isActive={status !== "all"}
          onValueChange={setStatus}
        />
        <FilterSelect
          icon={Folder}
          placeholder="سطح دسته‌بندی"
          options={LEVEL_OPTIONS}
          value={getSelectedOption(LEVEL_OPTIONS, level)}
          isActive={level !== "all"}
          onValueChange={setLevel}
        />
      </FilterBar>
      <RecordList
        query={categories}
        listsKey={categoryKeys.lists()}
        loadingText="در حال بارگذاری دسته‌بندی‌ها..."
        failedTitle="خطا در بارگذاری دسته‌بندی‌ها"
        empty={{
          icon: Folder,
          title: "هیچ دسته‌بندی‌ای وجود ندارد",
          message: "برای شروع یک دسته‌بندی جدید اضافه کنید\nیا برای بارگذاری مجدد به پایین بکشید",
        }}
        nothingFound={{
          title: isSearched ? `نتیجه‌ای برای «${searchQuery}» یافت نشد` : "دسته‌بندی‌ای با این فیلترها پیدا نشد",
          message: "فیلترها یا عبارت جستجو را تغییر دهید",
        }}
        rows={rows}
        keyOf={({ category }) => String(category.id)}
        renderRow={(row) => (
          <CategoryCard
            {...row}
            showToggle={!isSearched && !isFiltered}
            onToggleExpand={() => toggle(row.category.id)}
            onPress={mayEdit ? () => router.push(`/category/${row.category.id}`) : undefined}
          />
        )}
      />
    </View>
  );
}

/**
 * Shared as the first state and never changed, as `toggle` works on a copy.
 */
const NONE: ReadonlySet<number> = new Set();
