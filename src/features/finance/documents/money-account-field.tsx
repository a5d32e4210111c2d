import type { MoneyAccount } from "@/domain/accounting/records";
import { accountIcon } from "../kit/account-icon";
import { RecordPickerField } from "../kit/record-picker-field";
import type { useMoneyAccounts } from "../treasury/accounts/api";

type MoneyAccountFieldProps = {
  account: MoneyAccount | null | undefined;
  /** The query for all accounts. If it has failed, a tap on the field retries it. */
  query: Pick<ReturnType<typeof useMoneyAccounts>, "isPending" | "isLoadingError" | "refetch">;
  onOpen: () => void;
  accessibilityLabel: string;
  placeholder?: string;
  invalid?: boolean;
  disabled?: boolean;
};

/** A form field for a cash or bank account. The form itself shows the picker when `onOpen` is called. */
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
