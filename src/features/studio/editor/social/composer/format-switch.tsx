/*
 * Offers the two picture formats as a row of tabs. The component is controlled: the highlighted
 * tab follows from `value`, and a press just reports the format to the parent.
 */
import { Pressable, View } from "react-native";
import type { StudioSocialFormat } from "@/domain/studio/operations";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { Text } from "@/ui/text";

/**
 * `as const` keeps the values as literal types, so they can be passed to `onChange` as a
 * `StudioSocialFormat` instead of a plain string.
 */
const FORMATS = [
  { value: "POST", label: "پست" },
  { value: "STORY", label: "استوری" },
] as const;

type FormatSwitchProps = { value: StudioSocialFormat; onChange: (format: StudioSocialFormat) => void };

export function FormatSwitch({ value, onChange }: FormatSwitchProps) {
  return (
    <View
      accessibilityRole="tablist"
      className="mx-4 flex-row-reverse gap-1 rounded-xl border border-border bg-surface-secondary p-1"
    >
      {FORMATS.map((format) => {
        // The selected state is derived on each render, so the background, text color and
        // `aria-selected` cannot disagree.
        const isSelected = format.value === value;
        return (
          <Pressable
            key={format.value}
            accessibilityRole="tab"
            accessibilityLabel={format.label}
            aria-selected={isSelected}
            onPress={withSelection(() => onChange(format.value))}
            className={cn(
              "h-10 flex-1 items-center justify-center rounded-[10px]",
              isSelected && "bg-accent",
            )}
          >
            <Text
              className={cn("font-medium", isSelected ? "text-accent-foreground" : "text-muted-foreground")}
            >
              {format.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}
