/*
 * Provides the form parts that the settings panels share: captions, captioned groups, option
 * buttons and a prompt field. The caller holds the values and passes them in, so a control changes
 * only when its callback leads to new props. The one piece of state here is whether the prompt
 * field has the focus.
 */
import { type ReactNode, useState } from "react";
import { Pressable, TextInput, View } from "react-native";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * Exported separately from `Section` for captions that share their line with something else, such
 * as the ratio chips or the number of samples.
 */
export const SectionLabel = ({ label }: { label: string }) => (
  <Text className="font-medium text-[12px] text-muted-foreground">{label}</Text>
);

export function Section({ label, children }: { label: string; children: ReactNode }) {
  return (
    <View className="gap-2">
      <SectionLabel label={label} />
      {children}
    </View>
  );
}

type SegmentButtonProps = {
  label: string;
  icon?: IconComponent;
  /**
   * A colour, shown as a small square. It takes precedence over `icon` if both are given.
   */
  swatch?: string;
  /**
   * The button knows nothing of its neighbours, so the caller must see to it that only one in a
   * row is selected.
   */
  selected: boolean;
  disabled?: boolean;
  onPress: () => void;
};

/** One option in a row of equally wide buttons. */
export function SegmentButton({
  label,
  icon,
  swatch,
  selected,
  disabled = false,
  onPress,
}: SegmentButtonProps) {
  const { colors } = useTheme();
  // Has to match the background classes below: `accentForeground` goes on the full accent and
  // `accentSoftForeground` on the soft accent of a disabled button. If the button is not selected,
  // it is undefined, so the text keeps its default colour and the icon is muted.
  const ink = selected ? (disabled ? "accentSoftForeground" : "accentForeground") : undefined;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-selected={selected}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={withSelection(onPress)}
      className={cn(
        "h-11 flex-1 flex-row-reverse items-center justify-center gap-2 rounded-xl border",
        !selected
          ? "border-border bg-surface-tertiary"
          : disabled
            ? "border-accent bg-accent-soft"
            : "border-accent bg-accent",
      )}
    >
      {swatch ? (
        <View
          className="h-[18px] w-[18px] rounded border border-border"
          style={{ backgroundColor: swatch }}
        />
      ) : icon ? (
        <Icon as={icon} size={ICON_SIZE.sm} color={ink ?? "mutedForeground"} />
      ) : null}
      <Text className="font-medium text-[13px]" style={ink && { color: colors[ink] }}>
        {label}
      </Text>
    </Pressable>
  );
}

type PromptInputProps = {
  value: string;
  onChangeText: (text: string) => void;
  /**
   * Also serves as the accessibility label, so it should make sense when read aloud without the
   * screen.
   */
  placeholder: string;
  disabled?: boolean;
};

/** A text field that grows with its text, and is taller while it has the focus. */
export function PromptInput({ value, onChangeText, placeholder, disabled = false }: PromptInputProps) {
  const { colors } = useTheme();
  // Focus moves the height limits from 44 and 88 to 96 and 150. A line takes 21, and padding and
  // border add 22, so three lines (85) fit without the focus and six (148) with it. Longer text
  // scrolls inside the field.
  const [isExpanded, setIsExpanded] = useState(false);
  return (
    <TextInput
      accessibilityLabel={placeholder}
      placeholder={placeholder}
      placeholderTextColor={colors.mutedForeground}
      multiline
      editable={!disabled}
      value={value}
      onChangeText={onChangeText}
      onFocus={() => setIsExpanded(true)}
      onBlur={() => setIsExpanded(false)}
      style={{
        minHeight: isExpanded ? 96 : 44,
        maxHeight: isExpanded ? 150 : 88,
        paddingHorizontal: 12,
        paddingVertical: 10,
        borderWidth: 1,
        borderRadius: 12,
        borderColor: colors.border,
        backgroundColor: colors.background,
        color: colors.foreground,
        fontFamily: FONT.regular,
        fontSize: 13,
        lineHeight: 21,
        textAlign: "right",
        textAlignVertical: isExpanded ? "top" : "center",
        writingDirection: "rtl",
      }}
    />
  );
}
