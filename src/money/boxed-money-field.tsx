import type { ComponentProps } from "react";
import { StyleSheet } from "react-native";
import { useResolveClassNames } from "uniwind";
import { useControlFill } from "@/ui/form/form-card";
import { useTheme } from "@/ui/theme/use-theme";
import { MoneyField } from "./money-field";

/** A money field with the same border and fill as the form fields around it. */
export function BoxedMoneyField({ style, ...field }: ComponentProps<typeof MoneyField>) {
  const { colors } = useTheme();
  const fill = useResolveClassNames(useControlFill());
  return (
    <MoneyField
      {...field}
      style={[{ borderWidth: StyleSheet.hairlineWidth, borderColor: colors.border }, fill, style]}
    />
  );
}
