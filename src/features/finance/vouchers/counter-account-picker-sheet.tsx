import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import BookOpen from "lucide-react-native/icons/book-open";
import Check from "lucide-react-native/icons/check";
import { useMemo, useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { SheetSearch } from "@/ui/sheet/sheet-search";
import { useTheme } from "@/ui/theme/use-theme";
import { useChartTree } from "../accounting/chart/api";
import { foldSearchText } from "../documents/fold-search-text";
import { FinanceSheet } from "../kit/finance-sheet";
import { FinanceListRow } from "../kit/list-row";
import { SheetListState } from "../kit/sheet-list-state";
import { FinanceEmpty } from "../kit/state-panels";
import { type CounterAccountOption, counterAccountOptions } from "./counter-account-options";

type CounterAccountListProps = {
  selectedId?: string | null;
  onSelect: (account: CounterAccountOption) => void;
};

type CounterAccountPickerSheetProps = CounterAccountListProps & {
  isOpen: boolean;
  onClose: () => void;
  title?: string;
};

/** Picks the account against which money without a party is booked. */
export function CounterAccountPickerSheet({
  isOpen,
  onClose,
  title = "حساب مقابل",
  onSelect,
  selectedId,
}: CounterAccountPickerSheetProps) {
  return (
    <FinanceSheet isOpen={isOpen} onClose={onClose} title={title}>
      <CounterAccountList
        selectedId={selectedId}
        onSelect={(account) => {
          haptic.selection();
          onSelect(account);
          onClose();
        }}
      />
    </FinanceSheet>
  );
}

// The sheet builds its content at every opening, so that the search begins empty.
function CounterAccountList({ selectedId, onSelect }: CounterAccountListProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  const [text, setText] = useState("");
  const chart = useChartTree();
  const options = useMemo(() => counterAccountOptions(chart.data?.roots ?? []), [chart.data]);
  const search = foldSearchText(text);
  const found = options.filter(({ code, name }) => foldSearchText(`${code} ${name}`).includes(search));
  return (
    <View className="flex-1">
      <SheetSearch
        value={text}
        onChange={setText}
        placeholder="جستجوی کد یا نام حساب"
        accessibilityLabel="جستجوی حساب"
      />
      <SheetListState
        // A failed refresh takes nothing from what there is to search.
        query={options.length > 0 ? { ...chart, error: null } : chart}
        hasRows={found.length > 0}
        isLoading={chart.isPending}
        empty={<NoAccounts isSearch={search !== ""} />}
      >
        <BottomSheetFlatList
          data={found}
          keyExtractor={({ id }) => id}
          renderItem={({ item, index }) => (
            <CounterAccountRow
              account={item}
              isSelected={item.id === selectedId}
              isLast={index === found.length - 1}
              onPress={() => onSelect(item)}
            />
          )}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={{ paddingHorizontal: 12, paddingBottom: bottomInset + 16 }}
        />
      </SheetListState>
    </View>
  );
}

type CounterAccountRowProps = {
  account: CounterAccountOption;
  isSelected: boolean;
  isLast: boolean;
  onPress: () => void;
};

function CounterAccountRow({ account, isSelected, isLast, onPress }: CounterAccountRowProps) {
  const { colors } = useTheme();
  const { name, code, parentName } = account;
  return (
    <FinanceListRow
      title={name}
      subtitle={[toPersianNumber(code), parentName].filter(Boolean).join(" · ")}
      leadingIcon={BookOpen}
      trailing={isSelected ? <Icon as={Check} color="accentSoftForeground" /> : undefined}
      showChevron={false}
      separator={!isLast}
      accessibilityLabel={isSelected ? `${name}، انتخاب‌شده` : name}
      onPress={onPress}
      style={isSelected && { backgroundColor: colors.accentSoft }}
    />
  );
}

function NoAccounts({ isSearch }: { isSearch: boolean }) {
  return isSearch ? (
    <FinanceEmpty
      icon={BookOpen}
      title="حسابی با این نام نیست"
      description="بخشی از کد یا نام حساب را بنویسید."
    />
  ) : (
    <FinanceEmpty
      icon={BookOpen}
      title="حساب معینی برای انتخاب نیست"
      description="حساب‌های معین را از پنل مدیریت فروشگاه تعریف کنید."
    />
  );
}
