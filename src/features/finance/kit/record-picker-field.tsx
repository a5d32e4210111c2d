import ChevronLeft from "lucide-react-native/icons/chevron-left";
import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

type RecordPickerFieldProps = {
  placeholder: string;
  onPress: () => void;
  accessibilityLabel: string;
  icon?: IconComponent;
  value?: string | null;
  /** A second, muted line. */
  detail?: string;
  trailing?: ReactNode;
  invalid?: boolean;
  disabled?: boolean;
};

/** A form field that shows the picked value and opens the picker. */
export function RecordPickerField({
  placeholder,
  onPress,
  accessibilityLabel,
  icon,
  value,
  detail,
  trailing,
  invalid = false,
  disabled = false,
}: RecordPickerFieldProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      accessibilityValue={value ? { text: value } : undefined}
      disabled={disabled}
      onPress={withImpact(onPress)}
      className={cn(
        "min-h-12 flex-row-reverse items-center gap-2.5 rounded-xl border bg-surface px-3 py-2 active:opacity-80",
        invalid ? "border-warning" : "border-border",
        disabled && "opacity-55",
      )}
    >
      {icon ? <Icon as={icon} color={value ? "foreground" : "mutedForeground"} /> : null}
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className={value ? "font-medium" : "text-muted-foreground"}>
          {value || placeholder}
        </Text>
        {detail ? <Text className="text-[12px] text-muted-foreground">{detail}</Text> : null}
      </View>
      {trailing}
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}
