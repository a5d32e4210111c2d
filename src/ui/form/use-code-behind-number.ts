import { useEffect, useRef } from "react";
import { Keyboard, type TextInputProps } from "react-native";
import { partCodeFromNumber } from "@/domain/catalog/scanned-code";
import { KeyboardController } from "../keyboard";

/** A hand scanner types where the cursor stands: whether the last code came from one. */
export const handScanner = { isUsed: false };

/** Some hand scanners end each code with two line breaks. */
export const SECOND_ENTER_MS = 300;
const COUNTS = /[1-9۱-۹]/;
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
 * the cursor for the next code. Once a scanner was used, the Enter of a typed number keeps it, too; a second does not.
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
  /** Since the field has the cursor: when a number or a code was entered last. */
  const enteredAt = useRef(0);
  /** The number was entered: until somebody touches the field, only a scanner types behind it. */
  const awaitsCode = useRef(false);
  const codeBehindEntered = (whole: string) => {
    const rest = number.current;
    const code = whole.startsWith(rest) ? whole.slice(rest.length) : whole;
    return code ? { code, rest } : null;
  };
  return {
    submitBehavior: "submit",
    // The same in a browser.
    blurOnSubmit: false,
    onFocus: () => {
      number.current = text;
      run.current.to = 0;
      enteredAt.current = 0;
      awaitsCode.current = false;
    },
    // Whoever touches what was entered means to change it: the field takes the cursor anew, as one that was left.
    onStartShouldSetResponderCapture: () => {
      if (enteredAt.current > 0) Keyboard.dismiss();
      awaitsCode.current = false;
      return false;
    },
    onChangeText: (changed) => {
      const now = Date.now();
      if (now - run.current.to > PAUSE_MS) run.current = { stood: text, from: now, to: now };
      run.current.to = now;
      typed.current = changed;
      changeText(changed);
    },
    onSubmitEditing: ({ nativeEvent: { text: whole } }) => {
      const { stood, from, to } = run.current;
      // On a busy phone the Enter of the next code comes as soon.
      if (to === 0 && Date.now() - enteredAt.current < SECOND_ENTER_MS) return;
      const parts = awaitsCode.current
        ? codeBehindEntered(whole)
        : partCodeFromNumber({ stood, whole, ms: to - from });
      run.current.to = 0;
      if (parts === null) {
        const isNew = to > 0 && !awaitsCode.current && COUNTS.test(whole);
        if (!isNew || !handScanner.isUsed || onEnter) {
          Keyboard.dismiss();
          return onEnter?.();
        }
        enteredAt.current = Date.now();
        number.current = whole;
        awaitsCode.current = true;
        return void KeyboardController.dismiss({ keepFocus: true });
      }
      enteredAt.current = Date.now();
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
