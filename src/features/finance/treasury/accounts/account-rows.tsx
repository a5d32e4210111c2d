import { parseMoney } from "@/domain/accounting/money-values";
import type { MoneyAccount } from "@/domain/accounting/records";
import { accountIcon } from "../../kit/account-icon";
import { FinanceListRow } from "../../kit/list-row";

type AccountRowProps = {
  account: MoneyAccount;
  onOpen: (account: MoneyAccount) => void;
  separator: boolean;
};

/** A row for a cash box, bank account or petty cash, with its balance. */
export function AccountRow({ account, onOpen, separator }: AccountRowProps) {
  const { name, type, balance, allowNegative } = account;
  const isNegative = parseMoney(balance) < 0;
  return (
    <FinanceListRow
      title={name}
      subtitle={detailsOf(account)}
      wraps
      leadingIcon={accountIcon(type)}
      amount={balance ?? null}
      amountTone={isNegative ? "out" : "plain"}
      amountCaption={isNegative && !allowNegative ? "مانده منفی" : null}
      separator={separator}
      onPress={() => onOpen(account)}
      accessibilityLabel={`${name}، گردش حساب`}
    />
  );
}

/** Returns a bank account's bank and number, or another account's type. Leaves out details that equal the name. */
function detailsOf({ name, type, typeLabel, bankName, accountNumber }: MoneyAccount): string {
  const details = type === "BANK" ? [bankName, accountNumber] : [typeLabel];
  return details.filter((detail) => detail && detail !== name).join(" · ");
}

/** A row for a clearing account, with the money in it that has not reached the bank yet. */
export function ClearingRow({ account, onOpen, separator }: AccountRowProps) {
  const { name, type, typeLabel, unsettledAmount, balance } = account;
  return (
    <FinanceListRow
      title={name}
      subtitle={typeLabel}
      leadingIcon={accountIcon(type)}
      amount={unsettledAmount ?? balance ?? null}
      amountTone="neutral"
      amountCaption="تسویه‌نشده"
      separator={separator}
      onPress={() => onOpen(account)}
      accessibilityLabel={`${name}، گردش حساب`}
    />
  );
}
