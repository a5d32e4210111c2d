import { useFocusEffect, useNavigation } from "expo-router";
import {
  type ComponentProps,
  type RefObject,
  useCallback,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from "react";
import { Keyboard, Platform, type TextInput } from "react-native";
import { handScanner, searches, useHandScanner } from "./hand-scanner";
import { SearchField } from "./search-field";

/** How the screen handles the codes that are entered into its search field. */
export type CodeEntry = {
  /** Handles the text if it is a code, and returns whether it is. */
  take: (text: string) => boolean;
  /** Whether a code is being looked up. */
  isBusy: boolean;
  /** The code or words that were last confirmed with Enter; null once something else has been typed. */
  last: RefObject<string | null>;
  /**
   * Whether the field may take the focus. False while a sheet or dialog covers it, or while the camera is open: the
   * keyboard would pause the camera.
   */
  isFree: boolean;
  /** Called when the typed text turns out to be words, not a code. */
  onWords?: () => void;
};

/** Matches characters that no typed code contains. Codes read by the camera may contain more, such as "+". */
const WORD = /[^\p{Nd}a-z._/-]/iu;

/** The event on which the field takes the focus. On a phone, a focus taken during the transition would be lost. */
const FOCUS_EVENT = Platform.OS === "web" ? "focus" : "transitionEnd";

type CodeSearchFieldProps = ComponentProps<typeof SearchField> & { codes: CodeEntry };

/**
 * A search field that also takes codes. A hand scanner types code after code, each followed by Enter. A new code
 * replaces the previous one, whether or not its product was found. While a scanner is in use, the field takes the focus
 * whenever its screen comes to the front or nothing covers the field any more.
 */
export function CodeSearchField({ codes, onChangeText, ...field }: CodeSearchFieldProps) {
  const [isEntered, setIsEntered] = useState(false);
  // Set `selection` for one render only, or iOS would select the text again whenever the app changes the text.
  useEffect(() => {
    if (isEntered) setIsEntered(false);
  }, [isEntered]);
  const input = useRef<TextInput>(null);
  const takeFocus = useEffectEvent(() => {
    if (handScanner.isUsed && codes.isFree) input.current?.focus();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs on mount, and when the field is free again
  useEffect(() => takeFocus(), [codes.isFree]);
  useFocusEffect(
    useCallback(() => {
      const take = () => takeFocus();
      searches.add(take);
      return () => void searches.delete(take);
    }, []),
  );
  const navigation = useNavigation();
  useEffect(
    () =>
      navigation.addListener(FOCUS_EVENT as "focus", ({ data }: { data?: { closing?: boolean } }) => {
        if (!data?.closing) takeFocus();
      }),
    [navigation],
  );
  const scanner = useHandScanner({
    text: field.value,
    onEnter: ({ text, scan }) => {
      const code = scan?.code ?? text;
      const last = codes.last.current;
      // Ignore a second Enter while the code is being looked up, except from a hand scanner, which may have scanned the
      // same code again, for a second piece. Typing normally resets `last`, but not if the second scan replaces the
      // selected text in a single step: the text then stays the same, and `onChangeText` is not called.
      const isAwaited = codes.isBusy && code === last && !handScanner.isUsed;
      // Also ignore a second Enter that still has the old text after the code was found and the field was cleared.
      if (last && (field.value === "" || isAwaited)) return;
      if (code !== text) onChangeText(code);
      codes.last.current = code;
      const isCode = codes.take(code);
      // While Latin words are being typed, they may still become a code, so `onWords` is only called for them on Enter.
      if (code && !isCode) codes.onWords?.();
      if (isCode || handScanner.isUsed) setIsEntered(true);
      else Keyboard.dismiss();
    },
  });
  return (
    <SearchField
      {...scanner}
      {...field}
      ref={input}
      onChangeText={(text) => {
        codes.last.current = null;
        // Call `onWords` only when the text stops looking like a code. If the field already contained words, the new
        // characters may belong to a code.
        if (WORD.test(text) && !WORD.test(field.value)) codes.onWords?.();
        onChangeText(text);
      }}
      selection={isEntered ? { start: 0, end: field.value.length } : undefined}
    />
  );
}
