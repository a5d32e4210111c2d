import { MoneyField } from "@/money/money-field";
import { useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

/** The label above a field of a money sheet. The negative margin moves it closer to its field. */
export function FieldLabel({ children }: { children: string }) {
  return <Text className="-mb-1.5 mt-1 font-medium text-[13px] text-muted-foreground">{children}</Text>;
}

type SheetTextInputProps = {
  value: string;
  onChangeText: (text: string) => void;
  placeholder: string;
  accessibilityLabel: string;
};

export const SheetTextInput = (props: SheetTextInputProps) => <SheetInput {...props} />;

type SheetMoneyInputProps = {
  value: number;
  onChangeValue: (value: number) => void;
  currencyCode?: string;
  accessibilityLabel: string;
  /** Shows the amount in a warning colour, for example because it is too high. */
  warn?: boolean;
};

export function SheetMoneyInput({ warn = false, ...field }: SheetMoneyInputProps) {
  const { colors } = useTheme();
  const numberStyle = useSheetNumberStyle();
  return (
    <MoneyField
      {...field}
      allowZero
      placeholder="۰"
      InputComponent={SheetInput}
      style={{
        ...numberStyle,
        color: warn ? colors.warningText : colors.foreground,
      }}
    />
  );
}
