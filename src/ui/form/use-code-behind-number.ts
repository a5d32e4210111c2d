import { useEffect, useRef } from "react";
import { Keyboard, type TextInputProps } from "react-native";
import { partCodeFromNumber } from "@/domain/catalog/scanned-code";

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
  /** What counted before anything was typed. */
  const number = useRef(text);
  const typed = useRef<string | null>(null);
  useEffect(() => {
    // Changed by others, as by the buttons beside the field.
    if (text === typed.current) return;
    typed.current = null;
    number.current = text;
  }, [text]);
  /** The last keys that came without a pause, and what stood there before them. */
  const run = useRef({ stood: text, from: 0, to: 0 });
  const partedAt = useRef(0);
  return {
    submitBehavior: "submit",
    // The same in a browser.
    blurOnSubmit: false,
    onFocus: () => {
      number.current = text;
    },
    onChangeText: (changed) => {
      const now = Date.now();
      if (now - run.current.to > PAUSE_MS) run.current = { stood: text, from: now, to: now };
      run.current.to = now;
      typed.current = changed;
      changeText(changed);
    },
    onSubmitEditing: ({ nativeEvent }) => {
      if (Date.now() - partedAt.current < SECOND_ENTER_MS) return;
      const { stood, from, to } = run.current;
      const parts = partCodeFromNumber({ stood, whole: nativeEvent.text, ms: to - from });
      run.current.to = 0;
      if (parts === null) {
        Keyboard.dismiss();
        return onEnter?.();
      }
      partedAt.current = Date.now();
      handScanner.isUsed = true;
      const before = number.current;
      const counted = parts.rest || before;
      // A typed nought may count for nothing, and would leave the digits of the code in force.
      if (counted !== before) changeText(before);
      changeText(counted);
      onCode(parts.code);
    },
  } satisfies TextInputProps;
}
