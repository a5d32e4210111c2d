import { formatCurrencyAmount } from "@/domain/money/format";
import { convertEnglishToPersian } from "@/domain/text/digits";

/** In the currency that the card names: nothing is converted. */
export const formatPrice = (amount: unknown, symbol?: unknown, code?: unknown): string =>
  formatCurrencyAmount(
    amount as number,
    { code: String(code ?? ""), symbol: symbol ? String(symbol) : null },
    { fallback: "۰" },
  );

export const toPersianNumber = (value: unknown): string =>
  value === undefined || value === null ? "۰" : convertEnglishToPersian(String(value));
