import { formatCurrencyAmount } from "@/domain/money/format";
import { convertEnglishToPersian } from "@/domain/text/digits";

/** Formats an amount in the currency that the card specifies, without converting it. */
export const formatPrice = (amount: unknown, symbol?: unknown, code?: unknown): string =>
  formatCurrencyAmount(
    amount as number,
    { code: String(code ?? ""), symbol: symbol ? String(symbol) : null },
    { fallback: "۰" },
  );

export const toPersianNumber = (value: unknown): string =>
  value === undefined || value === null ? "۰" : convertEnglishToPersian(String(value));
