import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { Text } from "@/ui/text";

type RadioPillsProps<Value extends string> = {
  /** Read out before each choice: several groups of one sheet offer the same words. */
  label: string;
  options: readonly { value: Value; label: string }[];
  value: string | undefined;
  onChange: (value: Value) => void;
  disabled: boolean;
};

/** One of a few choices, all in sight. */
export function RadioPills<Value extends string>({
  label,
  options,
  value,
  onChange,
  disabled,
}: RadioPillsProps<Value>) {
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel={label}
      className="flex-row-reverse flex-wrap gap-2"
    >
      {options.map((option) => {
        const isSelected = option.value === value;
        return (
          <Pressable
            key={option.value}
            accessibilityRole="radio"
            accessibilityLabel={`${label}: ${option.label}`}
            aria-checked={isSelected}
            disabled={disabled}
            onPress={() => {
              haptic.selection();
              onChange(option.value);
            }}
            className={cn(
              "min-h-10 max-w-full items-center justify-center rounded-full border px-4 active:opacity-80 disabled:opacity-50",
              isSelected
                ? "border-accent-soft-foreground bg-accent-soft"
                : "border-border bg-surface-secondary",
            )}
          >
            <Text
              className={cn(
                "font-num text-[13px]",
                isSelected && "font-num-medium text-accent-soft-foreground",
              )}
            >
              {option.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}
