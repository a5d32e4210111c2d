import ChevronDown from "lucide-react-native/icons/chevron-down";
import { View } from "react-native";
import { useMoneyReadiness } from "@/money/currency-settings";
import { moneyRefusalMessage, useMoneyDisplay } from "@/money/money-display";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { PopoverSelect } from "@/ui/form/select-popover";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import { type DiscountUnit, useDiscountDraft } from "./discount-draft";

const UNITS: { value: DiscountUnit; label: string }[] = [
  { value: "percent", label: "تخفیف درصدی" },
  { value: "amount", label: "تخفیف ثابت" },
];

type DiscountModeFieldProps = {
  /** The discount as a percentage of the base price. */
  value: number;
  onValueChange: (percent: number) => void;
  basePrice: number;
  /** True if the discount is for variants with different prices, and there is no `basePrice` to convert an amount. */
  percentOnly?: boolean;
  currencyLabel: string;
  currencyCode?: string;
  onInvalidChange?: (isInvalid: boolean) => void;
  editable?: boolean;
};

/** An input for a discount, which the user can type as a percentage or as an amount of money. */
export function DiscountModeField({
  value,
  onValueChange,
  basePrice,
  percentOnly = false,
  currencyLabel,
  currencyCode,
  onInvalidChange,
  editable = true,
}: DiscountModeFieldProps) {
  const { colors } = useTheme();
  const boxStyle = useSheetNumberStyle();
  const { ready } = useMoneyReadiness();
  const decimals = useMoneyDisplay().precisionOf(currencyCode);
  const precision = decimals ?? 0;
  const mayEdit = editable && ready && decimals !== null;
  const draft = useDiscountDraft({
    value,
    onValueChange,
    basePrice,
    percentOnly,
    precision,
    onInvalidChange,
  });
  const isPercent = draft.unit === "percent";
  const unit = UNITS.find((one) => one.value === draft.unit) ?? UNITS[0];

  return (
    <View className="gap-1.5">
      <View
        className="flex-row-reverse items-center gap-2"
        style={[boxStyle, draft.isCapped && { borderColor: colors.danger }, !mayEdit && { opacity: 0.6 }]}
      >
        <SheetInput
          value={draft.text}
          onChangeText={draft.changeText}
          onBlur={draft.leave}
          selectTextOnFocus
          editable={mayEdit}
          placeholder="۰"
          {...NUMERIC_KEYBOARD_DONE_PROPS}
          keyboardType={isPercent || precision > 0 ? "decimal-pad" : "number-pad"}
          accessibilityLabel={isPercent ? "میزان تخفیف درصدی" : `میزان تخفیف ثابت به ${currencyLabel}`}
          style={INPUT}
        />
        <PopoverSelect
          options={UNITS}
          value={unit.value}
          isDisabled={!mayEdit || percentOnly}
          onChange={draft.changeUnit}
          placement="top"
          width={200}
          accessibilityLabel={`نوع تخفیف: ${unit.label}`}
          accessibilityHint="برای تغییر نوع تخفیف انتخاب کنید"
          hitSlop={6}
          className="h-9 flex-row-reverse items-center gap-1 rounded-[8px] bg-surface-tertiary px-2.5"
        >
          <Text className="font-medium text-[13px] leading-[20px]">{unit.label}</Text>
          <Icon as={ChevronDown} size={ICON_SIZE.xs} color="mutedForeground" />
        </PopoverSelect>
      </View>
      {draft.problem ? (
        <Text accessibilityRole="alert" className="text-[12px] text-danger-text">
          {moneyRefusalMessage(draft.problem, currencyLabel, precision)}
        </Text>
      ) : null}
      {draft.isCapped ? (
        <Text className="text-[12px] text-danger-text">
          {isPercent ? "به سقف ۱۰۰٪ محدود شد" : "تا سقف قیمت محدود شد"}
        </Text>
      ) : null}
    </View>
  );
}

const INPUT = {
  flex: 1,
  minWidth: 0,
  minHeight: 0,
  borderWidth: 0,
  paddingHorizontal: 0,
  backgroundColor: "transparent",
  fontFamily: FONT.num,
} as const;
