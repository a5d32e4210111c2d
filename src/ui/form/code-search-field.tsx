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

/** What becomes of the codes that are entered. */
export type CodeEntry = {
  /** Takes a text if it is a code, and says whether it is. */
  take: (text: string) => boolean;
  /** Whether a code is being looked for. */
  isBusy: boolean;
  /** The code that was entered last, until something else is typed. */
  last: RefObject<string | null>;
  /** Whether the search may take the cursor: no window is open over it, and no camera, which gives way to a keyboard. */
  isFree: boolean;
  /** Told when somebody begins to type words. */
  onWords?: () => void;
};

/** What codes never have. */
const WORD = /[^\p{Nd}a-z._/-]/iu;

/** A phone gets its page back with the end of a movement, and takes the cursor away until then. */
const IN_FRONT = Platform.OS === "web" ? "focus" : "transitionEnd";

type CodeSearchFieldProps = ComponentProps<typeof SearchField> & { codes: CodeEntry };

/**
 * A search that takes codes, too. A hand scanner types one after the other, each with Enter: each takes the place of
 * the one before, found or not. Whoever uses one finds the cursor here whenever the field comes into sight.
 */
export function CodeSearchField({ codes, onChangeText, ...field }: CodeSearchFieldProps) {
  const [isEntered, setIsEntered] = useState(false);
  // Selected once: an iPhone would select anew whenever the app changes the text.
  useEffect(() => {
    if (isEntered) setIsEntered(false);
  }, [isEntered]);
  const input = useRef<TextInput>(null);
  const takeCursor = useEffectEvent(() => {
    if (handScanner.isUsed && codes.isFree) input.current?.focus();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when it appears, and when it is free again
  useEffect(() => takeCursor(), [codes.isFree]);
  useFocusEffect(
    useCallback(() => {
      const take = () => takeCursor();
      searches.add(take);
      return () => void searches.delete(take);
    }, []),
  );
  const navigation = useNavigation();
  useEffect(
    () =>
      navigation.addListener(IN_FRONT as "focus", ({ data }: { data?: { closing?: boolean } }) => {
        if (!data?.closing) takeCursor();
      }),
    [navigation],
  );
  const scanner = useHandScanner({
    text: field.value,
    onEnter: ({ text, scan }) => {
      const code = scan?.code ?? text;
      const last = codes.last.current;
      // Whoever presses again while the answer is awaited wants the same one. But the next piece of it, which a hand
      // scanner types all at once over its selected code, changes no text either.
      const isAwaited = codes.isBusy && code === last && !handScanner.isUsed;
      // A code that was found has left the field, though a phone may still send it along.
      if (last && (field.value === "" || isAwaited)) return;
      if (code !== text) onChangeText(code);
      codes.last.current = code;
      const isCode = codes.take(code);
      // Latin words look like the beginning of a code until now.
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
        // A code may be typed beside words that stand there.
        if (WORD.test(text) && !WORD.test(field.value)) codes.onWords?.();
        onChangeText(text);
      }}
      selection={isEntered ? { start: 0, end: field.value.length } : undefined}
    />
  );
}
