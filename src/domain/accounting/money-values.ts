import { toLatinDigits } from "../text/digits";
import type { MoneyValue } from "./records";

export type FinanceMoneyValue = MoneyValue | null | undefined;
/** "in" and "out" have their own color and sign, "neutral" is muted, "plain" has the normal text color. */
export type AmountTone = "in" | "out" | "neutral" | "plain";
export type CompactMoney = { value: number; scale: string; negative: boolean };

const DECIMAL = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;

const SCALES = [
  { factor: 1e12, word: "هزار میلیارد" },
  { factor: 1e9, word: "میلیارد" },
  { factor: 1e6, word: "میلیون" },
];
/** From this fraction of a scale's `factor`, amounts round up to 1: 999,950,000 is "1 billion", not "1,000 million". */
const ROUNDS_UP = 0.99995;

/** Reads an amount from the service. Returns NaN, not 0, if it is missing or unreadable. */
export function parseMoney(value: FinanceMoneyValue): number {
  if (value === null || value === undefined) return Number.NaN;
  const text = typeof value === "string" ? withPlainSigns(value) : null;
  if (text !== null && !DECIMAL.test(text)) return Number.NaN;
  const number = Number(text ?? value);
  return Number.isFinite(number) ? number : Number.NaN;
}

export function isMoneyValue(value: FinanceMoneyValue): boolean {
  return !Number.isNaN(parseMoney(value));
}

function withPlainSigns(text: string): string {
  return toLatinDigits(text)
    .replace(/٫/g, ".")
    .replace(/[−–]/g, "-")
    .replace(/[,٬،\s]/g, "");
}

export function moneyTone(value: FinanceMoneyValue): AmountTone {
  const amount = parseMoney(value);
  if (amount > 0) return "in";
  return amount < 0 ? "out" : "neutral";
}

/** For the balance of a party: positive if the party owes the shop. */
export const partyBalanceTone = moneyTone;

/** Returns an empty string for a balance that cannot be read. */
export function partyBalanceLabel(net: FinanceMoneyValue): string {
  const amount = parseMoney(net);
  if (amount === 0) return "تسویه";
  if (amount > 0) return "طلب";
  return amount < 0 ? "بدهی" : "";
}

/** Abbreviates an amount: its absolute value in the largest scale that fits, with at most one decimal. */
export function compactMoney(value: FinanceMoneyValue): CompactMoney {
  const amount = parseMoney(value);
  const size = Math.abs(amount);
  const negative = amount < 0;
  const scale = SCALES.find(({ factor }) => size >= factor * ROUNDS_UP);
  return scale
    ? { value: Math.round((size / scale.factor) * 10) / 10, scale: scale.word, negative }
    : { value: Math.round(size), scale: "", negative };
}
