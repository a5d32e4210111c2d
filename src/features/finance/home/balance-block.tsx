/*
 * Shows the combined cash and bank balance with a breakdown below it. `BalanceBlock` first settles
 * which state the query is in: no accounts, failed, loading or loaded. Only loaded data reaches
 * `BalanceChips`, which splits the total by account type and adds the money still in transit.
 */
import Wallet from "lucide-react-native/icons/wallet";
import { View } from "react-native";
import type { MoneyAccount, MoneyAccountType } from "@/domain/accounting/records";
import { sumOf } from "@/domain/money/reckon";
import { Bar } from "@/ui/list/skeleton";
import { FinanceChip, FinanceHero } from "../kit/hero";
import { FinanceInlineRetry, hasFailed } from "../kit/inline-retry";
import { FinanceEmpty } from "../kit/state-panels";
import type { FinanceHome } from "./use-finance-home";

/**
 * The order here is the order of the chips, and the loading state draws one bar for each entry.
 */
const GROUPS: readonly { label: string; type: MoneyAccountType }[] = [
  { label: "صندوق", type: "CASHBOX" },
  { label: "بانک", type: "BANK" },
  { label: "تنخواه", type: "PETTY_CASH" },
];

/** Shows the shop's money in cash and in the bank, and amounts that are not settled yet, such as card payments. */
export function BalanceBlock({ money }: { money: FinanceHome["money"] }) {
  // `isSuccess` is needed here: an empty list before the data arrives must not tell the user that
  // the shop has no accounts.
  if (money.isSuccess && money.accounts.length === 0) {
    return (
      <FinanceEmpty
        icon={Wallet}
        title="هنوز صندوق یا حساب بانکی ندارید"
        description="برای شروع، در پنل مدیریت وب یک صندوق یا حساب بانکی تعریف کنید. بعد از آن موجودی، دریافت‌ها، پرداخت‌ها و هزینه‌ها اینجا دیده می‌شوند."
      />
    );
  }
  if (hasFailed(money)) {
    return <FinanceInlineRetry query={money} message="موجودی نقد و بانک بارگذاری نشد" className="mx-4" />;
  }
  return (
    <FinanceHero label="موجودی نقد و بانک" value={money.cashAndBankTotal} loading={money.isPending}>
      {money.isPending ? (
        <View className="flex-row-reverse flex-wrap gap-2 pt-2">
          {GROUPS.map(({ type }) => (
            <Bar key={type} className="h-8 w-36 rounded-xl" />
          ))}
        </View>
      ) : (
        <BalanceChips cashAndBank={money.cashAndBank} clearing={money.clearing} />
      )}
    </FinanceHero>
  );
}

type BalanceChipsProps = { cashAndBank: readonly MoneyAccount[]; clearing: readonly MoneyAccount[] };

function BalanceChips({ cashAndBank, clearing }: BalanceChipsProps) {
  // Types without accounts are dropped. With two bank accounts and one cashbox, two chips remain,
  // and the bank chip shows the sum of both balances.
  const groups = GROUPS.map(({ label, type }) => ({
    label,
    accounts: cashAndBank.filter((account) => account.type === type),
  })).filter(({ accounts }) => accounts.length > 0);
  // `??` falls back to the balance only when `unsettledAmount` is null or undefined; an amount of
  // 0 counts as 0. For example, an unsettled 300 plus an account without that value and a balance
  // of 200 gives 500.
  const inTransit = sumOf(clearing.map(({ unsettledAmount, balance }) => unsettledAmount ?? balance));
  // The chip of a single group would only repeat the total above it.
  const shown = groups.length > 1 ? groups : [];
  if (shown.length === 0 && inTransit === 0) return null;
  return (
    <View className="flex-row-reverse flex-wrap gap-2 pt-2">
      {shown.map(({ label, accounts }) => (
        <FinanceChip key={label} label={label} value={sumOf(accounts.map(({ balance }) => balance))} />
      ))}
      {inTransit === 0 ? null : <FinanceChip label="در راه" value={inTransit} muted />}
    </View>
  );
}
