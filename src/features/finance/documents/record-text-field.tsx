import type { ComponentProps } from "react";
import { StyleSheet, TextInput, type TextInputProps } from "react-native";
import { MOBILE_FORM_CONTROL_METRICS, useSelectionColorProps } from "@/ui/form/form-control";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import { RecordFieldGroup } from "../kit/record-field-group";

type RecordTextFieldProps = Omit<TextInputProps, "style"> & {
  invalid?: boolean;
  /** For codes, which are read from left to right. */
  ltr?: boolean;
};

/** The text input in forms that record a document. */
export function RecordTextField({
  invalid = false,
  ltr = false,
  multiline = false,
  editable = true,
  placeholder,
  ...input
}: RecordTextFieldProps) {
  const { colors } = useTheme();
  const selectionColors = useSelectionColorProps();
  return (
    <TextInput
      placeholderTextColor={colors.mutedForeground}
      {...selectionColors}
      {...input}
      // The placeholder is in Persian, so it must run from right to left even in a field for codes.
      placeholder={ltr && placeholder ? `\u2067${placeholder}\u2069` : placeholder}
      multiline={multiline}
      editable={editable}
      style={[
        MOBILE_FORM_CONTROL_METRICS,
        styles.field,
        {
          color: colors.foreground,
          backgroundColor: colors.surface,
          borderColor: invalid ? colors.warning : colors.border,
        },
        ltr && styles.ltr,
        multiline && styles.tall,
        !editable && styles.dimmed,
      ]}
    />
  );
}

type RecordTextGroupProps = Omit<RecordTextFieldProps, "invalid" | "editable"> &
  Pick<ComponentProps<typeof RecordFieldGroup>, "label" | "error" | "hint"> & { disabled: boolean };

/** A `RecordTextField` with its label, and with its error or hint. */
export function RecordTextGroup({ label, error, hint, disabled, ...input }: RecordTextGroupProps) {
  return (
    <RecordFieldGroup label={label} error={error} hint={hint}>
      <RecordTextField accessibilityLabel={label} {...input} invalid={Boolean(error)} editable={!disabled} />
    </RecordFieldGroup>
  );
}

const styles = StyleSheet.create({
  field: {
    borderWidth: 1,
    fontFamily: FONT.regular,
    fontSize: 14,
    textAlign: "right",
    writingDirection: "rtl",
  },
  ltr: { textAlign: "left", writingDirection: "ltr" },
  tall: { height: 96, paddingVertical: 12, lineHeight: 22, textAlignVertical: "top" },
  dimmed: { opacity: 0.55 },
});
