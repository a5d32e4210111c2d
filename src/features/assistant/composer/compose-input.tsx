/*
 * Gives the growing text field the composer's right-to-left styling and the theme's colours; the
 * text is controlled, so the parent must pass each change back through `text`.
 */
import { GrowingInput } from "@/ui/form/growing-input";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";

type ComposeInputProps = {
  text: string;
  onChangeText: (text: string) => void;
  placeholder: string;
  editable: boolean;
};

export function ComposeInput({ text, onChangeText, placeholder, editable }: ComposeInputProps) {
  const { colors } = useTheme();
  return (
    <GrowingInput
      accessibilityLabel="پیام"
      value={text}
      onChangeText={onChangeText}
      editable={editable}
      placeholder={placeholder}
      placeholderTextColor={colors.mutedForeground}
      style={[INPUT, { color: colors.foreground }]}
    />
  );
}

/**
 * One line takes 8 + 24 + 8 = 40, the minimum height; the maximum leaves 120 - 16 = 104, a little
 * over four lines.
 */
const INPUT = {
  flex: 1,
  minWidth: 0,
  minHeight: 40,
  maxHeight: 120,
  paddingHorizontal: 4,
  paddingVertical: 8,
  fontFamily: FONT.regular,
  fontSize: 15,
  lineHeight: 24,
  textAlign: "right",
  textAlignVertical: "center",
  writingDirection: "rtl",
  // Hides the browser's focus outline, which does not fit the rounded frame around the input.
  outlineStyle: "solid",
  outlineWidth: 0,
} as const;
