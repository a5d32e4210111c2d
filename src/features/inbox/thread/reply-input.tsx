import { GrowingInput } from "@/ui/form/growing-input";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";

const MOST_LETTERS = 4000;

type ReplyInputProps = {
  text: string;
  onChangeText: (text: string) => void;
  placeholder: string;
  editable: boolean;
};

export function ReplyInput({ text, onChangeText, placeholder, editable }: ReplyInputProps) {
  const { colors } = useTheme();
  return (
    <GrowingInput
      accessibilityLabel="متن پیام"
      value={text}
      onChangeText={onChangeText}
      editable={editable}
      maxLength={MOST_LETTERS}
      placeholder={placeholder}
      placeholderTextColor={colors.mutedForeground}
      style={[
        INPUT,
        { color: colors.foreground, borderColor: colors.border, backgroundColor: colors.surface },
      ]}
    />
  );
}

const INPUT = {
  flex: 1,
  minWidth: 0,
  minHeight: 44,
  maxHeight: 132,
  borderWidth: 1,
  borderRadius: 14,
  paddingHorizontal: 12,
  paddingVertical: 9,
  fontFamily: FONT.regular,
  fontSize: 14,
  lineHeight: 24,
  textAlign: "right",
  textAlignVertical: "center",
  writingDirection: "rtl",
  outlineStyle: "solid",
  outlineWidth: 0,
} as const;
