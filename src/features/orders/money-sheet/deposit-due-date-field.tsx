import { useState } from "react";
import { View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import { localDay } from "@/domain/dates/jalali";
import { calendarDayDate, DEPOSIT_DUE_PRESETS, depositDueDayFromDays } from "@/domain/orders/deposit";
import { JalaliCalendarSheet } from "@/ui/calendar/jalali-calendar-sheet";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { Text } from "@/ui/text";

type DepositDueDateFieldProps = {
  /** "YYYY-MM-DD"; null for no due date. */
  value: string | null;
  onChange: (day: string | null) => void;
  label: string;
  /** Adds an option for no due date. */
  optional?: boolean;
  calendar?: boolean;
};

/** Lets the user choose by which day a balance must be paid or, if all is paid, the products must be picked up. */
export function DepositDueDateField({
  value,
  onChange,
  label,
  optional = false,
  calendar = true,
}: DepositDueDateFieldProps) {
  const [isOpen, setIsOpen] = useState(false);
  const presets = DEPOSIT_DUE_PRESETS.map((preset) => ({
    label: preset.label,
    day: depositDueDayFromDays(preset.days),
  }));
  const isCustom = value !== null && presets.every(({ day }) => day !== value);
  const written = value ? formatJalali(calendarDayDate(value)) : "";
  return (
    <View className="gap-2">
      <View className="flex-row-reverse flex-wrap gap-2">
        {optional ? (
          <ChoiceChip
            label="بدون سررسید"
            accessibilityLabel={`${label}: بدون سررسید`}
            selected={value === null}
            onPress={() => onChange(null)}
          />
        ) : null}
        {presets.map((preset) => (
          <ChoiceChip
            key={preset.label}
            label={preset.label}
            accessibilityLabel={`${label} ${preset.label}`}
            selected={preset.day === value}
            onPress={() => onChange(preset.day)}
          />
        ))}
        {calendar ? (
          <ChoiceChip
            label={isCustom ? written : "روز دیگر"}
            accessibilityLabel={`${label}: انتخاب روز از تقویم`}
            selected={isCustom}
            onPress={() => setIsOpen(true)}
          />
        ) : null}
      </View>
      {written ? <Text className="text-[12px] text-muted-foreground">{`${label}: ${written}`}</Text> : null}
      {calendar ? (
        <JalaliCalendarSheet
          mode="single"
          isOpen={isOpen}
          onClose={() => setIsOpen(false)}
          title={label}
          value={value}
          minDate={localDay()}
          onConfirm={onChange}
        />
      ) : null}
    </View>
  );
}
