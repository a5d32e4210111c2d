import { createContext, type ReactNode, useContext } from "react";
import { SheetScope } from "@/ui/sheet/sheet-scope";

/** Null while the currency is loading; undefined means the business currency. */
type ScopeCurrency = string | null | undefined;

const ScopeCurrency = createContext<ScopeCurrency>(undefined);

/** The currency that the nearest `MoneyScope` sets. */
export const useScopeCurrency = () => useContext(ScopeCurrency);

/** Sets the currency of all amounts and money fields inside, including those in sheets that are opened from there. */
export function MoneyScope({ currency, children }: { currency: ScopeCurrency; children: ReactNode }) {
  const inSheet = (content: ReactNode) => <MoneyScope currency={currency}>{content}</MoneyScope>;
  return (
    <ScopeCurrency value={currency}>
      <SheetScope value={inSheet}>{children}</SheetScope>
    </ScopeCurrency>
  );
}
