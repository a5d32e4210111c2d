import { createContext, type ReactNode, useContext } from "react";
import { SheetScope } from "@/ui/sheet/sheet-scope";

/** Null while the currency is loading; undefined means the business currency. */
type ScopeCurrency = string | null | undefined;

const ScopeCurrency = createContext<ScopeCurrency>(undefined);

export const useScopeCurrency = () => useContext(ScopeCurrency);

/** Replaces the business currency for the amounts and money fields inside, also in sheets opened from there. */
export function MoneyScope({ currency, children }: { currency: ScopeCurrency; children: ReactNode }) {
  const inSheet = (content: ReactNode) => <MoneyScope currency={currency}>{content}</MoneyScope>;
  return (
    <ScopeCurrency value={currency}>
      <SheetScope value={inSheet}>{children}</SheetScope>
    </ScopeCurrency>
  );
}
