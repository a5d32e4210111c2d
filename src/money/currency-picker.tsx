import { Select } from "heroui-native/select";
import Check from "lucide-react-native/icons/check";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { currencyDisplayLabel } from "@/domain/money/format";
import { cn } from "@/ui/cn";
import { SelectPopover } from "@/ui/form/select-popover";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

export type CurrencyChoice = {
  code: string;
  symbol?: string | null;
  name?: string | null;
  precision?: number | null;
};

type CurrencyPickerProps = {
  currencies: readonly CurrencyChoice[];
  code: string;
  label: string;
  isCompact: boolean;
  onChange: (code: string) => void;
};

/** The currency of an amount, in the field of the amount itself. */
export function CurrencyPicker({ currencies, code, label, isCompact, onChange }: CurrencyPickerProps) {
  return (
    <Select
      value={{ value: code, label }}
      onValueChange={(option) => {
        if (option && !Array.isArray(option)) onChange(option.value);
      }}
    >
      <Select.Trigger
        variant="unstyled"
        accessibilityRole="button"
        accessibilityLabel="واحد پول"
        hitSlop={isCompact ? 8 : 6}
        className={cn(
          "flex-row-reverse items-center gap-1 bg-surface-secondary",
          isCompact ? "h-7 rounded-[6px] px-2" : "h-9 rounded-[8px] px-2.5",
        )}
      >
        <Text className="font-medium text-[13px] leading-[20px]">{label || "واحد"}</Text>
        <Icon as={ChevronDown} size={ICON_SIZE.xs} color="mutedForeground" />
      </Select.Trigger>
      <SelectPopover placement="top" width={170}>
        {currencies.map((currency) => {
          const name = `${currencyDisplayLabel(currency)} - ${currency.name || currency.code}`;
          return (
            <Select.Item key={currency.code} value={currency.code} label={name} style={OPTION}>
              <Text numberOfLines={1} className="flex-1 text-[14px]">
                {name}
              </Text>
              {currency.code === code ? (
                <Icon as={Check} size={ICON_SIZE.sm} color="accentSoftForeground" />
              ) : null}
            </Select.Item>
          );
        })}
      </SelectPopover>
    </Select>
  );
}

// Plain objects: the widgets' own classes win over a style sheet's in a browser.
const OPTION = {
  minHeight: 44,
  flexDirection: "row-reverse",
  alignItems: "center",
  gap: 8,
  paddingHorizontal: 10,
} as const;
