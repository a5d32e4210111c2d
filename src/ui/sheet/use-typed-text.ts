import { useEffect, useState } from "react";
import type { TextInputProps } from "react-native";

type TextProps = Pick<TextInputProps, "value" | "onChangeText">;

/**
 * Sheets render at the root of the app, so an input in a sheet gets its new `value` one render late. Until then this
 * hook keeps the text as typed: otherwise a phone would remove the letter and add it again, and the caret would jump.
 */
export function useTypedText({ value, onChangeText }: TextProps): TextProps {
  const [typed, setTyped] = useState<string>();
  useEffect(() => {
    if (typed !== undefined) setTyped(undefined);
  }, [typed]);
  return {
    value: typed ?? value,
    onChangeText: (text) => {
      setTyped(text);
      onChangeText?.(text);
    },
  };
}
