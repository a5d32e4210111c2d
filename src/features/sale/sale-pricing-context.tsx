import { createContext, type ReactNode, useContext } from "react";
import { useSalePricing } from "./use-sale-pricing";

const SalePricingContext = createContext<ReturnType<typeof useSalePricing> | null>(null);

/** Steps that lie under the one on top stay mounted: one price for all of them saves the service the same question. */
export function SalePricingProvider({ children }: { children: ReactNode }) {
  return <SalePricingContext value={useSalePricing()}>{children}</SalePricingContext>;
}

/** The price of the sale in progress, for its steps. */
export function useSharedSalePricing() {
  const pricing = useContext(SalePricingContext);
  if (!pricing) throw new Error("the sale's steps stand inside SalePricingProvider");
  return pricing;
}
