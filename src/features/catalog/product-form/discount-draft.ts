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
  precision: number;
  onInvalidChange?: (isInvalid: boolean) => void;
};

/**
 * The state of an input for a discount, typed as a percent or as an amount. The parent only gets the percent: it stays
 * the same when the unit changes, and the displayed amount is recalculated when the price changes, unless the user
 * typed the amount before the price.
 */
export function useDiscountDraft(options: DiscountDraftOptions) {
  const { value, onValueChange, basePrice, precision, onInvalidChange } = options;
  const [unit, setUnit] = useState<DiscountUnit>("percent");
  const [entry, setEntry] = useState(() => percentText(value));
  /** Displayed instead of `entry`: invalid text, or an amount without thousands separators while it is edited. */
  const [typed, setTyped] = useState<string>();
  const [problem, setProblem] = useState<MoneyTextProblem>();
  const [isCapped, setIsCapped] = useState(false);
  const previousBasePrice = useRef(basePrice);
  /** True if the amount was typed before the price: it then stays the same while the price is typed. */
  const isBeforePrice = useRef(false);
  const isInvalid = useRef(false);
  /** The percent last passed to `onValueChange`, until the parent returns it as `value`. */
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

  // Runs after every render, because the parent may change the percent or the price.
  useEffect(() => {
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
    setTyped(draft ? convertEnglishToPersian(draft).replace(".", "٫") : undefined);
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
    /** For `onBlur`. Invalid text stays, so that the user can correct it. */
    leave: () => {
      if (!problem) setTyped(undefined);
    },
    /** For `onFocus`. Removes the thousands separators, which are not shown while the user types. */
    enter: () => {
      if (unit === "amount" && !problem && entry) setTyped(entry.replaceAll("٬", ""));
    },
  };
}
