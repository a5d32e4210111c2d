import { useBottomSheetAwareHandlers } from "heroui-native/hooks";
import { type Ref, useContext } from "react";
import { Platform, TextInput, type TextInputProps } from "react-native";
import { plainText } from "@/domain/text/pasted";
import { useTheme } from "../theme/use-theme";
import { SheetFieldLabelContext, TellTyping, useSheetInputStyle } from "./sheet";
import { useTypedText } from "./use-typed-text";

// False in a browser, which makes room for its keyboard itself and lacks an API that the sheet's blur handler calls.
const HAS_KEYBOARD = Platform.OS !== "web";

/** A text input for sheets and dialogs; a sheet makes room for the keyboard while the input has the focus. */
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
      // Search text is quickly typed again, so a stray tap may still close the sheet.
      if (props.returnKeyType !== "search") tellTyping(true);
      // `plainText` removes direction marks, which may be intended in text of several lines.
      props.onChangeText?.(props.multiline ? typed : plainText(typed));
    },
  });
  return (
    <TextInput
      accessibilityLabel={label}
      placeholderTextColor={colors.mutedForeground}
      // On iOS, a multiline field with its own scrolling would stay behind the keyboard.
      scrollEnabled={props.multiline ? false : undefined}
      {...props}
      {...text}
      // A browser would scroll to the field while the sheet is still sliding up, and hide the content above the field.
      autoFocus={autoFocus && HAS_KEYBOARD}
      // On the background of a sheet, this colour makes the field look like the fields of a form page.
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
