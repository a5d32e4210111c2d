import type { ComponentProps } from "react";
import { NumericField } from "@/money/numeric-field";
import { MOBILE_FORM_CONTROL_METRICS } from "@/ui/form/form-control";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";

type RecordNumberFieldProps = Omit<ComponentProps<typeof NumericField>, "style" | "mode"> & {
  invalid?: boolean;
};

/** The input for whole numbers of the record forms. */
export function RecordNumberField({ invalid = false, ...field }: RecordNumberFieldProps) {
  const { colors } = useTheme();
  return (
    <NumericField
      mode="integer"
      {...field}
      style={{
        ...MOBILE_FORM_CONTROL_METRICS,
        borderWidth: 1,
        borderColor: invalid ? colors.warning : colors.border,
        backgroundColor: colors.surface,
        color: colors.foreground,
        fontFamily: FONT.num,
      }}
    />
  );
}
