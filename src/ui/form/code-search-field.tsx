import { type ComponentProps, type RefObject, useEffect, useState } from "react";
import { Keyboard } from "react-native";
import { codeBehindWords } from "@/domain/catalog/scanned-code";
import { SearchField } from "./search-field";

/** What becomes of the codes that are entered. */
export type CodeEntry = {
  /** Takes a text if it is a code, and says whether it is. */
  take: (text: string) => boolean;
  /** Whether a code is being looked for. */
  isBusy: boolean;
  /** The code that was entered last, until something else is typed. */
  last: RefObject<string | null>;
};

type CodeSearchFieldProps = ComponentProps<typeof SearchField> & { codes: CodeEntry };

/**
 * A search that takes codes, too. A hand scanner types one after the other, each with Enter: each takes the place of
 * the one before, found or not.
 */
export function CodeSearchField({ codes, onChangeText, ...field }: CodeSearchFieldProps) {
  const [isEntered, setIsEntered] = useState(false);
  // Selected once: an iPhone would select anew whenever the app changes the text.
  useEffect(() => {
    if (isEntered) setIsEntered(false);
  }, [isEntered]);
  const enter = (text: string) => {
    const code = codeBehindWords(text) ?? text;
    const last = codes.last.current;
    // Whoever presses again while the answer is awaited wants the same one. Some scanners always press twice: by then a
    // code that was found has left the field, though a phone may still send it along.
    if (last && (field.value === "" || (codes.isBusy && code === last))) return;
    if (code !== text) onChangeText(code);
    codes.last.current = code;
    if (codes.take(code)) setIsEntered(true);
    else Keyboard.dismiss();
  };
  return (
    <SearchField
      {...field}
      onChangeText={(text) => {
        codes.last.current = null;
        onChangeText(text);
      }}
      blurOnSubmit={false}
      onSubmitEditing={({ nativeEvent }) => enter(nativeEvent.text)}
      selection={isEntered ? { start: 0, end: field.value.length } : undefined}
    />
  );
}
