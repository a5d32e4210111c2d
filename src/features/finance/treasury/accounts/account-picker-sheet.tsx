import Landmark from "lucide-react-native/icons/landmark";
import { parseMoney } from "@/domain/accounting/money-values";
import type { MoneyAccount, MoneyAccountType } from "@/domain/accounting/records";
import { accountIcon } from "../../kit/account-icon";
import { PickerFrame, PickerList, PickerRow, type PickerSheetProps } from "../../kit/picker";
import { FinanceEmpty } from "../../kit/state-panels";
import { CASH_AND_BANK_TYPES, useMoneyAccounts } from "./api";

type AccountPickerSheetProps = PickerSheetProps<MoneyAccount> & {
  types?: readonly MoneyAccountType[];
  showBalances?: boolean;
};

/** Lets the user pick one of the shop's money accounts, by default a bank account, cash box or petty cash. */
export function AccountPickerSheet(props: AccountPickerSheetProps) {
  const { title = "انتخاب صندوق یا بانک", selectedId, types, showBalances, ...sheet } = props;
  return (
    <PickerFrame {...sheet} title={title}>
      {(pick) => (
        <Accounts selectedId={selectedId} types={types} showBalances={showBalances} onSelect={pick} />
      )}
    </PickerFrame>
  );
}

type AccountsProps = Omit<AccountPickerSheetProps, "isOpen" | "onClose" | "title">;

function Accounts({ selectedId, types = CASH_AND_BANK_TYPES, showBalances = true, onSelect }: AccountsProps) {
  const query = useMoneyAccounts();
  return (
    <PickerList
      // If accounts are loaded but none has one of these types, show `empty`, not the error of a failed refetch.
      query={query.accounts.length > 0 ? { ...query, error: null } : query}
      rows={query.accounts.filter(({ type }) => types.includes(type))}
      keyOf={({ id }) => id}
      renderRow={(account, separator) => (
        <PickerRow
          title={account.name}
          subtitle={[!account.isActive && "غیرفعال", account.typeLabel, account.bankName]
            .filter(Boolean)
            .join(" · ")}
          leadingIcon={accountIcon(account.type)}
          amount={showBalances ? (account.balance ?? null) : undefined}
          amountTone={parseMoney(account.balance) < 0 ? "out" : "plain"}
          isSelected={account.id === selectedId}
          separator={separator}
          disabled={!account.isActive}
          onPress={() => onSelect(account)}
        />
      )}
      isLoading={query.isPending}
      empty={
        <FinanceEmpty
          icon={Landmark}
          title="حسابی پیدا نشد"
          description="صندوق و حساب‌های بانکی را از پنل مدیریت فروشگاه تعریف کنید."
        />
      }
    />
  );
}
