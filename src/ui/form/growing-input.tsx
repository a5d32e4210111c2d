import { type Ref, useDeferredValue } from "react";
import { Platform, TextInput, type TextInputProps } from "react-native";

/** A text input that grows with its text, from the `minHeight` to the `maxHeight` of its style, and then scrolls. */
export function GrowingInput(props: TextInputProps & { ref?: Ref<TextInput> }) {
  // When the app sets or clears the text, iOS measures the previous text. Changing any prop makes iOS measure again, so
  // change `collapsable`, which has no other effect here.
  const text = Platform.OS === "ios" ? props.value : undefined;
  const isMeasured = useDeferredValue(text) === text;
  return <TextInput multiline className="grows-with-text" collapsable={isMeasured} {...props} />;
}
