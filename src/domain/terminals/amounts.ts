import { toBoundaryDecimal } from "../money/boundary";
import { toLatinDigits } from "../text/digits";

/**
 * Converts an amount in the checkout's currency to rials. Throws if the amount is invalid, or if the result is not a
 * positive whole number.
 */
export function terminalAmountRial(amount: string, currencyCode: string) {
  const text = toLatinDigits(amount);
  if (/^\d+(\.\d{1,2})?$/.test(text)) {
    const rial = Number(rialText(text, currencyCode));
    if (Number.isSafeInteger(rial) && rial > 0) return rial;
  }
  throw new Error("BANK_TERMINAL_INVALID_AMOUNT");
}

function rialText(amount: string, currencyCode: string) {
  try {
    return toBoundaryDecimal(amount, currencyCode, "IRR", { decimals: 0 });
  } catch {
    return "";
  }
}

export function terminalRialToCheckoutAmount(rial: number, currencyCode: string) {
  if (currencyCode !== "TMN" || !Number.isFinite(rial)) return rial;
  return Number(toBoundaryDecimal(rial, "IRR", "TMN"));
}

/**
 * Adds decimal strings exactly, as integers. With floating-point numbers, a rounding error could remain after full
 * payment, and the checkout would never close.
 */
export function sumOfAmounts(amounts: readonly string[]) {
  const decimals = Math.max(0, ...amounts.map((text) => text.split(".")[1]?.length ?? 0));
  const scaled = (text: string) => {
    const [whole, fraction = ""] = text.split(".");
    return BigInt(whole + fraction.padEnd(decimals, "0"));
  };
  const sum = amounts.reduce((total, amount) => total + scaled(amount), BigInt(0));
  return Number(`${sum}e-${decimals}`);
}

/** Returns the total minus the paid amounts; negative if more was paid. */
export const remainingAmount = (total: string, paid: readonly string[]) =>
  sumOfAmounts([total, ...paid.map((amount) => `-${amount}`)]);
