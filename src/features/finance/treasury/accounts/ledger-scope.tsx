import { type ReactNode, useEffect, useRef } from "react";
import { useBusinessId } from "@/core/session/business-store";
import { useRestored } from "@/core/storage";
import { useLedgerCurrencies } from "@/money/ledger-currency";
import { useMoneyDisplay } from "@/money/money-display";
import { MoneyScope } from "@/money/money-scope";
import { Toast } from "@/ui/toast";
import { useMoneyAccounts } from "./api";

type LedgerScopeProps = {
  children: ReactNode;
  /** Where the phone does not know the currency yet. */
  asks?: boolean;
};

/** All amounts inside stand in the currency of the books; where nobody names it, in that of the business. */
export function LedgerScope({ children, asks = true }: LedgerScopeProps) {
  const businessId = useBusinessId();
  const isRestored = useRestored(useLedgerCurrencies);
  const known = useLedgerCurrencies((kept) => (businessId ? kept[businessId] : undefined));
  const { isFetching } = useMoneyAccounts({ enabled: asks && isRestored && !known });
  return (
    <MoneyScope currency={known ?? (isFetching || !isRestored ? null : undefined)}>
      {asks ? <NewUnitNotice key={businessId} /> : null}
      {children}
    </MoneyScope>
  );
}

/** An amount that was typed under one currency must not stand under another unnoticed. */
function NewUnitNotice() {
  const { ready, resolve, labelOf } = useMoneyDisplay();
  const code = ready ? resolve().code : null;
  const label = labelOf();
  const before = useRef(code);
  useEffect(() => {
    if (!code || code === before.current) return;
    if (before.current)
      Toast.show({
        type: "warning",
        text1: `مبلغ‌های مالی به ${label} است`,
        text2: "اگر مبلغی نوشته‌اید، پیش از ثبت آن را دوباره ببینید.",
      });
    before.current = code;
  }, [code, label]);
  return null;
}
