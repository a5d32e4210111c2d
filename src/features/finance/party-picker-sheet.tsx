import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import Check from "lucide-react-native/icons/check";
import User from "lucide-react-native/icons/user";
import Users from "lucide-react-native/icons/users";
import { useState } from "react";
import { ActivityIndicator, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { parseMoney, partyBalanceLabel, partyBalanceTone } from "@/domain/accounting/money-values";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { SheetSearch } from "@/ui/sheet/sheet-search";
import { useTheme } from "@/ui/theme/use-theme";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import type { Party } from "./core/requests/parties";
import { FinanceSheet } from "./kit/finance-sheet";
import { FinanceListRow } from "./kit/list-row";
import { FinanceEmpty, FinanceError } from "./kit/state-panels";
import { usePartySearch } from "./party-api";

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
  const bottomInset = useSafeAreaInsets().bottom;
  const [text, setText] = useState("");
  const typed = text.trim();
  const searched = useDebouncedValue(typed);
  const search = usePartySearch(searched);
  const { parties } = search;
  return (
    <View className="flex-1">
      <SheetSearch
        value={text}
        onChange={setText}
        placeholder="جستجوی نام یا موبایل"
        accessibilityLabel="جستجوی طرف حساب"
      />
      <BottomSheetFlatList
        data={parties}
        keyExtractor={({ id }) => id}
        renderItem={({ item, index }) => (
          <PartyRow
            party={item}
            isSelected={item.id === selectedId}
            isLast={index === parties.length - 1}
            onPress={() => {
              haptic.selection();
              onSelect(item);
            }}
          />
        )}
        ListEmptyComponent={
          search.isFetching || typed !== searched ? (
            <Spinner />
          ) : search.isError ? (
            <FinanceError error={search.error} onRetry={() => void search.refetch()} />
          ) : (
            <NobodyFound isSearch={searched !== ""} />
          )
        }
        ListFooterComponent={search.isFetchingNextPage ? <Spinner /> : null}
        onEndReachedThreshold={0.5}
        onEndReached={() => {
          if (search.hasNextPage && !search.isFetching) void search.fetchNextPage();
        }}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingHorizontal: 12, paddingBottom: bottomInset + 16 }}
      />
    </View>
  );
}

type PartyRowProps = { party: Party; isSelected: boolean; isLast: boolean; onPress: () => void };

function PartyRow({ party, isSelected, isLast, onPress }: PartyRowProps) {
  const { colors } = useTheme();
  const { displayName, mobile, balances } = party;
  const net = balances?.net;
  return (
    <FinanceListRow
      title={displayName}
      subtitle={mobile}
      leadingIcon={User}
      amount={parseMoney(net) === 0 ? undefined : net}
      amountTone={partyBalanceTone(net)}
      amountLabel={partyBalanceLabel(net)}
      trailing={isSelected ? <Icon as={Check} color="accentSoftForeground" /> : undefined}
      showChevron={false}
      separator={!isLast}
      accessibilityLabel={isSelected ? `${displayName}، انتخاب‌شده` : displayName}
      onPress={onPress}
      style={isSelected && { backgroundColor: colors.accentSoft }}
    />
  );
}

function NobodyFound({ isSearch }: { isSearch: boolean }) {
  return isSearch ? (
    <FinanceEmpty
      icon={Users}
      title="کسی با این نام پیدا نشد"
      description="نام یا شماره موبایل را کوتاه‌تر بنویسید."
    />
  ) : (
    <FinanceEmpty
      icon={Users}
      title="هنوز طرف حسابی ثبت نشده است"
      description="مشتری‌ها و تأمین‌کننده‌ها پس از اولین فروش یا خرید اینجا می‌آیند."
    />
  );
}

function Spinner() {
  const { colors } = useTheme();
  return <ActivityIndicator color={colors.accent} style={{ paddingVertical: 24 }} />;
}
