import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

type RecordInlineChipProps = {
  label: string;
  onPress: () => void;
  icon?: IconComponent;
  accessibilityLabel?: string;
  disabled?: boolean;
};

/** A small button for a quick action in a form, such as accepting a suggestion. */
export function RecordInlineChip({
  label,
  onPress,
  icon,
  accessibilityLabel = label,
  disabled = false,
}: RecordInlineChipProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      disabled={disabled}
      onPress={withSelection(onPress)}
      className={cn("-my-2 max-w-full py-2 active:opacity-80", disabled && "opacity-55")}
    >
      <View className="flex-row-reverse items-center gap-1 rounded-full bg-accent-soft px-2.5 py-1">
        {icon ? <Icon as={icon} size={ICON_SIZE.xs} color="accentSoftForeground" /> : null}
        <Text numberOfLines={1} className="shrink font-medium text-[12px] text-accent-soft-foreground">
          {label}
        </Text>
      </View>
    </Pressable>
  );
}
