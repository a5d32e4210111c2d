import { useState } from "react";
import { type StyleProp, type TextStyle, View } from "react-native";
import { currencyDisplayLabel, type DisplayCurrency, displayCurrencyPrecision } from "@/domain/money/format";
import { CURRENCY_RATE_REQUIRED_MESSAGE } from "@/domain/money/rate-required";
import type { MoneyTextProblem } from "@/domain/text/numeric-input";
import { amountInWords } from "@/domain/text/words";
import { MOBILE_COMPACT_FORM_CONTROL_METRICS, MOBILE_FORM_CONTROL_METRICS } from "@/ui/form/form-control";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { CurrencyMissing } from "./currency-missing";
import { type CurrencyChoice, CurrencyPicker } from "./currency-picker";
import { useMoneyReady } from "./currency-settings";
import { FieldNote } from "./field-note";
import { LivePriceHint } from "./live-prices";
import { isSellableCurrency, type MoneyDisplay, moneyRefusalMessage, useMoneyDisplay } from "./money-display";
import { NumericField, type NumericFieldProps, splitTextStyle } from "./numeric-field";

type MoneyFieldProps = Omit<
  NumericFieldProps,
  "mode" | "maxDecimals" | "strictDecimals" | "onRefuse" | "adjustsFontSizeToFit"
> & {
  /** When omitted, the currency of the surrounding `MoneyScope`, else the business currency. */
  currencyCode?: string;
  /** Displayed if the currency's record has no symbol. */
  currencySymbol?: string | null;
  /** Enables the field before the business currency is known. For a currency that does not depend on the business. */
  fixedCurrency?: boolean;
  currencies?: readonly CurrencyChoice[];
  /** Turns the label of the currency into a picker if there are several `currencies`. */
  onChangeCurrencyCode?: (code: string) => void;
  /** Below a price in a foreign currency, shows its value at the latest rate, or that a rate is required. */
  showSellableHint?: boolean;
  showWords?: boolean;
  variant?: keyof typeof BOX;
  style?: StyleProp<TextStyle>;
};

/** An input for an amount in major units of a currency. Text that is not clearly an amount is treated as invalid. */
export function MoneyField({
  currencyCode,
  currencySymbol,
  fixedCurrency = false,
  currencies = [],
  onChangeCurrencyCode,
  showSellableHint = false,
  showWords = false,
  variant = "default",
  style,
  textAlign = variant === "payment" ? "center" : "right",
  placeholder,
  editable = true,
  ...field
}: MoneyFieldProps) {
  const [problem, setProblem] = useState<MoneyTextProblem>();
  const display = useMoneyDisplay();
  const isMoneyReady = useMoneyReady();
  const isReady = fixedCurrency || isMoneyReady;
  const currency = currencyOf(currencyCode, currencies, display);
  const decimals = displayCurrencyPrecision(currency);
  const label = currencyDisplayLabel({ code: currency.code, symbol: currency.symbol || currencySymbol });
  const isLocked = !isReady || decimals === null;
  const isPayment = variant === "payment";
  const { textStyle, boxStyle } = splitTextStyle(style);
  const words =
    showWords && !problem && field.value && field.value > 0 ? amountInWords(field.value, label) : "";

  return (
    <View>
      <View style={[ROW, boxStyle, BOX[variant]]}>
        <NumericField
          {...field}
          mode={decimals ? "decimal" : "integer"}
          maxDecimals={decimals ?? 0}
          strictDecimals
          onRefuse={setProblem}
          placeholder={isLocked ? "…" : placeholder}
          editable={editable && !isLocked}
          textAlign={textAlign}
          adjustsFontSizeToFit
          style={[NUMBER, textStyle, isPayment && PAYMENT_NUMBER]}
        />
        {!isLocked && onChangeCurrencyCode && currencies.length > 1 ? (
          <CurrencyPicker
            currencies={currencies}
            code={currency.code}
            label={label}
            isCompact={variant === "compact"}
            onChange={onChangeCurrencyCode}
          />
        ) : (
          <Text
            maxFontSizeMultiplier={1.3}
            className={
              isPayment
                ? "absolute left-1 font-medium text-[14px] leading-[22px] text-muted-foreground"
                : "font-medium text-[13px] leading-[20px] text-muted-foreground"
            }
          >
            {isReady ? label : ""}
          </Text>
        )}
      </View>
      {problem ? (
        <FieldNote alert className="text-danger-text">
          {moneyRefusalMessage(problem, label, decimals ?? 0)}
        </FieldNote>
      ) : null}
      {showSellableHint && !isSellableCurrency(currency.code, display.business.code) ? (
        <LivePriceHint
          price={field.value ?? 0}
          currencyCode={currency.code}
          fallback={<FieldNote>{CURRENCY_RATE_REQUIRED_MESSAGE}</FieldNote>}
        />
      ) : null}
      {fixedCurrency ? null : <CurrencyMissing />}
      {isPayment && showWords ? (
        <View className="h-12">
          <FieldNote numberOfLines={2} className="text-center">
            {words}
          </FieldNote>
        </View>
      ) : null}
      {words && !isPayment ? <FieldNote>{words}</FieldNote> : null}
    </View>
  );
}

function currencyOf(
  code: string | undefined,
  currencies: readonly CurrencyChoice[],
  display: MoneyDisplay,
): DisplayCurrency {
  const chosen = currencies.find((currency) => currency.code === code);
  if (!chosen) return display.resolve(code);
  return {
    code: chosen.code,
    symbol: chosen.symbol ?? null,
    precision: chosen.precision ?? display.precisionOf(code),
  };
}

const ROW = { flexDirection: "row-reverse", alignItems: "center", gap: 8 } as const;
const BOX = {
  default: MOBILE_FORM_CONTROL_METRICS,
  compact: MOBILE_COMPACT_FORM_CONTROL_METRICS,
  payment: {
    minHeight: 104,
    paddingHorizontal: 48,
    paddingVertical: 12,
    borderWidth: 0,
    backgroundColor: "transparent",
  },
} as const;
const NUMBER = {
  flex: 1,
  alignSelf: "stretch",
  fontFamily: FONT.regular,
  fontVariant: ["tabular-nums"],
} satisfies TextStyle;
const PAYMENT_NUMBER = { fontFamily: FONT.bold, fontSize: 52, lineHeight: 78 };
