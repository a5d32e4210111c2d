import type { ReactNode } from "react";
import { useBusinessId } from "@/core/session/business-store";
import { useRestored } from "@/core/storage";
import { MoneyScope } from "@/money/money-scope";
import { useLedgerCurrencies } from "../../core/ledger-currency";
import { useMoneyAccounts } from "./api";

type LedgerScopeProps = {
  children: ReactNode /** Where the phone does not know the currency yet. */;
  asks?: boolean;
};

/** All amounts inside stand in the currency of the books; where nobody names it, in that of the business. */
export function LedgerScope({ children, asks = true }: LedgerScopeProps) {
  const businessId = useBusinessId();
  const isRestored = useRestored(useLedgerCurrencies);
  const known = useLedgerCurrencies((kept) => (businessId ? kept[businessId] : undefined));
  const { isLoading } = useMoneyAccounts({ enabled: asks && isRestored && !known });
  return (
    <MoneyScope currency={known ?? (isLoading || !isRestored ? null : undefined)}>{children}</MoneyScope>
  );
}
