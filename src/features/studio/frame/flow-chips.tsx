/*
 * Draws the rounded chips with which the guided flows ask for options, either one of several or a
 * set of switches. Both groups put a label above their options and render each one through the
 * same `Chip`. None of them keeps state: the parent passes the current value in, and a press only
 * reports the wanted change. A chip therefore changes its look once the parent renders again with
 * the new value.
 */
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { haptic, withSelection } from "@/ui/haptic";
import { SideScroll } from "@/ui/side-scroll";
import { Text } from "@/ui/text";

/**
 * `className` comes last so that a caller can add to the text style, as the scrolling row does to
 * indent its label.
 */
export function FlowFieldLabel({ label, className }: { label: string; className?: string }) {
  return <Text className={cn("font-medium text-[14px] leading-[22px]", className)}>{label}</Text>;
}

type ChipProps = {
  label: string;
  isOn: boolean;
  /**
   * Also picks the state that is announced: a switch reports `aria-checked`, a button
   * `aria-selected`.
   */
  role?: "button" | "switch";
  /** Colour of the dot next to the label. */
  swatch?: string;
  onPress: () => void;
};

/**
 * Content is laid out with `flex-row-reverse`, so the swatch, which comes first in the code, sits
 * to the right of the label.
 */
export function Chip({ label, isOn, role = "button", swatch, onPress }: ChipProps) {
  return (
    <Pressable
      accessibilityRole={role}
      accessibilityLabel={label}
      {...(role === "switch" ? { "aria-checked": isOn } : { "aria-selected": isOn })}
      onPress={onPress}
      className={cn(
        "min-h-10 flex-row-reverse items-center gap-1.5 rounded-full border px-3.5",
        isOn ? "border-accent bg-accent-soft" : "border-border bg-surface-secondary",
      )}
    >
      {swatch ? (
        <View className="h-3.5 w-3.5 rounded-full border border-border" style={{ backgroundColor: swatch }} />
      ) : null}
      <Text className={cn("text-[13px] leading-[20px]", isOn && "font-medium text-accent-soft-foreground")}>
        {label}
      </Text>
    </Pressable>
  );
}

type ChoiceChipsProps<Value extends string> = {
  label: string;
  /**
   * Each `value` is also the React key of its chip, so values must be unique within one list.
   */
  options: readonly { value: Value; label: string; swatch?: string }[];
  value: Value;
  onChange: (value: Value) => void;
};

/** Chips for choosing one of several options, in a row that scrolls sideways. */
export function StudioFlowChoiceChips<Value extends string>({
  label,
  options,
  value,
  onChange,
}: ChoiceChipsProps<Value>) {
  return (
    <View className="gap-2">
      <FlowFieldLabel label={label} className="px-5" />
      <SideScroll gap={8} inset={20}>
        {options.map((option) => (
          <Chip
            key={option.value}
            label={option.label}
            swatch={option.swatch}
            isOn={option.value === value}
            onPress={() => {
              // Pressing the selected chip gives no haptic and no `onChange`, so a choice can be
              // replaced here but not cleared.
              if (option.value === value) return;
              haptic.selection();
              onChange(option.value);
            }}
          />
        ))}
      </SideScroll>
    </View>
  );
}

type ToggleChipsProps<Value extends string> = {
  label: string;
  options: readonly { value: Value; label: string }[];
  /**
   * An option without an entry counts as off, so an empty object is a valid start.
   */
  values: Partial<Record<Value, boolean>>;
  onToggle: (value: Value, isOn: boolean) => void;
};

/** Chips that are switched on and off independently. */
export function StudioFlowToggleChips<Value extends string>({
  label,
  options,
  values,
  onToggle,
}: ToggleChipsProps<Value>) {
  return (
    <View className="gap-2 px-5">
      <FlowFieldLabel label={label} />
      <View className="flex-row-reverse flex-wrap gap-2">
        {options.map((option) => {
          // The press reports the opposite of this value. With `{ a: true }`, pressing a calls
          // `onToggle("a", false)` and pressing b calls `onToggle("b", true)`.
          const isOn = values[option.value] ?? false;
          return (
            <Chip
              key={option.value}
              role="switch"
              label={option.label}
              isOn={isOn}
              onPress={withSelection(() => onToggle(option.value, !isOn))}
            />
          );
        })}
      </View>
    </View>
  );
}
