/*
 * Shows the date of a report as a button that opens a calendar, with a shortcut back to today
 * beside it. The chosen day isn't stored here: it comes in through `value` and leaves through
 * `onChange`, and the component keeps just whether the calendar is open.
 */
import CalendarDays from "lucide-react-native/icons/calendar-days";
import { type ReactNode, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { formatJalaliDay, isIsoDay } from "@/domain/dates/jalali";
import { JalaliCalendarSheet } from "@/ui/calendar/jalali-calendar-sheet";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

type ReportAsOfBarProps = {
  /** The route's parameter: an ISO date, or empty for today. */
  value: string;
  /**
   * Receives an empty string for today, from the shortcut and from the calendar alike. The
   * parameter then stands for the current day instead of fixing a date that would be out of date
   * tomorrow.
   */
  onChange: (asOf: string) => void;
  /**
   * Placed at the far end of the bar, after a flexible spacer.
   */
  children?: ReactNode;
};

/** Lets the user choose the date of a report that shows the balances on one day. */
export function ReportAsOfBar({ value, onChange, children }: ReportAsOfBarProps) {
  const [isOpen, setIsOpen] = useState(false);
  const today = useTehranDay();
  // An invalid parameter is treated like an empty one, so the calendar gets a valid day.
  const day = isIsoDay(value) ? value : today;
  // Also true if the parameter spells out today's date; the shortcut is then hidden.
  const isToday = day === today;
  const dayText = formatJalaliDay(day);
  return (
    <View
      className="min-h-[60px] flex-row-reverse items-center gap-3 border-border px-4 py-2"
      style={HAIRLINE_BELOW}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`تاریخ گزارش، ${dayText}`}
        accessibilityHint="تاریخ دیگری انتخاب کنید"
        onPress={withSelection(() => setIsOpen(true))}
        className="min-h-10 flex-row-reverse items-center gap-2 rounded-xl border border-border bg-surface px-3 active:opacity-75"
      >
        <Icon as={CalendarDays} size={ICON_SIZE.sm} />
        <Text className="font-medium text-[13px]">{`${isToday ? "امروز،" : "تا"} ${dayText}`}</Text>
      </Pressable>
      {isToday ? null : (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="برگشت به امروز"
          hitSlop={8}
          onPress={() => onChange("")}
          className="active:opacity-60"
        >
          <Text className="font-medium text-[13px] text-link">امروز</Text>
        </Pressable>
      )}
      <View className="flex-1" />
      {children}
      <JalaliCalendarSheet
        mode="single"
        title="تاریخ گزارش"
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        value={day}
        maxDate={today}
        onConfirm={(picked) => onChange(picked === today ? "" : picked)}
      />
    </View>
  );
}

const HAIRLINE_BELOW = { borderBottomWidth: StyleSheet.hairlineWidth };
