import { type ReactNode, useState } from "react";
import { Keyboard, TextInput, type TextInputProps, View } from "react-native";
import { amountInWords } from "@/domain/text/words";
import { CurrencyMissing } from "@/money/currency-missing";
import { useMoneyReady } from "@/money/currency-settings";
import { useMoneyDisplay } from "@/money/money-display";
import { NumericField } from "@/money/numeric-field";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import { useWasEver } from "@/ui/use-was-ever";
import { FormAlert } from "./form-alerts";
import { useMoneyRefusal } from "./use-money-refusal";

type RecordAmountHeroProps = {
  label: string;
  /** In whole units of the currency. */
  value: number;
  onChangeValue: (value: number) => void;
  accessibilityLabel: string;
  error?: string | null;
  accessory?: ReactNode;
  editable?: boolean;
  autoFocus?: boolean;
  /**
   * Called with true when the text becomes invalid, and with false when it is valid again. In between, `value` differs
   * from what the user sees.
   */
  onInvalidChange?: (isInvalid: boolean) => void;
};

/** The large amount at the top of a record form. */
export function RecordAmountHero({
  label,
  value,
  onChangeValue,
  accessibilityLabel,
  error,
  accessory,
  editable = true,
  autoFocus = true,
  onInvalidChange,
}: RecordAmountHeroProps) {
  const { colors } = useTheme();
  const isReady = useMoneyReady();
  const currency = useMoneyDisplay().labelOf();
  const refusal = useMoneyRefusal();
  const problem = refusal.message || error;
  return (
    <View className="items-center gap-1">
      <Text className="text-[13px] text-center text-muted-foreground">{label}</Text>
      <View
        className={cn(
          "justify-center self-stretch rounded-2xl border bg-surface",
          problem ? "border-warning" : "border-border",
        )}
      >
        <NumericField
          mode="integer"
          strictDecimals
          value={value}
          onChangeValue={onChangeValue}
          onRefuse={refusal.fieldProps.onRefuse}
          onInvalidChange={(isInvalid) => {
            refusal.fieldProps.onInvalidChange(isInvalid);
            onInvalidChange?.(isInvalid);
          }}
          InputComponent={autoFocus ? FocusedInput : TextInput}
          editable={editable && isReady}
          placeholder={isReady ? "۰" : "…"}
          accessibilityLabel={`${accessibilityLabel} (${currency})`}
          textAlign="center"
          adjustsFontSizeToFit
          style={{ ...AMOUNT, color: colors.foreground }}
        />
        <Text
          maxFontSizeMultiplier={1.3}
          pointerEvents="none"
          className="absolute left-3 font-medium text-muted-foreground"
        >
          {isReady ? currency : ""}
        </Text>
      </View>
      <Text
        numberOfLines={2}
        maxFontSizeMultiplier={1.3}
        className="min-h-[20px] text-[12px] text-center text-muted-foreground"
      >
        {value > 0 && !refusal.message ? amountInWords(value, currency) : ""}
      </Text>
      {problem ? <FormAlert text={problem} /> : null}
      <CurrencyMissing />
      {accessory}
    </View>
  );
}

/**
 * An input that takes the focus once it is editable. If the currency had not loaded at first, the input mounts again
 * when it becomes editable, and takes the focus unless the user is already typing elsewhere. It uses `autoFocus`
 * because `focus()`, called during the page transition, opens no keyboard on Android.
 */
function FocusedInput(props: TextInputProps) {
  const isReady = useWasEver(props.editable === true);
  const [wasLate] = useState(!isReady);
  const isTypingElsewhere = wasLate && Keyboard.isVisible();
  return <TextInput key={String(isReady)} autoFocus={isReady && !isTypingElsewhere} {...props} />;
}

const AMOUNT = {
  minHeight: 64,
  // Room for the currency at the left, and as much at the right so that the amount stays centred.
  paddingHorizontal: 56,
  fontFamily: FONT.bold,
  fontSize: 40,
  lineHeight: 60,
  fontVariant: ["tabular-nums" as const],
};
