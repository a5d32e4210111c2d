import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { convertEnglishToPersian } from "@/domain/text/digits";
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
  /** Told of every change of a strict field: why it was refused, or nothing. */
  onRefuse?: (problem: MoneyTextProblem | undefined) => void;
  /** Keeps refused text on screen and tells when the field becomes invalid or valid again. */
  onInvalidChange?: (isInvalid: boolean) => void;
  /** The input keeps all that is typed, whatever of it counts: a code may be on its way behind the number. */
  keepsText?: boolean;
};

/** What the input holds, what the user reads in its place, and the number that it stands for. */
type Draft = { text: string; shown: string; number?: number };

const COMMAS = /[,،٬]/g;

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
  const isInvalid = useRef(false);
  const hasSilentRefusal = useRef(false);
  const hasThousandsComma = useRef(false);

  const reportInvalid = (invalid: boolean) => {
    if (isInvalid.current === invalid) return;
    isInvalid.current = invalid;
    onInvalidChange?.(invalid);
  };

  const takeValue = () => {
    if (isInvalid.current) {
      setTyped(null);
      reportInvalid(false);
      onRefuse?.(undefined);
    } else if (typed && typed.number !== value) {
      setTyped(null);
    }
  };

  const readAnew = () => {
    if (isInvalid.current && typed) changeText(typed.text);
  };

  const latest = useRef({ takeValue, reportInvalid, readAnew });
  useLayoutEffect(() => {
    latest.current = { takeValue, reportInvalid, readAnew };
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs for each new value of the screen
  useLayoutEffect(() => latest.current.takeValue(), [value]);
  // What one currency refuses, another may take.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs for each other kind of number
  useLayoutEffect(() => latest.current.readAnew(), [mode, maxDecimals]);
  // A form must not stay blocked by a field that is gone.
  useEffect(() => () => latest.current.reportInvalid(false), []);

  const accept = (draft: string, text?: string) => {
    const number = numberOf(draft);
    // From here on the form would hold another number than the user reads.
    if (Math.min(number, max) > Number.MAX_SAFE_INTEGER) {
      if (keepsText && text) setTyped((last) => last && { ...last, text });
      return;
    }
    setTyped(number > max ? accepted(String(max)) : accepted(draft, text));
    if (draft === "" && onClear) return onClear();
    onChangeValue(Number.isFinite(number) ? Math.min(max, Math.max(0, number)) : 0);
  };

  const changeText = (text: string) => {
    if (!strictDecimals) {
      if (mode === "integer") return accept(sanitizeNumericInput(text));
      const quantity = parseQuantityDraft(text, maxDecimals);
      return accept(quantity.draft, keepsText ? text : quantity.text);
    }
    const plain = hasThousandsComma.current ? text.replace(COMMAS, "") : text;
    const { problem, draft } = parseMoneyDraft(plain, mode === "decimal" ? (maxDecimals ?? 0) : 0);
    onRefuse?.(problem);
    hasSilentRefusal.current = Boolean(problem) && !onInvalidChange;
    if (!problem) {
      reportInvalid(false);
      // On the way to "12,500" stands "12,5": only the input knows that it was a comma.
      const isOpen = normalizeDecimalComma(plain) !== plain;
      hasThousandsComma.current =
        draft !== "" && !isOpen && (hasThousandsComma.current || plain !== plain.replace(COMMAS, ""));
      accept(draft, isOpen ? plain : draft);
    } else if (onInvalidChange) {
      const shown = problem === "invalid" ? convertEnglishToPersian(draft) : formatNumericDraft(draft);
      setTyped({ text, shown });
      reportInvalid(true);
    }
  };

  const leave = () => {
    if (isInvalid.current) return;
    setTyped(null);
    hasThousandsComma.current = false;
    if (hasSilentRefusal.current) onRefuse?.(undefined);
    hasSilentRefusal.current = false;
  };

  return { ...(typed ?? accepted(textOf(value, allowZero))), changeText, leave };
}
