import { type Ref, useDeferredValue } from "react";
import { Platform, TextInput, type TextInputProps } from "react-native";

/** As high as its text, between the least and the greatest height of its style; beyond that it scrolls. */
export function GrowingInput(props: TextInputProps & { ref?: Ref<TextInput> }) {
  // When the app writes or empties the field, an iPhone measures the text before. It looks again as soon as any prop
  // changes, and this one does nothing else.
  const text = Platform.OS === "ios" ? props.value : undefined;
  const isMeasured = useDeferredValue(text) === text;
  return <TextInput multiline className="grows-with-text" collapsable={isMeasured} {...props} />;
}
