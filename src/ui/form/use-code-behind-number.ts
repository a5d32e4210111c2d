import { useEffect, useRef } from "react";
import { Keyboard, type TextInputProps } from "react-native";
import {
  codeBehindNumber,
  isScannedByHand,
  isValidGs1Code,
  looksLikeTypedCode,
} from "@/domain/catalog/scanned-code";

/** A hand scanner types where the cursor stands: whether the last code came from one. */
export const handScanner = { isUsed: false };

/** Some hand scanners end each code with two line breaks. */
const SECOND_ENTER_MS = 300;
/** Longer than between two keys of a scanner. */
const PAUSE_MS = 300;
/** Nobody types a code at this pace. */
const KEY_MS = 60;

/** The nought of a typed 20 that the scanner followed at once. */
const NOUGHT_AND_CODE = /^0\d{13}$/;

type NumberInput = {
  text: string;
  /** Until Enter the input must keep all that is typed. */
  changeText: (text: string) => void;
  onCode: (code: string) => void;
  /** After an Enter that ended no code. */
  onEnter?: () => void;
};

/** A number may come at once, too: pasted, spoken, or typed while the phone was busy. It has no letters. */
const isSurelyCode = (text: string) =>
  isScannedByHand(text) || (/[a-z]/i.test(text) && looksLikeTypedCode(text));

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
  const part = (whole: string) => {
    const { stood, from, to } = run.current;
    const added = whole.startsWith(stood) ? whole.slice(stood.length) : whole;
    const isQuick = to - from < added.length * KEY_MS;
    // The whole, where a selected 6 gave way to a code that begins with 6.
    const exact =
      isQuick && [added, whole].find((text) => isValidGs1Code(text) && !NOUGHT_AND_CODE.test(text));
    if (exact) return { code: exact, rest: stood };
    // A busy phone may have paused in the middle of a code.
    const last = codeBehindNumber(whole);
    if (last) return { code: last, rest: whole.slice(0, -last.length) };
    return isQuick && isSurelyCode(added) ? { code: added, rest: stood } : null;
  };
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
      const parts = part(nativeEvent.text);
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
