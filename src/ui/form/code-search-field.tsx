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
      // Ignore a second Enter while the code is being looked up, but not from a hand scanner: it may have scanned the
      // same code again, for a second piece. If the new code replaces the selected old one in a single step, the text
      // does not change, `onChangeText` is not called, and `last` is still set.
      const isAwaited = codes.isBusy && code === last && !handScanner.isUsed;
      // Once a code is found, the field is cleared, but a second Enter may still arrive with the old text.
      if (last && (field.value === "" || isAwaited)) return;
      if (code !== text) onChangeText(code);
      codes.last.current = code;
      const isCode = codes.take(code);
      // Latin words look like the beginning of a code: only Enter shows that they are not.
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
        // Only when the text stops looking like a code: what is typed next to existing words may be a code.
        if (WORD.test(text) && !WORD.test(field.value)) codes.onWords?.();
        onChangeText(text);
      }}
      selection={isEntered ? { start: 0, end: field.value.length } : undefined}
    />
  );
}
