import { ActivityIndicator } from "react-native";
import type { MoneyAccountType } from "@/domain/accounting/records";
import { useTheme } from "@/ui/theme/use-theme";
import { CASH_AND_BANK_TYPES, useMoneyAccounts } from "../../treasury/accounts/api";
import { accountIcon } from "../account-icon";
import { FilterChip, FilterChipGroup, FinanceFilterSection } from "./filter-section";

type AccountFilterProps = {
  /** Empty for all accounts. */
  value: string;
  onChange: (accountId: string) => void;
  title?: string;
  types?: readonly MoneyAccountType[];
};

export function AccountFilter({
  value,
  onChange,
  title = "صندوق یا بانک",
  types = CASH_AND_BANK_TYPES,
}: AccountFilterProps) {
  const { colors } = useTheme();
  const { accounts: all, isPending } = useMoneyAccounts();
  const accounts = all.filter(({ type }) => types.includes(type));
  return (
    <FinanceFilterSection title={title}>
      {isPending && accounts.length === 0 ? (
        <ActivityIndicator size="small" color={colors.accent} style={AT_THE_RIGHT} />
      ) : (
        <FilterChipGroup title={title} isRadio>
          <FilterChip role="radio" label="همه حساب‌ها" selected={value === ""} onPress={() => onChange("")} />
          {accounts.map(({ id, name, type }) => (
            <FilterChip
              key={id}
              role="radio"
              label={name}
              icon={accountIcon(type)}
              selected={value === id}
              onPress={() => onChange(id)}
            />
          ))}
        </FilterChipGroup>
      )}
    </FinanceFilterSection>
  );
}

/** The text of the chip for the chosen account, or undefined if none is chosen. */
export function useAccountFilterLabel(accountId: string): string | undefined {
  const { accounts } = useMoneyAccounts({ enabled: accountId !== "" });
  if (!accountId) return undefined;
  return accounts.find(({ id }) => id === accountId)?.name ?? "حساب انتخاب‌شده";
}

const AT_THE_RIGHT = { alignSelf: "flex-end" } as const;
