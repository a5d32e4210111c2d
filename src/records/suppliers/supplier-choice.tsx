import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import BriefcaseBusiness from "lucide-react-native/icons/briefcase-business";
import Check from "lucide-react-native/icons/check";
import Plus from "lucide-react-native/icons/plus";
import { memo, useCallback, useLayoutEffect, useRef } from "react";
import { ActivityIndicator, Pressable, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { usePermissions } from "@/core/access/permission-checks";
import { getUserFacingErrorMessage } from "@/core/errors";
import { loadMore } from "@/core/load-more";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { searchKey } from "@/domain/text/search";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { MoreRows } from "@/ui/list/more-rows";
import { Ltr } from "@/ui/ltr";
import { SheetSearch } from "@/ui/sheet/sheet-search";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { useSupplierPages } from "./api";
import type { Supplier } from "./supplier";

type SupplierChoiceProps = {
  search: string;
  onSearchChange: (text: string) => void;
  selectedId?: string | null;
  onChoose: (partyId: string) => void;
  /** Called with the search text, as the initial name of the new supplier. */
  onCreate: (name: string) => void;
};

/** Lets the user choose an active supplier, search by name or mobile number, or create a new supplier. */
export function SupplierChoice(props: SupplierChoiceProps) {
  const { search, onSearchChange, selectedId, onChoose, onCreate } = props;
  const { colors } = useTheme();
  const typed = search.trim();
  const settled = useDebouncedValue(typed);
  const list = useSupplierPages({ search: settled, active: true });
  const suppliers = list.suppliers.filter(({ isActive }) => isActive !== false);
  const isWaiting = list.isPending || list.isFetching || typed !== settled;

  // A stable callback, so that the memoized rows only rerender when their own props change.
  const latestChoose = useRef(onChoose);
  useLayoutEffect(() => {
    latestChoose.current = onChoose;
  });
  const choose = useCallback((partyId: string) => {
    haptic.selection();
    latestChoose.current(partyId);
  }, []);

  return (
    <View className="flex-1">
      <SheetSearch
        value={search}
        onChange={onSearchChange}
        placeholder="جستجوی نام یا موبایل..."
        accessibilityLabel="جستجوی تامین‌کننده"
      />
      <BottomSheetFlatList
        data={suppliers}
        keyExtractor={({ partyId }) => partyId}
        renderItem={({ item }) => (
          <SupplierRow supplier={item} isSelected={item.partyId === selectedId} onSelect={choose} />
        )}
        ListEmptyComponent={
          isWaiting ? (
            <ActivityIndicator color={colors.accent} style={WAITING} />
          ) : list.error ? (
            <EmptyState
              icon={BriefcaseBusiness}
              title="دریافت تامین‌کنندگان انجام نشد"
              message={getUserFacingErrorMessage(list.error)}
              actionLabel="تلاش مجدد"
              onAction={() => void list.refetch()}
            />
          ) : (
            <EmptyState
              icon={BriefcaseBusiness}
              title={typed ? "تامین‌کننده‌ای یافت نشد" : "هنوز تامین‌کننده‌ای ثبت نشده است"}
            />
          )
        }
        ListFooterComponent={<MoreRows pages={list} />}
        onEndReachedThreshold={0.5}
        onEndReached={() => loadMore(list)}
        initialNumToRender={15}
        maxToRenderPerBatch={15}
        windowSize={7}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingHorizontal: 20, paddingBottom: 16 }}
      />
      <CreateRow typed={typed} suppliers={suppliers} onPress={() => onCreate(typed)} />
    </View>
  );
}

type SupplierRowProps = { supplier: Supplier; isSelected: boolean; onSelect: (partyId: string) => void };

const SupplierRow = memo(function SupplierRow({ supplier, isSelected, onSelect }: SupplierRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      aria-selected={isSelected}
      onPress={() => onSelect(supplier.partyId)}
      className={cn(
        "min-h-14 flex-row-reverse items-center gap-3 border-separator border-b px-2 py-2.5",
        isSelected ? "bg-accent-soft" : "active:bg-surface-secondary",
      )}
    >
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className={cn("font-medium", isSelected && "text-accent-soft-foreground")}>
          {supplier.name}
        </Text>
        {supplier.mobile ? (
          <Ltr numberOfLines={1} className="text-[12px] text-muted-foreground">
            {convertEnglishToPersian(supplier.mobile)}
          </Ltr>
        ) : null}
      </View>
      {isSelected ? <Icon as={Check} color="accentSoftForeground" /> : null}
    </Pressable>
  );
});

type CreateRowProps = { typed: string; suppliers: Supplier[]; onPress: () => void };

function CreateRow({ typed, suppliers, onPress }: CreateRowProps) {
  const { isDark } = useTheme();
  const { unknown, can } = usePermissions();
  const { bottom } = useSafeAreaInsets();
  if (!unknown && !can("suppliers.create")) return null;
  const isListed = suppliers.some(({ name }) => searchKey(name) === searchKey(typed));
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      className="flex-row-reverse items-center gap-2.5 border-border border-t px-5 pt-3.5 active:opacity-70"
      style={{ paddingBottom: bottom + 14 }}
    >
      <Icon as={Plus} color={isDark ? "link" : "accent"} />
      <Text numberOfLines={1} className={cn("flex-1 font-medium", isDark ? "text-link" : "text-accent")}>
        {typed && !isListed ? `ایجاد «${typed}»` : "ایجاد تامین‌کننده جدید"}
      </Text>
    </Pressable>
  );
}

const WAITING = { paddingVertical: 24 };
