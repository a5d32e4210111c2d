import { useEffect, useRef } from "react";
import { Keyboard, type TextInputProps } from "react-native";
import { codeBehindNumber, looksLikeTypedCode } from "@/domain/catalog/scanned-code";

/** A hand scanner types where the cursor stands: whether the last code came from one. */
export const handScanner = { isUsed: false };

/** Some hand scanners end each code with two line breaks. */
const SECOND_ENTER_MS = 300;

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
      const counted = nativeEvent.text.slice(0, -code.length) || before;
      // A typed nought may count for nothing, and would leave the digits of the code in force.
      if (counted !== before) changeText(before);
      changeText(counted);
      entered.current = counted;
      onCode(code);
    },
  } satisfies TextInputProps;
}
