import { createContext, type ReactNode, useContext } from "react";
import { SheetScope } from "@/ui/sheet/sheet-scope";

const ScopeCurrency = createContext<string | null>(null);

/** The currency of the form around it; null where amounts stand in the currency of the business. */
export const useScopeCurrency = () => useContext(ScopeCurrency);

/** All amounts and money fields inside stand in this currency, those in its sheets too. */
export function MoneyScope({ currency, children }: { currency: string; children: ReactNode }) {
  const inSheet = (content: ReactNode) => <MoneyScope currency={currency}>{content}</MoneyScope>;
  return (
    <ScopeCurrency value={currency}>
      <SheetScope value={inSheet}>{children}</SheetScope>
    </ScopeCurrency>
  );
}
