/*
 * Shows the current currency as a small button that opens a list of the others. It keeps no state:
 * the parent passes `code` and `label`, and has to update them after `onChange` reports the picked
 * code.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { currencyDisplayLabel } from "@/domain/money/format";
import { cn } from "@/ui/cn";
import { PopoverSelect } from "@/ui/form/select-popover";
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
  /**
   * If this is empty, the button shows a general word for "unit".
   */
  label: string;
  /**
   * The compact button is 28 points high and gets 8 of `hitSlop` per side, 44 in all; the larger
   * one reaches 36 + 12 = 48.
   */
  isCompact: boolean;
  onChange: (code: string) => void;
};

/** Lets the user pick the currency of an amount; displayed inside the amount's field. */
export function CurrencyPicker({ currencies, code, label, isCompact, onChange }: CurrencyPickerProps) {
  // The `Set` drops a repeated text, so a currency whose display label equals its name is listed
  // as one word, not twice with a dash.
  return (
    <PopoverSelect
      options={currencies.map((currency) => ({
        value: currency.code,
        label: [...new Set([currencyDisplayLabel(currency), currency.name || currency.code])].join(" - "),
      }))}
      value={code}
      onChange={onChange}
      placement="top"
      width={170}
      accessibilityLabel="واحد پول"
      hitSlop={isCompact ? 8 : 6}
      className={cn(
        "flex-row-reverse items-center gap-1 bg-surface-secondary",
        isCompact ? "h-7 rounded-[6px] px-2" : "h-9 rounded-[8px] px-2.5",
      )}
    >
      <Text className="font-medium text-[13px] leading-[20px]">{label || "واحد"}</Text>
      <Icon as={ChevronDown} size={ICON_SIZE.xs} color="mutedForeground" />
    </PopoverSelect>
  );
}
