/*
 * Number inputs for record forms, styled like the other form controls. `RecordMoneyField` builds
 * on `RecordNumberField` and lays the currency's label over its left side, without catching taps.
 */
import type { ComponentProps } from "react";
import { View } from "react-native";
import { useMoneyReady } from "@/money/currency-settings";
import { useMoneyDisplay } from "@/money/money-display";
import { NumericField } from "@/money/numeric-field";
import { MOBILE_FORM_CONTROL_METRICS } from "@/ui/form/form-control";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * `style` and `mode` are left out because the field sets both itself; `invalid` changes only the
 * border colour.
 */
type RecordNumberFieldProps = Omit<ComponentProps<typeof NumericField>, "style" | "mode"> & {
  invalid?: boolean;
};

/** The input for whole numbers in forms that record a document. */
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

/** For amounts in whole units of the currency, such as a fee. A screen's main amount uses `RecordAmountHero`. */
export function RecordMoneyField({ editable = true, ...field }: RecordNumberFieldProps) {
  // Until this is true, the field shows "…", has no currency label and cannot be edited, even if
  // the caller passes `editable`. The placeholder comes after the spread, so it also replaces one
  // given by the caller.
  const isReady = useMoneyReady();
  const currency = useMoneyDisplay().labelOf();
  return (
    <View className="justify-center">
      <RecordNumberField
        strictDecimals
        {...field}
        placeholder={isReady ? "۰" : "…"}
        editable={editable && isReady}
      />
      <Text
        maxFontSizeMultiplier={1.3}
        pointerEvents="none"
        className="absolute left-3 font-medium text-[13px] text-muted-foreground"
      >
        {isReady ? currency : ""}
      </Text>
    </View>
  );
}
