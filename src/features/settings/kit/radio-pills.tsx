import { RecordChoiceChips } from "@/ui/form/record-choice-chips";

type RadioPillsProps<Value extends string> = {
  /** Screen readers read the label before each option, because two groups may have options with the same text. */
  label: string;
  options: readonly { value: Value; label: string }[];
  value: string | undefined;
  onChange: (value: Value) => void;
  disabled: boolean;
};

/** Lets the user choose one of a few options, which are all visible. */
export function RadioPills<Value extends string>({ label, options, ...choice }: RadioPillsProps<Value>) {
  return (
    <RecordChoiceChips
      {...choice}
      accessibilityLabel={label}
      options={options.map((option) => ({ ...option, accessibilityLabel: `${label}: ${option.label}` }))}
    />
  );
}
