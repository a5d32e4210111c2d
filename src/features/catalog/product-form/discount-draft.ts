import { useEffect, useRef, useState } from "react";
import { discountAmountForPercent, resolveBaseDiscountPercent } from "@/domain/money/business-currency";
import { convertEnglishToPersian } from "@/domain/text/digits";
import {
  formatNumericDraft,
  type MoneyTextProblem,
  parseMoneyDraft,
  parseQuantityDraft,
  sanitizeNumericInput,
} from "@/domain/text/numeric-input";
import { roundToPrecision } from "@/money/money-display";

export type DiscountUnit = "percent" | "amount";

export const percentText = (percent: number) => (percent > 0 ? String(roundToPrecision(percent, 2)) : "");

/** Reads both "۱۲٫۵" and "۱۲/۵" as 12.5, like the input fields for quantities. */
export const readPercent = (text: string) => Number(parseQuantityDraft(text).draft) || 0;

export function amountText(percent: number, basePrice: number, precision: number): string {
  if (basePrice <= 0) return "";
  const amount = roundToPrecision(discountAmountForPercent(basePrice, percent), precision);
  return amount > 0 ? formatNumericDraft(String(amount)) : "";
}

type DiscountDraftOptions = {
  /** The discount, always as a percentage. */
  value: number;
  onValueChange: (percent: number) => void;
  basePrice: number;
  /** See `DiscountModeField`. */
  percentOnly?: boolean;
  precision: number;
  onInvalidChange?: (isInvalid: boolean) => void;
};

/**
 * The state of a discount input, in which the user types a percentage or an amount. The parent only receives the
 * percentage, which stays the same when the unit changes. When the price changes, the displayed amount is recalculated.
 * But if the user typed the amount before the price, the amount stays the same and the percentage is recalculated.
 */
export function useDiscountDraft(options: DiscountDraftOptions) {
  const { value, onValueChange, basePrice, percentOnly, precision, onInvalidChange } = options;
  const [unit, setUnit] = useState<DiscountUnit>("percent");
  const [entry, setEntry] = useState(() => percentText(value));
  /** Displayed instead of `entry`: invalid text, or an amount as it was typed, until the field is left. */
  const [typed, setTyped] = useState<string>();
  const [problem, setProblem] = useState<MoneyTextProblem>();
  const [isCapped, setIsCapped] = useState(false);
  const previousBasePrice = useRef(basePrice);
  /** True if the user typed the amount before the price. The amount then stays the same when the price changes. */
  const isBeforePrice = useRef(false);
  const isInvalid = useRef(false);
  /** The percentage last passed to `onValueChange`, until the parent passes it back as `value`. */
  const passed = useRef<number>(undefined);

  const reportInvalid = (invalid: boolean) => {
    if (isInvalid.current === invalid) return;
    isInvalid.current = invalid;
    onInvalidChange?.(invalid);
  };
  const latestReport = useRef(reportInvalid);
  useEffect(() => {
    latestReport.current = reportInvalid;
  });
  useEffect(() => () => latestReport.current(false), []);

  const textIn = (inUnit: DiscountUnit) =>
    inUnit === "percent" ? percentText(value) : amountText(value, basePrice, precision);
  const pass = (typedNumber: number) => {
    const { percent, capped } = resolveBaseDiscountPercent({ value: typedNumber, unit, basePrice });
    setIsCapped(capped);
    passed.current = percent;
    onValueChange(percent);
  };

  // After every render, checks whether the parent has changed the percentage or the price, and adjusts the discount.
  useEffect(() => {
    // The user switched to an amount, then removed the price. Without one, any amount would count as no discount.
    if (percentOnly && unit === "amount") return changeUnit("percent");
    // A sheet may render this field before the new `value` arrives: the old one must not overwrite what was typed.
    if (passed.current !== undefined && passed.current !== value) return;
    passed.current = undefined;
    const entered = unit === "percent" ? readPercent(entry) : Number(sanitizeNumericInput(entry, "decimal"));
    const isNewPrice = previousBasePrice.current !== basePrice;
    previousBasePrice.current = basePrice;
    if (unit === "amount" && isBeforePrice.current && isNewPrice && entry.trim()) return pass(entered);
    const { percent } = resolveBaseDiscountPercent({ value: entered, unit, basePrice });
    if (Math.abs(percent - value) < 0.005) return;
    setEntry(textIn(unit));
    setIsCapped(false);
  });

  const changeText = (text: string) => {
    if (unit === "percent") {
      setEntry(text);
      return pass(readPercent(text));
    }
    const { problem: refusal, draft, value: amount } = parseMoneyDraft(text.replaceAll("٬", ""), precision);
    setProblem(refusal);
    reportInvalid(Boolean(refusal));
    if (refusal) {
      setTyped(refusal === "invalid" ? convertEnglishToPersian(text) : formatNumericDraft(draft));
      return;
    }
    setEntry(formatNumericDraft(draft));
    // Keep separators while an amount is corrected: removing them would move the cursor.
    const shown = text.includes("٬") ? text : draft;
    setTyped(draft ? convertEnglishToPersian(shown).replace(".", "٫") : undefined);
    isBeforePrice.current = basePrice <= 0;
    pass(amount);
  };

  const changeUnit = (next: DiscountUnit) => {
    if (next === unit) return;
    setUnit(next);
    isBeforePrice.current = false;
    setIsCapped(false);
    setProblem(undefined);
    setTyped(undefined);
    reportInvalid(false);
    setEntry(textIn(next));
  };

  return {
    unit,
    text: typed ?? entry,
    problem,
    isCapped,
    changeText,
    changeUnit,
    /** For `onBlur`. Restores the thousands separators, but keeps invalid text so that the user can correct it. */
    leave: () => {
      if (!problem) setTyped(undefined);
    },
  };
}
