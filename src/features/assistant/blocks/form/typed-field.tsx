/*
 * Holds the controls for typed answers: `NumberField` for numbers and amounts of money,
 * `TextField` for text, including card numbers, IBANs and phone numbers. Both are controlled, so
 * an edit goes up through `onChange` and returns as `value`. `TextField` looks up keyboard,
 * formatting and direction in `TYPING` by the field's type, so a new kind of text needs an entry
 * there rather than a component.
 */
import { type TextInputProps, type TextStyle, View } from "react-native";
import type { FormBlockField } from "@/domain/assistant/block-props";
import { groupCardNumber, normalizeCardNumber, normalizeIban } from "@/domain/payments/bank-card";
import { NumericField } from "@/money/numeric-field";
import { useSelectionColorProps } from "@/ui/form/form-control";
import { useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { FormFieldProps } from "./form-field";

/**
 * Empty values are turned into null before `Number` sees them, because `Number(null)` and
 * `Number("")` are both 0, which would look like an answer now that zero is allowed.
 */
export function NumberField({ field, value, error, onChange }: FormFieldProps) {
  const { colors } = useTheme();
  const box = useSheetNumberStyle();
  return (
    <View className="flex-row-reverse items-center gap-2">
      <View className="flex-1">
        <NumericField
          value={value === null || value === undefined || value === "" ? null : Number(value)}
          allowZero
          onChangeValue={onChange}
          onClear={() => onChange(null)}
          accessibilityLabel={field.label}
          placeholder={field.placeholder}
          InputComponent={SheetInput}
          style={{
            ...box,
            color: colors.foreground,
            borderColor: error ? colors.danger : colors.border,
          }}
        />
      </View>
      {field.type === "money" ? <Text className="text-[13px] text-muted-foreground">تومان</Text> : null}
    </View>
  );
}

type Typing = {
  /**
   * Runs on the displayed text after each edit, so it also has to remove what `show` added, such
   * as the grouping of a card number.
   */
  normalize?: (text: string) => string;
  /**
   * Affects the display only; the value passed to `onChange` is the normalized text.
   */
  show?: (text: string) => string;
  input?: TextInputProps;
  /** For numbers that are entered as text, such as card numbers. */
  isLtr?: boolean;
};

const LIMITED = ({ maxLength }: FormBlockField) => ({ maxLength });
const TYPING: Partial<Record<string, Typing>> = {
  card_number: {
    normalize: normalizeCardNumber,
    show: groupCardNumber,
    input: { keyboardType: "number-pad", autoComplete: "cc-number", textContentType: "creditCardNumber" },
    isLtr: true,
  },
  iban: { normalize: normalizeIban, input: { keyboardType: "number-pad" }, isLtr: true },
  tel: {
    input: { keyboardType: "phone-pad", autoComplete: "tel", textContentType: "telephoneNumber" },
    isLtr: true,
  },
  textarea: { input: { multiline: true } },
};
/**
 * For types without an entry: each setting is undefined, which leaves the input's defaults and the
 * field's own `maxLength`.
 */
const PLAIN: Typing = {};
const LTR: TextStyle = { textAlign: "left", writingDirection: "ltr" };

export function TextField({ field, value, error, onChange }: FormFieldProps) {
  const selection = useSelectionColorProps();
  const { normalize, show, input, isLtr } =
    (Object.hasOwn(TYPING, field.type) && TYPING[field.type]) || PLAIN;
  // Keeps the input controlled while there is no answer, and keeps the word "null" from appearing
  // in it.
  const text = value === null || value === undefined ? "" : String(value);
  // The order of the spreads matters: `input` follows the defaults, so `cc-number` replaces
  // `autoComplete="off"` for a card number.
  return (
    <SheetInput
      accessibilityLabel={field.label}
      placeholder={field.placeholder}
      autoCapitalize="none"
      autoCorrect={false}
      autoComplete="off"
      {...selection}
      // `normalize` already limits the length.
      {...(normalize ? undefined : LIMITED(field))}
      {...input}
      value={show ? show(text) : text}
      onChangeText={(typed) => onChange(normalize ? normalize(typed) : typed)}
      invalid={Boolean(error)}
      style={[
        { minHeight: 48 },
        input?.multiline && { minHeight: 96, textAlignVertical: "top" },
        isLtr && LTR,
      ]}
    />
  );
}
