import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import Check from "lucide-react-native/icons/check";
import Clock from "lucide-react-native/icons/clock";
import Receipt from "lucide-react-native/icons/receipt";
import Sparkles from "lucide-react-native/icons/sparkles";
import { useMemo, useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { SheetSearch } from "@/ui/sheet/sheet-search";
import { useTheme } from "@/ui/theme/use-theme";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { FinanceSheet } from "../kit/finance-sheet";
import { FinanceListRow } from "../kit/list-row";
import { SheetListState } from "../kit/sheet-list-state";
import { FinanceEmpty } from "../kit/state-panels";
import { type ExpenseAccount, type ExpenseSuggestion, useExpenseAccounts } from "./api";
import { type ExpenseAccountRow, expenseAccountRows, rememberExpenseAccount } from "./expense-account-rows";

type ExpenseAccountPickerProps = {
  onSelect: (account: ExpenseAccount) => void;
  selectedId?: string | null;
  suggestion?: ExpenseSuggestion | null;
};

type ExpenseAccountPickerSheetProps = ExpenseAccountPickerProps & {
  isOpen: boolean;
  onClose: () => void;
  title?: string;
};

/** Picks what an expense was for. */
export function ExpenseAccountPickerSheet({
  isOpen,
  onClose,
  title = "نوع هزینه",
  onSelect,
  ...picker
}: ExpenseAccountPickerSheetProps) {
  return (
    <FinanceSheet isOpen={isOpen} onClose={onClose} title={title}>
      <ExpenseAccountPicker
        {...picker}
        onSelect={(account) => {
          haptic.selection();
          rememberExpenseAccount(account.id);
          onSelect(account);
          onClose();
        }}
      />
    </FinanceSheet>
  );
}

// The sheet builds its content at every opening: the search begins empty, and nothing is asked for while it is closed.
function ExpenseAccountPicker({ onSelect, selectedId, suggestion }: ExpenseAccountPickerProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  const [text, setText] = useState("");
  const typed = text.trim();
  const search = useDebouncedValue(typed);
  const query = useExpenseAccounts(search);
  const rows = useMemo(
    () => expenseAccountRows(query.data ?? [], search, suggestion),
    [query.data, search, suggestion],
  );
  return (
    <View className="flex-1">
      <SheetSearch
        value={text}
        onChange={setText}
        placeholder="جستجوی نوع هزینه"
        accessibilityLabel="جستجوی نوع هزینه"
      />
      <SheetListState
        query={query}
        hasRows={rows.length > 0}
        isLoading={query.isPending || query.isFetching || typed !== search}
        empty={<NoAccounts isSearch={search !== ""} />}
      >
        <BottomSheetFlatList
          data={rows}
          keyExtractor={({ account }) => account.id}
          renderItem={({ item, index }) => (
            <AccountRow
              row={item}
              isSelected={item.account.id === selectedId}
              isLast={index === rows.length - 1}
              onPress={() => onSelect(item.account)}
            />
          )}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={{ paddingHorizontal: 12, paddingBottom: bottomInset + 16 }}
        />
      </SheetListState>
    </View>
  );
}

const BADGE = {
  suggested: { icon: Sparkles, label: "پیشنهاد" },
  recent: { icon: Clock, label: "اخیر" },
};

type AccountRowProps = { row: ExpenseAccountRow; isSelected: boolean; isLast: boolean; onPress: () => void };

function AccountRow({ row: { account, badge }, isSelected, isLast, onPress }: AccountRowProps) {
  const { colors } = useTheme();
  const { icon, label } = badge ? BADGE[badge] : { icon: Receipt, label: null };
  return (
    <FinanceListRow
      title={account.name}
      subtitle={[label, account.generalName].filter(Boolean).join(" · ")}
      leadingIcon={icon}
      trailing={isSelected ? <Icon as={Check} color="accentSoftForeground" /> : undefined}
      showChevron={false}
      separator={!isLast}
      accessibilityLabel={[account.name, label, isSelected && "انتخاب‌شده"].filter(Boolean).join("، ")}
      onPress={onPress}
      style={isSelected && { backgroundColor: colors.accentSoft }}
    />
  );
}

function NoAccounts({ isSearch }: { isSearch: boolean }) {
  return isSearch ? (
    <FinanceEmpty
      icon={Receipt}
      title="نوع هزینه‌ای با این نام نیست"
      description="کلمهٔ کوتاه‌تری بنویسید، مثل «اجاره» یا «حمل»."
    />
  ) : (
    <FinanceEmpty
      icon={Receipt}
      title="سرفصل هزینه‌ای تعریف نشده است"
      description="سرفصل‌های هزینه را از پنل مدیریت فروشگاه تعریف کنید."
    />
  );
}
