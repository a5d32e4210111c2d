import type { MoneyAccount, OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { Note } from "./order-widgets";

type AccountPillsProps = {
  accounts: readonly Pick<MoneyAccount, "id" | "name">[];
  /** Empty if none is selected. */
  selectedId: string;
  onSelect: (accountId: string) => void;
  accessibilityLabel: string;
};

export function AccountPills({ accounts, selectedId, onSelect, accessibilityLabel }: AccountPillsProps) {
  if (accounts.length === 0) return null;
  return (
    <RecordChoiceChips
      accessibilityLabel={accessibilityLabel}
      options={accounts.map(({ id, name }) => ({ value: id, label: name }))}
      value={selectedId}
      onChange={onSelect}
    />
  );
}

type CourierAccountPillsProps = {
  order: OnlineOrderDetail;
  accountId: string;
  onSelect: (accountId: string) => void;
};

/** Lets the user choose the account for money that a courier has collected but not yet handed over to the shop. */
export function CourierAccountPills({ order, accountId, onSelect }: CourierAccountPillsProps) {
  if (order.courierAccounts.length === 0) {
    return (
      <Note tone="warning">
        حساب «واسط پیک» فعالی در دسترس شما نیست؛ از پنل در «حساب‌های وجه» آن را بسازید یا فعال کنید.
      </Note>
    );
  }
  return (
    <AccountPills
      accessibilityLabel="حساب واسط پیک"
      accounts={order.courierAccounts}
      selectedId={accountId}
      onSelect={onSelect}
    />
  );
}
