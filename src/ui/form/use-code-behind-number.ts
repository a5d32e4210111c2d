import { useEffect, useRef } from "react";
import { Keyboard, type TextInputProps } from "react-native";
import { codeBehindNumber, looksLikeTypedCode } from "@/domain/catalog/scanned-code";

/** A hand scanner types where the cursor stands: whether the last code came from one. */
export const handScanner = { isUsed: false };

/** Some hand scanners end each code with two line breaks. */
const SECOND_ENTER_MS = 300;
/** Longer than between two keys of a scanner. */
const PAUSE_MS = 300;

type NumberInput = {
  text: string;
  /** Until Enter the input must keep all that is typed. */
  changeText: (text: string) => void;
  onCode: (code: string) => void;
  /** After an Enter that ended no code. */
  onEnter?: () => void;
};

/**
 * A hand scanner types where the cursor stands, be it in a number. At its Enter the two are parted, and the field keeps
 * the cursor for the next code.
 */
export function useCodeBehindNumber({ text, changeText, onCode, onEnter }: NumberInput) {
  const number = useRef(text);
  const typed = useRef<string | null>(null);
  /** The number since the last Enter. A shop's own short codes are known only by coming behind it. */
  const entered = useRef<string | null>(null);
  // Changed by others, as by the buttons beside the field, it is what a code must not take the place of.
  useEffect(() => {
    if (text === typed.current) return;
    typed.current = null;
    number.current = text;
    if (entered.current !== null) entered.current = text;
  }, [text]);
  /** What stood there before the last keys that came without a pause. */
  const stood = useRef(text);
  const changedAt = useRef(0);
  const partedAt = useRef(0);
  const codeIn = (whole: string) => {
    const rest =
      entered.current && whole.startsWith(entered.current) ? whole.slice(entered.current.length) : "";
    return looksLikeTypedCode(rest) ? rest : codeBehindNumber(whole);
  };
  return {
    submitBehavior: "submit",
    // The same in a browser.
    blurOnSubmit: false,
    onFocus: () => {
      number.current = text;
      entered.current = null;
    },
    onChangeText: (changed) => {
      if (Date.now() - changedAt.current > PAUSE_MS) stood.current = text;
      changedAt.current = Date.now();
      typed.current = changed;
      changeText(changed);
    },
    onSubmitEditing: ({ nativeEvent }) => {
      if (Date.now() - partedAt.current < SECOND_ENTER_MS) return;
      const code = codeIn(nativeEvent.text);
      if (code === null) {
        entered.current = nativeEvent.text;
        // The next code may come right behind the number.
        if (onEnter || !handScanner.isUsed) Keyboard.dismiss();
        return onEnter?.();
      }
      partedAt.current = Date.now();
      handScanner.isUsed = true;
      const before = number.current;
      const rest = nativeEvent.text.slice(0, -code.length);
      // Some codes begin with a nought, which is none of the number's.
      const hasNoughtOfCode =
        rest === `${stood.current}0` || (rest === "0" && !nativeEvent.text.startsWith(stood.current));
      const counted = (hasNoughtOfCode ? rest.slice(0, -1) : rest) || before;
      // A typed nought may count for nothing, and would leave the digits of the code in force.
      if (counted !== before) changeText(before);
      changeText(counted);
      entered.current = counted;
      onCode(code);
    },
  } satisfies TextInputProps;
}
