import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import Check from "lucide-react-native/icons/check";
import User from "lucide-react-native/icons/user";
import Users from "lucide-react-native/icons/users";
import { useState } from "react";
import { ActivityIndicator, Pressable, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { usePriceFormatter } from "@/money/price-formatter";
import { cn } from "@/ui/cn";
import { EmptyState } from "@/ui/empty-state";
import { ErrorState } from "@/ui/error-state";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { SheetSearch } from "@/ui/sheet-search";
import { Text } from "@/ui/text";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { useTheme } from "@/ui/use-theme";
import { FinanceSheet } from "./kit/finance-sheet";
import { type Party, usePartySearch } from "./party-search";

type PartyPickerProps = { selectedId?: string | null; onSelect: (party: Party) => void };

type PartyPickerSheetProps = PartyPickerProps & { isOpen: boolean; onClose: () => void; title?: string };

/** Picks one of those with whom the shop has an account. */
export function PartyPickerSheet(props: PartyPickerSheetProps) {
  const { isOpen, onClose, title = "انتخاب طرف حساب", onSelect, selectedId } = props;
  return (
    <FinanceSheet isOpen={isOpen} onClose={onClose} title={title}>
      <PartyPicker
        selectedId={selectedId}
        onSelect={(party) => {
          onSelect(party);
          onClose();
        }}
      />
    </FinanceSheet>
  );
}

function PartyPicker({ selectedId, onSelect }: PartyPickerProps) {
  const { colors } = useTheme();
  const bottomInset = useSafeAreaInsets().bottom;
  const [text, setText] = useState("");
  const typed = text.trim();
  const search = useDebouncedValue(typed);
  const list = usePartySearch(search);
  return (
    <View className="flex-1">
      <SheetSearch
        value={text}
        onChange={setText}
        placeholder="جستجوی نام یا موبایل"
        accessibilityLabel="جستجوی طرف حساب"
      />
      <BottomSheetFlatList
        data={list.parties}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <PartyRow party={item} isSelected={item.id === selectedId} onPress={() => onSelect(item)} />
        )}
        ItemSeparatorComponent={Hairline}
        ListEmptyComponent={
          list.isFetching || typed !== search ? (
            <ActivityIndicator color={colors.accent} style={WAITING} />
          ) : list.isError ? (
            <ErrorState title="خطا در جستجوی اشخاص" error={list.error} onRetry={() => void list.refetch()} />
          ) : search ? (
            <EmptyState
              icon={Users}
              title="کسی با این نام پیدا نشد"
              message="نام یا شماره موبایل را کوتاه‌تر بنویسید."
            />
          ) : (
            <EmptyState
              icon={Users}
              title="هنوز طرف حسابی ثبت نشده است"
              message="مشتری‌ها و تأمین‌کننده‌ها پس از اولین فروش یا خرید اینجا می‌آیند."
            />
          )
        }
        ListFooterComponent={
          list.isFetchingNextPage ? <ActivityIndicator color={colors.accent} style={WAITING} /> : null
        }
        onEndReachedThreshold={0.5}
        onEndReached={() => {
          if (list.hasNextPage && !list.isFetching) void list.fetchNextPage();
        }}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingHorizontal: 20, paddingBottom: bottomInset + 16 }}
      />
    </View>
  );
}

type PartyRowProps = { party: Party; isSelected: boolean; onPress: () => void };

function PartyRow({ party: { displayName, mobile, balances }, isSelected, onPress }: PartyRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={isSelected ? `${displayName}، انتخاب‌شده` : displayName}
      onPress={() => {
        haptic.selection();
        onPress();
      }}
      className={cn(
        "min-h-14 flex-row-reverse items-center gap-3 rounded-xl px-2 py-2.5 active:opacity-70",
        isSelected && "bg-accent-soft",
      )}
    >
      <View className="size-10 items-center justify-center rounded-xl bg-surface-secondary">
        <Icon as={User} color="mutedForeground" />
      </View>
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-medium">
          {displayName}
        </Text>
        {mobile ? <Text className="font-num text-[12px] text-muted-foreground">{mobile}</Text> : null}
      </View>
      {isSelected ? (
        <Icon as={Check} color="accentSoftForeground" />
      ) : (
        <Balance net={Number(balances?.net ?? 0) || 0} />
      )}
    </Pressable>
  );
}

function Balance({ net }: { net: number }) {
  const { colors } = useTheme();
  const { formatPrice } = usePriceFormatter();
  if (net === 0) return null;
  return (
    <Text className="font-num text-[12px]" style={{ color: net > 0 ? colors.moneyIn : colors.moneyOut }}>
      {`${net > 0 ? "طلب" : "بدهی"} ${formatPrice(Math.abs(net))}`}
    </Text>
  );
}

const Hairline = () => <View className="h-px bg-separator" />;
const WAITING = { paddingVertical: 24 };
