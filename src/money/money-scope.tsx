import { createContext, type ReactNode, useContext } from "react";
import { SheetScope } from "@/ui/sheet/sheet-scope";

/** Null while it is on its way; undefined where amounts stand in the currency of the business. */
type ScopeCurrency = string | null | undefined;

const ScopeCurrency = createContext<ScopeCurrency>(undefined);

/** The currency of the screens around it. */
export const useScopeCurrency = () => useContext(ScopeCurrency);

/** All amounts and money fields inside stand in this currency, those in its sheets too. */
export function MoneyScope({ currency, children }: { currency: ScopeCurrency; children: ReactNode }) {
  const inSheet = (content: ReactNode) => <MoneyScope currency={currency}>{content}</MoneyScope>;
  return (
    <ScopeCurrency value={currency}>
      <SheetScope value={inSheet}>{children}</SheetScope>
    </ScopeCurrency>
  );
}
