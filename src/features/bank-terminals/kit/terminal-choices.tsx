import { View } from "react-native";
import { TerminalButton } from "./terminal-parts";

type TerminalChoicesProps<Value extends string> = {
  options: readonly { value: Value; label: string }[];
  value: string | undefined;
  onChange: (value: Value) => void;
  disabled?: boolean;
};

/** A few buttons of which the chosen one is ticked. */
export function TerminalChoices<Value extends string>({
  options,
  value,
  onChange,
  disabled,
}: TerminalChoicesProps<Value>) {
  return (
    <View className="flex-row-reverse flex-wrap gap-2">
      {options.map((option) => (
        <TerminalButton
          key={option.value}
          label={option.value === value ? `✓ ${option.label}` : option.label}
          disabled={disabled}
          onPress={() => onChange(option.value)}
        />
      ))}
    </View>
  );
}
