import { createContext, type ReactNode, useContext } from "react";
import { useSalePricing } from "./use-sale-pricing";

const SalePricingContext = createContext<ReturnType<typeof useSalePricing> | null>(null);

/** Shares one price among the steps of a sale: earlier steps stay mounted, and each would send its own request. */
export function SalePricingProvider({ children }: { children: ReactNode }) {
  return <SalePricingContext value={useSalePricing()}>{children}</SalePricingContext>;
}

/** Returns the shared price and totals of the sale in progress. */
export function useSharedSalePricing() {
  const pricing = useContext(SalePricingContext);
  if (!pricing) throw new Error("the sale's steps stand inside SalePricingProvider");
  return pricing;
}
