import { toBoundaryDecimal } from "../money/boundary";
import { toLatinDigits } from "../text/digits";

/** The whole rials to ask the terminal for, from an amount in the checkout's currency. */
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
 * What is left of a total after the given parts, all decimal texts. Counted in whole units of the finest
 * decimal: with floating numbers a fully paid checkout would keep a crumb and never close.
 */
export function remainingAmount(total: string, paid: readonly string[]) {
  const decimals = Math.max(...[total, ...paid].map((text) => text.split(".")[1]?.length ?? 0));
  const scaled = (text: string) => {
    const [whole, fraction = ""] = text.split(".");
    return BigInt(whole + fraction.padEnd(decimals, "0"));
  };
  const rest = paid.reduce((left, part) => left - scaled(part), scaled(total));
  return Number(`${rest}e-${decimals}`);
}
