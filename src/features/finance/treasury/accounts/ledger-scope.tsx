import { type ReactNode, useEffect, useRef } from "react";
import { useBusinessId } from "@/core/session/business-store";
import { useLedgerCurrency } from "@/money/ledger-currency";
import { MoneyScope } from "@/money/money-scope";
import { usePriceFormatter } from "@/money/price-formatter";
import { Toast } from "@/ui/toast";
import { useMoneyAccounts } from "./api";

/** All amounts inside stand in the currency of the books; where nobody names it, in that of the business. */
export function LedgerScope({ children }: { children: ReactNode }) {
  const businessId = useBusinessId();
  const known = useLedgerCurrency();
  const { isFetching, isFetched } = useMoneyAccounts({ enabled: known === undefined });
  return (
    // Only the first answer is waited for: what is being typed must outlive the later ones.
    <MoneyScope currency={known ?? (isFetching && !isFetched ? null : known)}>
      <NewUnitNotice key={businessId} />
      {children}
    </MoneyScope>
  );
}

/** An amount that was typed under one currency must not stand under another unnoticed. */
function NewUnitNotice() {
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
