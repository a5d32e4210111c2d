/*
 * Shows a label beside a switch whose state the parent holds, through `isOn` and `onChange`.
 */
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { AppSwitch } from "@/ui/form/app-switch";
import { Text } from "@/ui/text";

type SwitchRowProps = {
  label: string;
  /**
   * Passed to the switch in place of `label`, which stays the visible text, for rows whose label
   * is unclear without its surroundings.
   */
  accessibilityLabel?: string;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
  disabled?: boolean;
};

export function SwitchRow({ label, accessibilityLabel = label, isOn, onChange, disabled }: SwitchRowProps) {
  return (
    <View className="min-h-11 flex-row-reverse items-center justify-between gap-3">
      <Text className={cn("flex-1", disabled && "text-muted-foreground")}>{label}</Text>
      <AppSwitch
        accessibilityLabel={accessibilityLabel}
        isDisabled={disabled}
        isSelected={isOn}
        onSelectedChange={onChange}
      />
    </View>
  );
}
