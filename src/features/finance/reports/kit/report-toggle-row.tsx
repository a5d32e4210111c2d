/*
 * Draws a labelled on/off setting as one pressable card. It is controlled: a press reports the
 * opposite of `value`, and the display changes only when the caller passes the new value back.
 */
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { AppSwitch } from "@/ui/form/app-switch";
import { withSelection } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { FinanceCardGroup } from "../../kit/section";

type ReportToggleRowProps = {
  label: string;
  hint?: string;
  value: boolean;
  /**
   * Receives the new state: a press while `value` is true passes false.
   */
  onChange: (value: boolean) => void;
  disabled?: boolean;
};

/** The whole row is the switch; the `AppSwitch` at its end only displays the state. */
export function ReportToggleRow({ label, hint, value, onChange, disabled = false }: ReportToggleRowProps) {
  // The inner switch is hidden from screen readers, touches and the tab order. Otherwise the
  // setting would be announced twice, and a touch on the switch could miss the row's handler.
  return (
    <FinanceCardGroup>
      <Pressable
        accessibilityRole="switch"
        accessibilityLabel={label}
        accessibilityHint={hint}
        aria-checked={value}
        aria-disabled={disabled}
        disabled={disabled}
        onPress={withSelection(() => onChange(!value))}
        className={cn("min-h-14 flex-row-reverse items-center gap-3 px-4 py-2.5", disabled && "opacity-55")}
      >
        <View className="min-w-0 flex-1">
          <Text className="font-medium">{label}</Text>
          {hint ? (
            <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
              {hint}
            </Text>
          ) : null}
        </View>
        <View aria-hidden importantForAccessibility="no-hide-descendants" pointerEvents="none">
          <AppSwitch isSelected={value} tabIndex={-1} />
        </View>
      </Pressable>
    </FinanceCardGroup>
  );
}
