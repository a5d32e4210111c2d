import { useNavigation } from "expo-router";
import { type ComponentProps, type RefObject, useEffect, useEffectEvent, useRef, useState } from "react";
import { Keyboard, Platform, type TextInput } from "react-native";
import { codeBehindWords, isScannedByHand } from "@/domain/catalog/scanned-code";
import { SearchField } from "./search-field";
import { handScanner, SECOND_ENTER_MS } from "./use-code-behind-number";

/** What becomes of the codes that are entered. */
export type CodeEntry = {
  /** Takes a text if it is a code, and says whether it is. */
  take: (text: string) => boolean;
  /** Whether a code is being looked for. */
  isBusy: boolean;
  /** The code that was entered last, until something else is typed. */
  last: RefObject<string | null>;
  /** Whether the search may take the cursor: no window is open over it, and no camera, which rests meanwhile. */
  isFree: boolean;
};

/** A phone gets its page back with the end of a movement, and takes the cursor away until then. */
const IN_FRONT = Platform.OS === "web" ? "focus" : "transitionEnd";

/** Nobody types the shortest barcode in this time. */
const SCAN_MS = 1000;
const SCAN_LENGTH = 8;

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
  const typedAt = useRef<number[]>([]);
  const enteredAt = useRef(0);
  const input = useRef<TextInput>(null);
  const takeCursor = useEffectEvent(() => {
    if (handScanner.isUsed && codes.isFree) input.current?.focus();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when it appears, and when it is free again
  useEffect(() => takeCursor(), [codes.isFree]);
  const navigation = useNavigation();
  useEffect(
    () =>
      navigation.addListener(IN_FRONT as "focus", ({ data }: { data?: { closing?: boolean } }) => {
        if (!data?.closing) takeCursor();
      }),
    [navigation],
  );
  const enter = (text: string) => {
    const code = codeBehindWords(text) ?? text;
    const last = codes.last.current;
    // Whoever presses again while the answer is awaited wants the same one. Some scanners always press twice: by then a
    // code that was found has left the field, though a phone may still send it along.
    const isSecond = Date.now() - enteredAt.current < SECOND_ENTER_MS;
    if (last && (isSecond || field.value === "" || (codes.isBusy && code === last))) return;
    enteredAt.current = Date.now();
    if (code !== text) onChangeText(code);
    codes.last.current = code;
    // Whoever scans types a name now and then, and scans short codes of the shop's own.
    if (isScannedByHand(code)) handScanner.isUsed = Date.now() - typedAt.current[0] < SCAN_MS;
    if (codes.take(code) || handScanner.isUsed) setIsEntered(true);
    else Keyboard.dismiss();
  };
  return (
    <SearchField
      {...field}
      ref={input}
      onChangeText={(text) => {
        codes.last.current = null;
        typedAt.current = [...typedAt.current, Date.now()].slice(-SCAN_LENGTH);
        onChangeText(text);
      }}
      blurOnSubmit={false}
      onSubmitEditing={({ nativeEvent }) => enter(nativeEvent.text)}
      selection={isEntered ? { start: 0, end: field.value.length } : undefined}
    />
  );
}
