/*
 * Renders a right-to-left text field under the same label as the chip groups. The parent owns the
 * text: it passes `value` in and has to store what `onChangeText` reports, or typing has no
 * lasting effect.
 */
import { TextInput, View } from "react-native";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import { FlowFieldLabel } from "./flow-chips";

type StudioFlowNoteInputProps = {
  label: string;
  value: string;
  onChangeText: (text: string) => void;
  placeholder: string;
  /**
   * Has an effect only on a multiline field. `singleLine` is tested first, so the least height is
   * 48 with it, otherwise 112 when tall and 76 when not.
   */
  tall?: boolean;
  singleLine?: boolean;
  /**
   * Counted in characters, 500 if left out; the field itself stops further typing.
   */
  maxLength?: number;
};

/** A labelled text field for the guided flows. */
export function StudioFlowNoteInput({
  label,
  value,
  onChangeText,
  placeholder,
  tall = false,
  singleLine = false,
  maxLength = 500,
}: StudioFlowNoteInputProps) {
  const { colors } = useTheme();
  return (
    <View className="gap-2 px-5">
      <FlowFieldLabel label={label} />
      <TextInput
        accessibilityLabel={label}
        value={value}
        onChangeText={onChangeText}
        placeholder={placeholder}
        placeholderTextColor={colors.mutedForeground}
        multiline={!singleLine}
        maxLength={maxLength}
        style={{
          minHeight: singleLine ? 48 : tall ? 112 : 76,
          paddingHorizontal: 12,
          paddingVertical: 10,
          borderWidth: 1,
          borderRadius: 12,
          borderColor: colors.border,
          backgroundColor: colors.surface,
          color: colors.foreground,
          fontFamily: FONT.regular,
          fontSize: 14,
          lineHeight: 22,
          textAlign: "right",
          textAlignVertical: "top",
          writingDirection: "rtl",
        }}
      />
    </View>
  );
}
