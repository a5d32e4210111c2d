import { useEffect, useState } from "react";
import type { TextInputProps } from "react-native";

type TextProps = Pick<TextInputProps, "value" | "onChangeText">;

/**
 * A sheet is drawn at the root of the app and learns a moment late what its owner makes of a letter. Until then the
 * letter stays as it was typed: a phone would take it back and write it again, and the caret would jump.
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
