import { useEffectEvent, useLayoutEffect, useState } from "react";
import { NO_NUMBER } from "@/domain/catalog/scanned-code";
import { convertEnglishToPersian, toLatinDigits } from "@/domain/text/digits";
import {
  formatNumericDraft,
  type MoneyTextProblem,
  normalizeDecimalComma,
  parseMoneyDraft,
  parseQuantityDraft,
  sanitizeNumericInput,
} from "@/domain/text/numeric-input";

export type NumericDraftOptions = {
  value: number | null | undefined;
  onChangeValue: (value: number) => void;
  /** Displays a value of 0 as "۰" instead of leaving the field empty. */
  allowZero?: boolean;
  /** Called when the text is emptied, instead of `onChangeValue(0)`. */
  onClear?: () => void;
  mode?: "integer" | "decimal";
  maxDecimals?: number;
  /** Replaces any larger number that is typed. */
  max?: number;
  /** Treats text that is not clearly a number as invalid, instead of dropping the characters that do not fit. */
  strictDecimals?: boolean;
  /** Called with the reason when a strict field's text is invalid, and with undefined to remove the message. */
  onRefuse?: (problem: MoneyTextProblem | undefined) => void;
  /** Called when the field becomes invalid or valid again. If set, invalid text stays in the field to be corrected. */
  onInvalidChange?: (isInvalid: boolean) => void;
  /**
   * Keeps characters in the input that are not part of the number, such as letters, because a hand scanner may be
   * typing a code after the number. Has no effect in integer mode without `strictDecimals`.
   */
  keepsText?: boolean;
};

/** The input's `text`, the formatted text that is `shown` to the user instead, and the `number` that the form has. */
type Draft = {
  text: string;
  shown: string;
  number?: number;
  /** Why the text is invalid. The form then keeps its previous number. */
  problem?: MoneyTextProblem;
  /**
   * The number was typed with commas as thousands separators. The commas are removed from the input, but the next one
   * must not be read as a decimal comma.
   */
  isGrouped?: boolean;
};

const COMMAS = /[,،٬]/g;
const COMMA_AT_END = /^[0-9]+[,،]$/;

const accepted = (draft: string, text = draft): Draft => ({
  text,
  shown: formatNumericDraft(draft),
  number: numberOf(draft),
});
const numberOf = (text: string) => (text === "" || text === "." ? 0 : Number(text));

function textOf(value: number | null | undefined, allowZero: boolean): string {
  if (value && value > 0) return String(value);
  return value === 0 && allowZero ? "0" : "";
}

/**
 * Holds the text of a numeric field while it is edited. The screen owns the number, but the typed text stays as long as
 * it stands for the same number, so that "12." does not turn into "12" while the user is typing.
 */
export function useNumericDraft(options: NumericDraftOptions) {
  const { value, allowZero = false, mode = "integer", maxDecimals, strictDecimals = false } = options;
  const { max = Number.POSITIVE_INFINITY } = options;
  const { onChangeValue, onClear, onRefuse, onInvalidChange, keepsText = false } = options;
  const [typed, setTyped] = useState<Draft | null>(null);
  const [held, setHeld] = useState(value);
  if (!Object.is(value, held)) {
    setHeld(value);
    if (typed?.number !== value) setTyped(null);
  }

  /** Without `onInvalidChange`, invalid input is ignored; only its message stays, until the next change or blur. */
  const reportProblem = onInvalidChange ? undefined : onRefuse;

  /** Puts the text into the input, but leaves the number as it is until more is typed. */
  const keepText = (text: string) =>
    setTyped((last) => ({ ...(last ?? accepted(textOf(value, allowZero))), text }));

  const accept = (draft: string, text?: string, isGrouped = false) => {
    const number = numberOf(draft);
    // Ignore numbers that are too large to be exact, or the form would hold a different number than the user sees.
    if (Math.min(number, max) > Number.MAX_SAFE_INTEGER) {
      if (keepsText && text) keepText(text);
      return;
    }
    setTyped({ ...(number > max ? accepted(String(max)) : accepted(draft, text)), isGrouped });
    if (draft === "" && onClear) return onClear();
    onChangeValue(Number.isFinite(number) ? Math.min(max, Math.max(0, number)) : 0);
  };

  const changeText = (text: string) => {
    if (!strictDecimals) {
      if (mode === "integer") return accept(sanitizeNumericInput(text));
      const quantity = parseQuantityDraft(text, maxDecimals);
      return accept(quantity.draft, keepsText ? text : quantity.text);
    }
    // Where codes are scanned, a hyphen is part of a code or a typing mistake, and does not make the amount invalid.
    const amount = keepsText ? text.replaceAll("-", "") : text;
    const latin = toLatinDigits(amount);
    const digits = latin.replace(COMMAS, "");
    // Once a number has thousands separators, further commas in it are thousands separators too. A comma can be a
    // decimal comma again after the user has replaced the whole number, or shortened it to at most three digits.
    const goesOn = typed?.isGrouped === true && digits.startsWith(typed.text.slice(0, -1));
    const wasGrouped = goesOn && (digits.length > 3 || digits === latin);
    const plain = wasGrouped ? digits : amount;
    const { problem, draft } = parseMoneyDraft(plain, mode === "decimal" ? (maxDecimals ?? 0) : 0);
    if (problem && onInvalidChange) {
      const shown = problem === "invalid" ? convertEnglishToPersian(draft) : formatNumericDraft(draft);
      // A busy phone may deliver several keystrokes before the next render, so `last.number` can be newer than `value`.
      return setTyped((last) => {
        const number = last ? last.number : (value ?? undefined);
        return { text, shown, number, problem, isGrouped: wasGrouped };
      });
    }
    // Whether a comma at the end is a decimal comma depends on the next digits. Until then, only the digits before the
    // comma count. The number must change now, because the user may just have deleted digits after the comma.
    if (problem && mode === "decimal" && COMMA_AT_END.test(latin)) return accept(digits, text);
    reportProblem?.(problem);
    if (problem) {
      if (keepsText && NO_NUMBER.test(text)) keepText(text);
      return;
    }
    // "12,5" may still become "12,500", so the input keeps the comma, although `draft` has a decimal point instead.
    const isOpen = normalizeDecimalComma(plain) !== plain;
    const isGrouped = draft !== "" && !isOpen && (wasGrouped || plain !== plain.replace(COMMAS, ""));
    accept(draft, amount !== text ? text : isOpen ? plain : draft, isGrouped);
  };

  const leave = () => {
    // Invalid text stays, so that the user can correct it.
    setTyped((last) => (last?.problem ? last : null));
    reportProblem?.(undefined);
  };

  const problem = typed?.problem;
  const tell = useEffectEvent((news?: MoneyTextProblem) => {
    onRefuse?.(news);
    onInvalidChange?.(news !== undefined);
  });
  // The cleanup also runs on unmount, so that a field that is gone does not keep the form blocked.
  useLayoutEffect(() => {
    if (!problem) return;
    tell(problem);
    return () => tell();
  }, [problem]);

  const revalidate = useEffectEvent(() => {
    if (typed?.problem) changeText(typed.text);
  });
  // Text that is invalid in one currency may be valid in another, so check it again.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the number format changes
  useLayoutEffect(() => revalidate(), [mode, maxDecimals]);

  return { ...(typed ?? accepted(textOf(value, allowZero))), changeText, leave };
}
