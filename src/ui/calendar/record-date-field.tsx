import CalendarDays from "lucide-react-native/icons/calendar-days";
import { useState } from "react";
import { addDays, daysBetween, formatJalaliDay } from "@/domain/dates/jalali";
import { RecordChoiceChips } from "../form/record-choice-chips";
import { JalaliCalendarSheet } from "./jalali-calendar-sheet";
import { isPickedDay, useDaysAgo } from "./use-days-ago";

type RecordDateFieldProps = {
  /** Days before today. */
  daysAgo: number;
  onChange: (daysAgo: number) => void;
  /**
   * Called after midnight with the new `daysAgo` of a picked date. The date itself stays the same, so this call does
   * not mean that the user has changed anything.
   */
  onRecount?: (daysAgo: number) => void;
  disabled?: boolean;
};

/** Lets the user choose the date of a document or payment: today, yesterday, or an earlier day from the calendar. */
export function RecordDateField({
  daysAgo,
  onChange,
  onRecount = onChange,
  disabled = false,
}: RecordDateFieldProps) {
  const today = useDaysAgo(daysAgo, onRecount);
  const [isOpen, setIsOpen] = useState(false);
  const day = addDays(today, -Math.max(0, daysAgo));
  const isPicked = isPickedDay(daysAgo);
  return (
    <>
      <RecordChoiceChips
        accessibilityLabel="تاریخ"
        disabled={disabled}
        value={isPicked ? "other" : daysAgo === 0 ? "today" : "yesterday"}
        options={[
          { value: "today", label: "امروز" },
          { value: "yesterday", label: "دیروز" },
          { value: "other", label: isPicked ? formatJalaliDay(day) : "روز دیگر", icon: CalendarDays },
        ]}
        onChange={(choice) => {
          if (choice === "today") return onChange(0);
          if (choice === "yesterday") return onChange(1);
          setIsOpen(true);
        }}
      />
      <JalaliCalendarSheet
        mode="single"
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        title="تاریخ سند"
        value={day}
        maxDate={today}
        onConfirm={(picked) => onChange(Math.max(0, daysBetween(picked, today)))}
      />
    </>
  );
}
