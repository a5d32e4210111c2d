import type { ComponentProps } from "react";
import { MoneyField } from "@/money/money-field";
import { useTheme } from "@/ui/use-theme";

/** An amount in the box of the other terminal fields. */
export function TerminalMoneyField(field: ComponentProps<typeof MoneyField>) {
  const { colors } = useTheme();
  return (
    <MoneyField
      {...field}
      style={{
        borderWidth: 1,
        borderColor: colors.border,
        backgroundColor: colors.surface,
        color: colors.foreground,
      }}
    />
  );
}
