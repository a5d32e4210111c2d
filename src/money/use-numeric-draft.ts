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
  /** A value of 0 shows as "۰" in place of an empty field. */
  allowZero?: boolean;
  /** Called when the text is emptied, in place of `onChangeValue(0)`. */
  onClear?: () => void;
  mode?: "integer" | "decimal";
  maxDecimals?: number;
  /** Takes the place of whatever is typed above it. */
  max?: number;
  /** Refuses what is not clearly a number, in place of cleaning it. */
  strictDecimals?: boolean;
  /** Told why a strict field refuses a text, and with nothing once that is over. */
  onRefuse?: (problem: MoneyTextProblem | undefined) => void;
  /** Keeps refused text on screen and tells when the field becomes invalid or valid again. */
  onInvalidChange?: (isInvalid: boolean) => void;
  /** The input keeps all that is typed, whatever of it counts: a code may be on its way behind the number. */
  keepsText?: boolean;
};

/** What the input holds, what the user reads in its place, and the number that the form has for it. */
type Draft = {
  text: string;
  shown: string;
  number?: number;
  /** Why the text is no number; the form keeps the one before. */
  problem?: MoneyTextProblem;
  /** Commas parted its thousands. The input has lost them, but the next comma is no decimal one either. */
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
 * The text of a numeric field while it is edited. The screen owns the number; the text that was typed for it
 * stays as long as it means the same, so that "12." is not cut back to "12" under the user's hands.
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

  /** Where refused text does not stay, its message does until the next key or the end of typing. */
  const tellAtOnce = onInvalidChange ? undefined : onRefuse;

  /** The number stays as it is until more is typed. */
  const keepText = (text: string) =>
    setTyped((last) => ({ ...(last ?? accepted(textOf(value, allowZero))), text }));

  const accept = (draft: string, text?: string, isGrouped = false) => {
    const number = numberOf(draft);
    // From here on the form would hold another number than the user reads.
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
    // A hyphen may belong to a code; in an amount it is a slip.
    const amount = keepsText ? text.replaceAll("-", "") : text;
    const latin = toLatinDigits(amount);
    const digits = latin.replace(COMMAS, "");
    // Whoever types or pastes over the whole number begins another; so does a comma where no thousands are left.
    const goesOn = typed?.isGrouped === true && digits.startsWith(typed.text.slice(0, -1));
    const wasGrouped = goesOn && (digits.length > 3 || digits === latin);
    const plain = wasGrouped ? digits : amount;
    const { problem, draft } = parseMoneyDraft(plain, mode === "decimal" ? (maxDecimals ?? 0) : 0);
    if (problem && onInvalidChange) {
      const shown = problem === "invalid" ? convertEnglishToPersian(draft) : formatNumericDraft(draft);
      // A busy phone hands over several keys at once: the number may be newer than `value`.
      return setTyped((last) => {
        const number = last ? last.number : (value ?? undefined);
        return { text, shown, number, problem, isGrouped: wasGrouped };
      });
    }
    // Only what follows tells whether it is a decimal comma. What stood there may have been deleted.
    if (problem && mode === "decimal" && COMMA_AT_END.test(latin)) return accept(digits, text);
    tellAtOnce?.(problem);
    if (problem) {
      if (keepsText && NO_NUMBER.test(text)) keepText(text);
      return;
    }
    // On the way to "12,500" stands "12,5": only the input knows that it was a comma.
    const isOpen = normalizeDecimalComma(plain) !== plain;
    const isGrouped = draft !== "" && !isOpen && (wasGrouped || plain !== plain.replace(COMMAS, ""));
    accept(draft, amount !== text ? text : isOpen ? plain : draft, isGrouped);
  };

  const leave = () => {
    // Refused text stays to be corrected.
    setTyped((last) => (last?.problem ? last : null));
    tellAtOnce?.(undefined);
  };

  const problem = typed?.problem;
  const tell = useEffectEvent((news?: MoneyTextProblem) => {
    onRefuse?.(news);
    onInvalidChange?.(news !== undefined);
  });
  // Its end is also told by a field that goes: a form must not stay blocked by it.
  useLayoutEffect(() => {
    if (!problem) return;
    tell(problem);
    return () => tell();
  }, [problem]);

  const revalidate = useEffectEvent(() => {
    if (typed?.problem) changeText(typed.text);
  });
  // What one currency refuses, another may take.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs for each other kind of number
  useLayoutEffect(() => revalidate(), [mode, maxDecimals]);

  return { ...(typed ?? accepted(textOf(value, allowZero))), changeText, leave };
}
