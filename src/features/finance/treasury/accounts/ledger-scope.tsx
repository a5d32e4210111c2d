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
    // Null disables money fields, so it must not be set during a refetch, which would interrupt the user's typing.
    <MoneyScope currency={known ?? (isFetching && !isFetched ? null : known)}>
      <CurrencyChangeNotice key={businessId} />
      {children}
    </MoneyScope>
  );
}

/** Warns the user when the currency changes: an amount that was already typed now counts in the new currency. */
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
