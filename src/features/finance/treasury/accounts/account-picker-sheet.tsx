import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import Check from "lucide-react-native/icons/check";
import Landmark from "lucide-react-native/icons/landmark";
import { ActivityIndicator } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { parseMoney } from "@/domain/accounting/money-values";
import type { MoneyAccount, MoneyAccountType } from "@/domain/accounting/records";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { useTheme } from "@/ui/theme/use-theme";
import { accountIcon } from "../../kit/account-icon";
import { FinanceSheet } from "../../kit/finance-sheet";
import { FinanceListRow } from "../../kit/list-row";
import { FinanceQueryState } from "../../kit/query-state";
import { FinanceEmpty } from "../../kit/state-panels";
import { useMoneyAccounts } from "./api";

type AccountPickerProps = {
  onSelect: (account: MoneyAccount) => void;
  selectedId?: string | null;
  types?: readonly MoneyAccountType[];
  showBalances?: boolean;
};

type AccountPickerSheetProps = AccountPickerProps & { isOpen: boolean; onClose: () => void; title?: string };

const CASH_AND_BANK: readonly MoneyAccountType[] = ["CASHBOX", "BANK", "PETTY_CASH"];

/** Picks the account that money comes from or goes to. The choice itself stays with the caller. */
export function AccountPickerSheet({
  isOpen,
  onClose,
  title = "انتخاب صندوق یا بانک",
  onSelect,
  ...picker
}: AccountPickerSheetProps) {
  return (
    <FinanceSheet isOpen={isOpen} onClose={onClose} title={title}>
      <AccountPicker
        {...picker}
        onSelect={(account) => {
          onSelect(account);
          onClose();
        }}
      />
    </FinanceSheet>
  );
}

function AccountPicker({
  onSelect,
  selectedId,
  types = CASH_AND_BANK,
  showBalances = true,
}: AccountPickerProps) {
  const { colors } = useTheme();
  const bottomInset = useSafeAreaInsets().bottom;
  // The sheet builds its content at every opening: while it is closed nothing is asked for.
  const query = useMoneyAccounts();
  const offered = query.accounts.filter(({ type }) => types.includes(type));
  return (
    <FinanceQueryState
      isPending={query.isPending}
      error={query.accounts.length > 0 ? null : query.error}
      hasData={offered.length > 0}
      onRetry={query.refetch}
      retrying={query.isRefetching}
      loading={<ActivityIndicator color={colors.accent} style={{ paddingVertical: 40 }} />}
      empty={
        <FinanceEmpty
          icon={Landmark}
          title="حسابی پیدا نشد"
          description="صندوق و حساب‌های بانکی را از پنل مدیریت فروشگاه تعریف کنید."
        />
      }
    >
      <BottomSheetFlatList
        data={offered}
        keyExtractor={({ id }) => id}
        renderItem={({ item, index }) => (
          <AccountChoice
            account={item}
            isSelected={item.id === selectedId}
            isLast={index === offered.length - 1}
            showBalance={showBalances}
            onPress={() => {
              haptic.selection();
              onSelect(item);
            }}
          />
        )}
        contentContainerStyle={{ paddingHorizontal: 12, paddingBottom: bottomInset + 16 }}
      />
    </FinanceQueryState>
  );
}

type AccountChoiceProps = {
  account: MoneyAccount;
  isSelected: boolean;
  isLast: boolean;
  showBalance: boolean;
  onPress: () => void;
};

function AccountChoice({ account, isSelected, isLast, showBalance, onPress }: AccountChoiceProps) {
  const { colors } = useTheme();
  const { name, type, typeLabel, bankName, balance } = account;
  return (
    <FinanceListRow
      title={name}
      subtitle={[typeLabel, bankName].filter(Boolean).join(" · ")}
      leadingIcon={accountIcon(type)}
      amount={showBalance ? (balance ?? null) : undefined}
      amountTone={parseMoney(balance) < 0 ? "out" : "plain"}
      trailing={isSelected ? <Icon as={Check} color="accentSoftForeground" /> : undefined}
      showChevron={false}
      separator={!isLast}
      onPress={onPress}
      accessibilityLabel={isSelected ? `${name}، انتخاب‌شده` : name}
      style={isSelected && { backgroundColor: colors.accentSoft }}
    />
  );
}
