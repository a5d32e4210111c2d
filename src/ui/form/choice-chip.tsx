import Check from "lucide-react-native/icons/check";
import { Pressable } from "react-native";
import { cn } from "../cn";
import { withSelection } from "../haptic";
import { ICON_SIZE, Icon } from "../icon";
import { Text } from "../text";

type ChoiceChipProps = {
  label: string;
  selected: boolean;
  onPress: () => void;
  accessibilityLabel?: string;
};

export function ChoiceChip({ label, selected, onPress, accessibilityLabel = label }: ChoiceChipProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      aria-selected={selected}
      hitSlop={4}
      onPress={withSelection(onPress)}
      className={cn(
        "min-h-11 min-w-[72px] max-w-full flex-row-reverse items-center justify-center gap-1.5 rounded-xl border px-3 active:opacity-75",
        selected ? "border-accent bg-accent" : "border-border bg-surface",
      )}
    >
      {selected ? <Icon as={Check} size={ICON_SIZE.xs} color="accentForeground" /> : null}
      <Text
        numberOfLines={1}
        className={cn("shrink font-medium text-[14px] leading-[22px]", selected && "text-accent-foreground")}
      >
        {label}
      </Text>
    </Pressable>
  );
}
