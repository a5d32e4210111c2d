/*
 * Draws one choice of a question as a row with a mark, a label and an optional description. The
 * row keeps no selection state: a press only calls the parent, and the mark changes once the
 * parent passes a new isSelected. Whether several options may be chosen sets both the role
 * announced to screen readers and the rounding of the mark.
 */
import Check from "lucide-react-native/icons/check";
import { Pressable, View } from "react-native";
import type { InteractionOption } from "@/domain/assistant/interaction";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type QuestionOptionProps = {
  option: InteractionOption;
  /** Whether several options can be chosen together. */
  isMultiple: boolean;
  isSelected: boolean;
  disabled: boolean;
  onPress: () => void;
};

export function QuestionOption({ option, isMultiple, isSelected, disabled, onPress }: QuestionOptionProps) {
  const { colors, isDark } = useTheme();
  // Placed after the base style, so its borderColor replaces the neutral one while the option is
  // selected.
  const chosen = { backgroundColor: colors.accent, borderColor: isDark ? colors.link : colors.accent };
  return (
    <Pressable
      accessibilityRole={isMultiple ? "checkbox" : "radio"}
      accessibilityLabel={option.label}
      aria-checked={isSelected}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      className="min-h-11 flex-row-reverse items-center gap-3 py-1.5 active:opacity-60"
    >
      <View
        className="size-5 items-center justify-center border"
        style={[{ borderRadius: isMultiple ? 6 : 10, borderColor: colors.border }, isSelected && chosen]}
      >
        {isSelected ? <Icon as={Check} size={14} strokeWidth={2.5} color="accentForeground" /> : null}
      </View>
      <View className="min-w-0 flex-1">
        <Text>{option.label}</Text>
        {option.description ? (
          <Text className="text-[12px] text-muted-foreground">{option.description}</Text>
        ) : null}
      </View>
    </Pressable>
  );
}
