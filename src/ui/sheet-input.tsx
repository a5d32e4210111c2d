import { useBottomSheetAwareHandlers } from "heroui-native/hooks";
import { TextInput, type TextInputProps } from "react-native";
import { useSheetInputStyle } from "./sheet";
import { useTheme } from "./use-theme";

/** A text input in a sheet; the sheet makes room for the keyboard while it has the focus. */
export function SheetInput({
  invalid = false,
  style,
  onFocus,
  onBlur,
  ...props
}: TextInputProps & { invalid?: boolean }) {
  const { colors } = useTheme();
  const inputStyle = useSheetInputStyle(invalid);
  const sheet = useBottomSheetAwareHandlers();
  return (
    <TextInput
      placeholderTextColor={colors.mutedForeground}
      {...props}
      style={[inputStyle, style]}
      onFocus={(event) => {
        sheet.onFocus(event);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        sheet.onBlur(event);
        onBlur?.(event);
      }}
    />
  );
}
