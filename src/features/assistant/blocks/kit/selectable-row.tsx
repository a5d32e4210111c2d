/*
 * Renders one option as a row with a label, an optional description and optional leading content,
 * such as colour swatches. It is announced as a radio button but knows nothing of its neighbours,
 * so the parent must see to it that only one row is `selected` at a time.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";

type SelectableRowProps = {
  label: string;
  description?: string;
  selected: boolean;
  disabled: boolean;
  onPress: () => void;
  leading?: ReactNode;
};

export function SelectableRow({
  label,
  description,
  selected,
  disabled,
  onPress,
  leading,
}: SelectableRowProps) {
  // A selected row keeps its accent background while disabled, so the choice remains visible
  // during a submission; only unselected rows turn grey.
  return (
    <AnimatedPressable
      accessibilityRole="radio"
      accessibilityLabel={label}
      aria-checked={selected}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "min-h-11 flex-row-reverse items-center gap-3 rounded-xl border px-3 py-2.5",
        selected ? "border-accent bg-accent-soft" : "border-border bg-surface",
        disabled && !selected && "bg-surface-secondary",
      )}
    >
      {leading}
      <View className="min-w-0 flex-1">
        <Text
          className={cn(
            "font-medium",
            disabled && "text-muted-foreground",
            selected && "text-accent-soft-foreground",
          )}
        >
          {label}
        </Text>
        {description ? (
          <Text
            className={cn("text-[12px]", selected ? "text-accent-soft-foreground" : "text-muted-foreground")}
          >
            {description}
          </Text>
        ) : null}
      </View>
    </AnimatedPressable>
  );
}
