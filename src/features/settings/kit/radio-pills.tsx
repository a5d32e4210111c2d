import { RecordChoiceChips } from "@/ui/form/record-choice-chips";

type RadioPillsProps<Value extends string> = {
  /** Read out before each choice: several groups of one sheet offer the same words. */
  label: string;
  options: readonly { value: Value; label: string }[];
  value: string | undefined;
  onChange: (value: Value) => void;
  disabled: boolean;
};

/** One of a few choices, all in sight. */
export function RadioPills<Value extends string>({ label, options, ...choice }: RadioPillsProps<Value>) {
  return (
    <RecordChoiceChips
      {...choice}
      accessibilityLabel={label}
      options={options.map((option) => ({ ...option, accessibilityLabel: `${label}: ${option.label}` }))}
    />
  );
}
