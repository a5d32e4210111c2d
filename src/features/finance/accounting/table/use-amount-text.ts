import { useCallback } from "react";
import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import { usePriceFormatter } from "@/money/price-formatter";

export const NO_AMOUNT = "—";
const LEFT_TO_RIGHT_MARK = "\u200e";

/** Amounts as a table writes them: without currency, and without a sign unless it is asked for. */
export function useAccountingAmountText() {
  const { formatPrice, businessCurrencySymbol: currency } = usePriceFormatter();
  const format = useCallback(
    (value: FinanceMoneyValue, { signed = false } = {}) => {
      const amount = parseMoney(value);
      if (amount === 0) return NO_AMOUNT;
      const digits = formatPrice(Math.abs(amount), undefined, {
        withSymbol: false,
        maximumFractionDigits: 0,
      });
      return signed && amount < 0 ? `−${LEFT_TO_RIGHT_MARK}${digits}` : digits;
    },
    [formatPrice],
  );
  return { format, currency };
}
