/*
 * Shows a label above a group of chips and reports the chosen value through `onChange`. The parent
 * holds the selection, so the check mark moves only when a new `value` is passed in.
 */
import { View } from "react-native";
import { FieldLabel } from "@/ui/form/field-label";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";

type TerminalChoicesProps<Value extends string> = {
  label: string;
  options: readonly { value: Value; label: string }[];
  value: string | undefined;
  onChange: (value: Value) => void;
  disabled?: boolean;
};

/** Chips to choose one of a few options. The selected option has a check mark. */
export function TerminalChoices<Value extends string>({
  label,
  options,
  value,
  onChange,
  disabled,
}: TerminalChoicesProps<Value>) {
  // A `value` that matches no option counts as no selection: no chip gets a check mark, and the
  // chips receive undefined.
  const chosen = options.find((option) => option.value === value);
  return (
    <View className="gap-1.5">
      <FieldLabel rootClassName="self-end">{label}</FieldLabel>
      <RecordChoiceChips<Value>
        accessibilityLabel={label}
        options={options.map((option) =>
          option === chosen ? { ...option, label: `✓ ${option.label}` } : option,
        )}
        value={chosen?.value}
        onChange={onChange}
        disabled={disabled}
      />
    </View>
  );
}
