/*
 * Chooses the control for a form field by the field's type and frames it with a label above and a
 * line of text below. The controls share one set of props, so the parent can store values without
 * knowing which control is shown.
 */
import type { ComponentType } from "react";
import { View } from "react-native";
import type { FormBlockField } from "@/domain/assistant/block-props";
import { Text } from "@/ui/text";
import { MultiSelectField, SelectField } from "./select-field";
import { NumberField, TextField } from "./typed-field";

export type FormFieldProps = {
  field: FormBlockField;
  value: unknown;
  error?: string;
  onChange: (value: unknown) => void;
  /** Whether the options are expanded. Only single-choice fields use this and `onToggle`. */
  isOpen: boolean;
  onToggle: () => void;
};

const CONTROLS: Partial<Record<string, ComponentType<FormFieldProps>>> = {
  select: SelectField,
  province: SelectField,
  city: SelectField,
  multi_select: MultiSelectField,
  number: NumberField,
  money: NumberField,
};

/**
 * An error takes the place of the hint, so at most one of the two appears below the control.
 */
export function FormField(props: FormFieldProps) {
  const { field, error } = props;
  // `hasOwn` keeps a type such as `constructor` from finding a function on `Object.prototype`.
  // Types without an entry, such as `iban`, fall back to `TextField`.
  const Control = (Object.hasOwn(CONTROLS, field.type) && CONTROLS[field.type]) || TextField;
  return (
    <View className="gap-1.5">
      <Text className="font-medium text-[13px]">
        {field.label}
        {field.required ? " *" : ""}
      </Text>
      <Control {...props} />
      {error ? (
        <Text accessibilityLiveRegion="polite" className="text-[12px] text-danger-text">
          {error}
        </Text>
      ) : field.hint ? (
        <Text className="text-[12px] text-muted-foreground">{field.hint}</Text>
      ) : null}
    </View>
  );
}
