import { toLatinDigits } from "../text/digits";
import type { MoneyValue } from "./records";

export type FinanceMoneyValue = MoneyValue | null | undefined;
/** "plain" is an amount without a direction. */
export type AmountTone = "in" | "out" | "neutral" | "plain";
export type CompactMoney = { value: number; scale: string; negative: boolean };

const DECIMAL = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;

const SCALES = [
  { factor: 1e12, word: "هزار میلیارد" },
  { factor: 1e9, word: "میلیارد" },
  { factor: 1e6, word: "میلیون" },
];
/** From here on an amount rounds up to the scale: 999,950,000 is one milliard, not a thousand millions. */
const ROUNDS_UP = 0.99995;

/** The service's amount as a number. What cannot be read is NaN: neither zero, nor above or below it. */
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

/** Above zero the party owes the shop. */
export const partyBalanceTone = moneyTone;

/** Nothing for a balance that cannot be read. */
export function partyBalanceLabel(net: FinanceMoneyValue): string {
  const amount = parseMoney(net);
  if (amount === 0) return "تسویه";
  if (amount > 0) return "طلب";
  return amount < 0 ? "بدهی" : "";
}

/** The size of the amount in its largest scale, with one decimal at most. */
export function compactMoney(value: FinanceMoneyValue): CompactMoney {
  const amount = parseMoney(value);
  const size = Math.abs(amount);
  const negative = amount < 0;
  const scale = SCALES.find(({ factor }) => size >= factor * ROUNDS_UP);
  return scale
    ? { value: Math.round((size / scale.factor) * 10) / 10, scale: scale.word, negative }
    : { value: Math.round(size), scale: "", negative };
}
