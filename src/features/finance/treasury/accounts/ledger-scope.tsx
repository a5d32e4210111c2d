import { type ReactNode, useEffect, useRef } from "react";
import { useBusinessId } from "@/core/session/business-store";
import { useLedgerCurrency } from "@/money/ledger-currency";
import { MoneyScope } from "@/money/money-scope";
import { usePriceFormatter } from "@/money/price-formatter";
import { Toast } from "@/ui/toast";
import { useMoneyAccounts } from "./api";

/** Shows the amounts in `children` in the currency of the shop's accounting, or the business currency if unknown. */
export function LedgerScope({ children }: { children: ReactNode }) {
  const businessId = useBusinessId();
  const known = useLedgerCurrency();
  const { isFetching, isFetched } = useMoneyAccounts({ enabled: known === undefined });
  return (
    // `null` disables money fields while the currency loads for the first time. A refetch must not disable them,
    // because the user may be typing.
    <MoneyScope currency={known ?? (isFetching && !isFetched ? null : known)}>
      <CurrencyChangeNotice key={businessId} />
      {children}
    </MoneyScope>
  );
}

/** Warns the user when the currency changes, because amounts already typed in a form are not converted to it. */
function CurrencyChangeNotice() {
  const { moneyReady, businessCurrencyCode, businessCurrencySymbol: label } = usePriceFormatter();
  const code = moneyReady ? businessCurrencyCode : null;
  const before = useRef(code);
  useEffect(() => {
    if (!code || code === before.current) return;
    if (before.current)
      Toast.show({
        type: "warning",
        text1: `مبلغ‌های بخش مالی به ${label} است`,
        text2: "اگر مبلغی نوشته‌اید، پیش از ثبت آن را دوباره بررسی کنید.",
      });
    before.current = code;
  }, [code, label]);
  return null;
}
