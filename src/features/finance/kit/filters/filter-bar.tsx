import ListFilter from "lucide-react-native/icons/list-filter";
import Search from "lucide-react-native/icons/search";
import X from "lucide-react-native/icons/x";
import { useRef } from "react";
import { Pressable, ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { cn } from "@/ui/cn";
import { SearchField } from "@/ui/form/search-field";
import { withSelection } from "@/ui/haptic";
import { MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { useSearchBack } from "@/ui/header/use-search-back";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { type FilterSearch, useFilterSearch } from "./use-filter-search";

export type FilterBarChip = { key: string; label: string; onClear: () => void };

type FinanceFilterBarProps = {
  activeCount: number;
  onOpenFilters: () => void;
  /** One for each filter that differs from its default. */
  chips?: readonly FilterBarChip[];
  search?: FilterSearch;
  style?: StyleProp<ViewStyle>;
};

const NO_SEARCH = { value: "", onChange: () => {} };

/**
 * The bar above a finance list or report: the button that opens the filters, a chip for each active filter and, on some
 * screens, the search.
 */
export function FinanceFilterBar({
  activeCount,
  onOpenFilters,
  chips = [],
  search,
  style,
}: FinanceFilterBarProps) {
  const { colors } = useTheme();
  const typing = useFilterSearch(search ?? NO_SEARCH);
  const placeholder = search?.placeholder ?? "جستجو";
  const isSearching = search !== undefined && typing.isOpen;
  useSearchBack(isSearching, typing.close);
  return (
    <View
      className="min-h-[60px] flex-row-reverse items-center gap-2 border-border bg-background px-4 py-2"
      style={[HAIRLINE_BELOW, style]}
    >
      <FilterButton activeCount={activeCount} onPress={onOpenFilters} />
      <View className="min-w-0 flex-1">
        {isSearching ? (
          <SearchField
            value={typing.input}
            onChangeText={typing.setInput}
            onClear={typing.clear}
            placeholder={placeholder}
            autoFocus={typing.input === ""}
          />
        ) : (
          <ChipStrip chips={chips} />
        )}
      </View>
      {search ? (
        <MobileScreenHeaderActionButton
          accessibilityLabel={isSearching ? "بستن جستجو" : placeholder}
          hitSlop={2}
          onPress={isSearching ? typing.close : typing.open}
          style={[styles.toggle, !isSearching && { backgroundColor: colors.accentSoft }]}
        >
          <Icon
            as={isSearching ? X : Search}
            color={isSearching ? "mutedForeground" : "accentSoftForeground"}
          />
        </MobileScreenHeaderActionButton>
      ) : null}
    </View>
  );
}

function FilterButton({ activeCount, onPress }: { activeCount: number; onPress: () => void }) {
  const isActive = activeCount > 0;
  const count = toPersianNumber(activeCount);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={isActive ? `فیلتر، ${count} فیلتر فعال` : "فیلتر"}
      onPress={withSelection(onPress)}
      className={cn(
        "min-h-10 flex-row-reverse items-center gap-1.5 rounded-xl border px-3 active:opacity-75",
        isActive ? "border-accent-soft-foreground bg-accent-soft" : "border-border bg-surface",
      )}
    >
      <Icon as={ListFilter} size={ICON_SIZE.sm} color={isActive ? "accentSoftForeground" : "foreground"} />
      <Text className={cn("font-medium text-[13px]", isActive && "text-accent-soft-foreground")}>فیلتر</Text>
      {isActive ? (
        <View className="h-5 min-w-5 items-center justify-center rounded-full bg-accent px-1">
          <Text className="font-bold text-[11px] leading-[16px] text-center text-accent-foreground">
            {count}
          </Text>
        </View>
      ) : null}
    </Pressable>
  );
}

function ChipStrip({ chips }: { chips: readonly FilterBarChip[] }) {
  const scroller = useRef<ScrollView>(null);
  const widths = useRef({ visible: 0, content: 0 });
  // Scrolls to the right end, where the first chip is, whenever the chips or the width of the strip change. The strip
  // gets narrower when the first chip appears, because the filter button then also shows a count.
  const measure = (measured: Partial<typeof widths.current>) => {
    Object.assign(widths.current, measured);
    const { visible, content } = widths.current;
    if (content > visible + 1) scroller.current?.scrollToEnd({ animated: false });
  };
  return (
    <ScrollView
      ref={scroller}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      onLayout={({ nativeEvent }) => measure({ visible: nativeEvent.layout.width })}
      onContentSizeChange={(content) => measure({ content })}
      contentContainerStyle={styles.strip}
    >
      {chips.map(({ key, label, onClear }) => (
        <View
          key={key}
          className="max-w-[220px] flex-row-reverse items-center gap-1.5 rounded-full border-accent-soft-foreground bg-accent-soft py-1 pr-3 pl-2"
          style={HAIRLINE}
        >
          <Text numberOfLines={1} className="shrink text-[12px] leading-[20px] text-accent-soft-foreground">
            {label}
          </Text>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`حذف فیلتر ${label}`}
            hitSlop={10}
            onPress={withSelection(onClear)}
            className="active:opacity-70"
          >
            <Icon as={X} size={ICON_SIZE.xs} color="accentSoftForeground" />
          </Pressable>
        </View>
      ))}
    </ScrollView>
  );
}

const HAIRLINE = { borderWidth: StyleSheet.hairlineWidth };
const HAIRLINE_BELOW = { borderBottomWidth: StyleSheet.hairlineWidth };
const styles = StyleSheet.create({
  toggle: { borderRadius: 12 },
  strip: { flexGrow: 1, flexDirection: "row-reverse", alignItems: "center", gap: 6 },
});
