/*
 * Renders one option as a rounded chip whose colours and font weight show whether it is selected.
 * It keeps no state: the parent passes `selected` and must update it in response to `onPress`,
 * which is wrapped for haptic feedback.
 */
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { Text } from "@/ui/text";

type OptionChipProps = { label: string; selected: boolean; onPress: () => void };

export const OptionChip = ({ label, selected, onPress }: OptionChipProps) => (
  <AnimatedPressable
    accessibilityRole="checkbox"
    accessibilityLabel={label}
    aria-checked={selected}
    onPress={withSelection(onPress)}
    className={cn(
      "min-h-10 justify-center rounded-xl border px-3.5 py-1.5",
      selected ? "border-accent bg-accent-soft" : "border-border bg-surface",
    )}
  >
    <Text className={cn("text-[13px]", selected && "font-medium text-accent-soft-foreground")}>{label}</Text>
  </AnimatedPressable>
);
