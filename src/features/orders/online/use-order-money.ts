import { scaledText } from "@/domain/orders/online-order";
import { usePriceFormatter } from "@/money/price-formatter";

/** Writes the amounts of an order: as the service sends them, or as they are reckoned with here. */
export function useOrderMoney({ currency }: { currency: string }) {
  const { formatPrice } = usePriceFormatter();
  return (amount: string | bigint) =>
    formatPrice(typeof amount === "bigint" ? scaledText(amount) : amount, currency);
}

export type OrderMoney = ReturnType<typeof useOrderMoney>;
