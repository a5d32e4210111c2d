import { useBottomSheetAwareHandlers } from "heroui-native/hooks";
import { type Ref, useContext } from "react";
import { Platform, TextInput, type TextInputProps } from "react-native";
import { plainText } from "@/domain/text/pasted";
import { useTheme } from "../theme/use-theme";
import { SheetFieldLabelContext, TellTyping, useSheetInputStyle } from "./sheet";
import { useTypedText } from "./use-typed-text";

// A browser has no keyboard to make room for, and lacks what the sheet asks when the focus goes.
const HAS_KEYBOARD = Platform.OS !== "web";

/** A text input in a sheet; the sheet makes room for the keyboard while it has the focus. */
export function SheetInput({
  invalid = false,
  autoFocus = false,
  style,
  onFocus,
  onBlur,
  ...props
}: TextInputProps & { ref?: Ref<TextInput>; invalid?: boolean }) {
  const label = useContext(SheetFieldLabelContext);
  const { colors } = useTheme();
  const inputStyle = useSheetInputStyle(invalid);
  const sheet = useBottomSheetAwareHandlers();
  const tellTyping = useContext(TellTyping);
  const text = useTypedText({
    value: props.value,
    onChangeText: (typed) => {
      // What was searched for is soon typed again.
      if (props.returnKeyType !== "search") tellTyping(true);
      // Where several lines are written, the marks may be wanted.
      props.onChangeText?.(props.multiline ? typed : plainText(typed));
    },
  });
  return (
    <TextInput
      accessibilityLabel={label}
      placeholderTextColor={colors.mutedForeground}
      // An iPhone leaves a field that scrolls by itself behind the keyboard.
      scrollEnabled={props.multiline ? false : undefined}
      {...props}
      {...text}
      // A browser would scroll to it while the sheet is still on its way up, and hide what stands above.
      autoFocus={autoFocus && HAS_KEYBOARD}
      // On the sheet's ground a field looks like those of a form.
      style={[inputStyle, { backgroundColor: colors.surface }, style]}
      onFocus={(event) => {
        if (HAS_KEYBOARD) sheet.onFocus(event);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        if (HAS_KEYBOARD) sheet.onBlur(event);
        onBlur?.(event);
      }}
    />
  );
}
