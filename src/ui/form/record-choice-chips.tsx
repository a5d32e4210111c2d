import { Pressable, View } from "react-native";
import { cn } from "../cn";
import { withSelection } from "../haptic";
import { ICON_SIZE, Icon, type IconComponent } from "../icon";
import { Text } from "../text";

export type ChoiceOption<Value extends string | number> = {
  value: Value;
  label: string;
  /** Needed if several groups on a screen have options with the same label. */
  accessibilityLabel?: string;
  icon?: IconComponent;
  disabled?: boolean;
};

type RecordChoiceChipsProps<Value extends string | number> = {
  options: readonly ChoiceOption<Value>[];
  value: string | number | null | undefined;
  /** Called on every press, even if the option is already selected. */
  onChange: (value: Value) => void;
  accessibilityLabel: string;
  disabled?: boolean;
  /** Two options per row, with room for longer labels. */
  asCards?: boolean;
};

/** Lets the user choose one of a few options, which are all visible. */
export function RecordChoiceChips<Value extends string | number>({
  options,
  value,
  onChange,
  accessibilityLabel,
  disabled = false,
  asCards = false,
}: RecordChoiceChipsProps<Value>) {
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel={accessibilityLabel}
      className={cn("flex-row-reverse flex-wrap gap-2", asCards && "justify-between")}
    >
      {options.map((option) => (
        <Chip
          key={option.value}
          option={option}
          isSelected={option.value === value}
          isDisabled={disabled || option.disabled === true}
          isCard={asCards}
          onPress={withSelection(() => onChange(option.value))}
        />
      ))}
    </View>
  );
}

type ChipProps = {
  option: ChoiceOption<string | number>;
  isSelected: boolean;
  isDisabled: boolean;
  isCard: boolean;
  onPress: () => void;
};

function Chip({ option, isSelected, isDisabled, isCard, onPress }: ChipProps) {
  const { label, icon, accessibilityLabel = label } = option;
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={accessibilityLabel}
      aria-checked={isSelected}
      disabled={isDisabled}
      onPress={onPress}
      className={cn(
        "min-h-11 max-w-full flex-row-reverse items-center justify-center gap-1.5 rounded-xl border px-3.5 active:opacity-80",
        isSelected ? "border-accent-soft-foreground bg-accent-soft" : "border-border bg-surface",
        isCard && "min-h-14 w-[48.5%] justify-start gap-2.5 py-2",
        isDisabled && "opacity-55",
      )}
    >
      {icon ? (
        <Icon
          as={icon}
          size={isCard ? undefined : ICON_SIZE.sm}
          color={isSelected ? "accentSoftForeground" : "mutedForeground"}
        />
      ) : null}
      <Text
        numberOfLines={isCard ? 3 : 1}
        className={cn("shrink", isSelected && "font-medium text-accent-soft-foreground")}
      >
        {label}
      </Text>
    </Pressable>
  );
}
