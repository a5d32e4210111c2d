import type { MoneyAccount } from "@/domain/accounting/records";
import { accountIcon } from "../kit/account-icon";
import { RecordPickerField } from "../kit/record-picker-field";
import type { useMoneyAccounts } from "../treasury/accounts/api";

type MoneyAccountFieldProps = {
  account: MoneyAccount | null | undefined;
  /** All accounts; after a failure a press reads them again. */
  query: Pick<ReturnType<typeof useMoneyAccounts>, "isPending" | "isLoadingError" | "refetch">;
  onOpen: () => void;
  accessibilityLabel: string;
  placeholder?: string;
  invalid?: boolean;
  disabled?: boolean;
};

/** The money account of a record form; its picker is the form's. */
export function MoneyAccountField({
  account,
  query: { isPending, isLoadingError, refetch },
  onOpen,
  placeholder = "انتخاب صندوق یا بانک",
  ...field
}: MoneyAccountFieldProps) {
  const { name, type, typeLabel, bankName } = account ?? {};
  return (
    <RecordPickerField
      {...field}
      icon={accountIcon(type)}
      value={name}
      detail={[typeLabel, bankName !== name && bankName].filter(Boolean).join(" · ")}
      placeholder={isPending ? "در حال بارگذاری…" : placeholder}
      onPress={() => (isLoadingError ? void refetch() : onOpen())}
    />
  );
}
