/*
 * Draws a form field that looks like an input but acts as a button. It keeps no state: the parent
 * passes the chosen name and opens the list when the field is pressed. While nothing is chosen,
 * the placeholder takes the place of the name, both on the screen and for screen readers.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

type LocationPickerRowProps = {
  label: string;
  /**
   * An empty string means that nothing is chosen, in which case the text is muted.
   */
  value: string;
  placeholder: string;
  /**
   * Blocks presses and dims the field. The shipping form uses it for the city until a province is
   * chosen.
   */
  disabled?: boolean;
  onPress: () => void;
};

/** Shows the chosen province or city in a form. Tapping it opens the list. */
export function LocationPickerRow({
  label,
  value,
  placeholder,
  disabled = false,
  onPress,
}: LocationPickerRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityValue={{ text: value || placeholder }}
      disabled={disabled}
      onPress={onPress}
      className="min-h-14 flex-row-reverse items-center gap-3 rounded-xl border border-border bg-surface px-3 py-2 active:opacity-70 disabled:opacity-50"
    >
      <View className="min-w-0 flex-1">
        <Text className="text-[12px] leading-[18px] text-muted-foreground">{label}</Text>
        <Text numberOfLines={1} className={cn(!value && "text-muted-foreground")}>
          {value || placeholder}
        </Text>
      </View>
      <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}
