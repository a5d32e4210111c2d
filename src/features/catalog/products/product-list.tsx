/*
 * Loads products page by page and shows either their rows or a notice that says why there are
 * none. The search text and the missing field come from the parent, while the filter choices are
 * kept here. All three are merged into one `filters` object, which goes to the query and to the
 * rows. Loading, a failure without products and a missing field with no products left return
 * early; the other cases share one layout with the filters on top.
 */
import { useFocusEffect } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Funnel from "lucide-react-native/icons/funnel";
import Package from "lucide-react-native/icons/package";
import Search from "lucide-react-native/icons/search";
import X from "lucide-react-native/icons/x";
import { useCallback, useMemo, useRef, useState } from "react";
import { Pressable, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { refreshQuietly } from "@/core/query-client";
import { withoutRepeats } from "@/core/without-repeats";
import type { CatalogMissingField } from "@/domain/catalog/missing-fields";
import {
  type ProductListFilters,
  productKeys,
  toProductSearchQuery,
  useProductPages,
} from "@/records/products/api";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { ListLoading, ListNotice, useListRefresh } from "@/ui/list/list-states";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { NO_FILTERS, ProductFilters } from "./product-filters";
import { ProductRows } from "./product-rows";

/**
 * Each label is used alone in the chip and also inside the sentence which says that no such
 * product is left, so it has to read well in both.
 */
const MISSING_FIELD_LABELS: Record<CatalogMissingField, string> = {
  image: "بدون عکس",
  category: "بدون دسته‌بندی",
  price: "بدون قیمت فروش",
  description: "بدون توضیحات",
  barcode: "بدون بارکد",
};

type ProductListProps = {
  searchQuery?: string;
  showFilters?: boolean;
  /** Shows only the products without this field, such as those without a price. */
  missing?: CatalogMissingField;
  /**
   * Without it, the notice that no such product is left offers no link to all products.
   */
  onClearMissing?: () => void;
};

export function ProductList({
  searchQuery = "",
  showFilters = false,
  missing,
  onClearMissing,
}: ProductListProps) {
  const [choices, setChoices] = useState(NO_FILTERS);
  // Waits for 300 ms without a change, so that typing a word does not start a request for each
  // letter.
  const search = useDebouncedValue(searchQuery.trim(), 300);
  // A choice of "all" is dropped and never reaches the query. With status "active", the other
  // choices at "all" and `missing` set to "price", the result is `missing: "price"` and `status:
  // "active"`, plus what `toProductSearchQuery` returns.
  const filters = useMemo(() => {
    const chosen = Object.entries(choices).filter(([, value]) => value !== "all");
    return {
      ...(missing && { missing }),
      ...Object.fromEntries(chosen),
      ...toProductSearchQuery(search),
    } as ProductListFilters;
  }, [choices, missing, search]);
  const pages = useProductPages(filters);
  const refresh = useListRefresh(pages.refetch);
  // Refetch stale lists when the user returns to the tab, because it stays mounted for hours while the prices of
  // products in dollars or gold change.
  const isFirstVisit = useRef(true);
  // `useFocusEffect` runs its effect again whenever the callback changes, so without `useCallback`
  // each render of the focused screen would ask for a refetch.
  useFocusEffect(
    useCallback(() => {
      // The first focus belongs to the mount, when the query above takes care of loading, so it is
      // only recorded.
      if (!isFirstVisit.current) refreshQuietly({ queryKey: productKeys.lists(), stale: true });
      isFirstVisit.current = false;
    }, []),
  );
  // The rows use the id as their key, so a product that two pages contain must be listed once.
  const products = useMemo(
    () => withoutRepeats(pages.data?.pages.flatMap((page) => page.items) ?? [], ({ id }) => id),
    [pages.data],
  );

  if (pages.isPending) return <ListLoading text="در حال بارگذاری محصولات..." />;
  // An error takes over the screen only if there are no products. Those already loaded stay
  // visible when a later request fails.
  if (pages.isError && products.length === 0) {
    return (
      <ListNotice
        icon={CircleAlert}
        tone="danger"
        title="خطا در بارگذاری محصولات"
        message={getUserFacingErrorMessage(pages.error)}
        refresh={refresh}
      />
    );
  }
  const isFiltered = Object.values(choices).some((choice) => choice !== "all");
  // Spaces alone do not count as a search.
  const isSearched = searchQuery.trim() !== "";
  // Only without a search or filter does an empty result mean that no product lacks this field any
  // more. Otherwise the notices below name the search or the filter as the reason.
  if (products.length === 0 && missing && !isSearched && !isFiltered) {
    return (
      <ListNotice
        icon={CircleCheck}
        title={`محصولی ${MISSING_FIELD_LABELS[missing]} باقی نمانده است`}
        refresh={refresh}
      >
        {onClearMissing ? <TextLink label="نمایش همه محصولات" onPress={onClearMissing} /> : null}
      </ListNotice>
    );
  }
  // The filters stay visible while one is set, even if `showFilters` is false, so the user can see
  // and undo it. If both a search and a filter are set, an empty list is put down to the search.
  return (
    <View className="flex-1">
      {missing ? <MissingChip label={MISSING_FIELD_LABELS[missing]} onPress={onClearMissing} /> : null}
      {showFilters || isFiltered ? <ProductFilters choices={choices} onChange={setChoices} /> : null}
      {products.length > 0 ? (
        <ProductRows filters={filters} products={products} pages={pages} refresh={refresh} />
      ) : isSearched ? (
        <ListNotice
          icon={Search}
          title={`نتیجه‌ای برای “${searchQuery}” یافت نشد`}
          message="جستجوی دیگری امتحان کنید"
          refresh={refresh}
        />
      ) : isFiltered ? (
        <ListNotice
          icon={Funnel}
          title="نتیجه‌ای برای فیلترها یافت نشد"
          message="فیلتر دیگری امتحان کنید"
          refresh={refresh}
        />
      ) : (
        <ListNotice
          icon={Package}
          title="محصولی یافت نشد"
          message="برای شروع یک محصول جدید اضافه کنید"
          refresh={refresh}
        />
      )}
    </View>
  );
}

/**
 * Names the field that the listed products lack, and removes that restriction when pressed.
 * Without `onPress` it is disabled and has no cross.
 */
function MissingChip({ label, onPress }: { label: string; onPress?: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`برداشتن فیلتر ${label}`}
      disabled={!onPress}
      onPress={onPress}
      className="mx-4 mt-3 min-h-9 flex-row-reverse items-center gap-1.5 self-end rounded-full bg-accent-soft px-3.5"
    >
      <Text className="font-medium text-[12px] text-accent-soft-foreground">ناقص: {label}</Text>
      {onPress ? <Icon as={X} size={ICON_SIZE.xs} color="accentSoftForeground" /> : null}
    </Pressable>
  );
}
