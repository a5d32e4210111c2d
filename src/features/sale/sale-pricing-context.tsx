import { createContext, type ReactNode, useContext } from "react";
import { useSalePricing } from "./use-sale-pricing";

const SalePricingContext = createContext<ReturnType<typeof useSalePricing> | null>(null);

/**
 * Lets all steps of a sale share one price. Earlier steps stay mounted, so otherwise each step would send its own price
 * requests.
 */
export function SalePricingProvider({ children }: { children: ReactNode }) {
  return <SalePricingContext value={useSalePricing()}>{children}</SalePricingContext>;
}

export function useSharedSalePricing() {
  const pricing = useContext(SalePricingContext);
  if (!pricing) throw new Error("the sale's steps stand inside SalePricingProvider");
  return pricing;
}
