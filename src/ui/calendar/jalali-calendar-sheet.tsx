import { useState } from "react";
import { View } from "react-native";
import { formatJalaliDay, type IsoDay, isoToJalali, type JalaliMonth, todayIso } from "@/domain/dates/jalali";
import { describeDateRange } from "@/domain/dates/ranges";
import { haptic } from "../haptic";
import { AppSheet, SheetBody } from "../sheet/app-sheet";
import { SheetFooterActions } from "../sheet/sheet-footer-actions";
import { Text } from "../text";
import { type CalendarMode, type DaySelection, selectDay } from "./day-selection";
import { MonthGrid } from "./month-grid";
import { MonthPager } from "./month-pager";

type SingleDay = { mode: "single"; value?: IsoDay | null; onConfirm: (day: IsoDay) => void };
type DayRange = {
  mode: "range";
  value?: { from?: IsoDay | null; to?: IsoDay | null } | null;
  onConfirm: (range: { from: IsoDay; to: IsoDay }) => void;
};
type CalendarProps = (SingleDay | DayRange) & {
  onClose: () => void;
  /** The first and the last day that can be picked. */
  minDate?: IsoDay;
  maxDate?: IsoDay;
  confirmLabel?: string;
};

/** A sheet to pick a day, or a range of days, in the Jalali calendar. */
export function JalaliCalendarSheet({
  isOpen,
  title,
  ...calendar
}: CalendarProps & { isOpen: boolean; title?: string }) {
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={calendar.onClose}
      title={title ?? (calendar.mode === "single" ? "انتخاب تاریخ" : "انتخاب بازه")}
      scrolls={false}
    >
      <Calendar {...calendar} />
    </AppSheet>
  );
}

function Calendar(props: CalendarProps) {
  const { mode, onClose, minDate, maxDate, confirmLabel = "تأیید" } = props;
  const [today] = useState(() => todayIso());
  const [selection, setSelection] = useState(() => selectionOf(props));
  const firstDay = minDate && minDate > today ? minDate : today;
  const [month, setMonth] = useState<JalaliMonth>(() => isoToJalali(selection.from ?? firstDay));
  const { from, to } = selection;

  const confirm = () => {
    if (!from) return;
    haptic.selection();
    if (props.mode === "single") props.onConfirm(from);
    else props.onConfirm({ from, to: to ?? from });
    onClose();
  };

  return (
    <SheetBody
      footer={
        <SheetFooterActions
          primaryLabel={confirmLabel}
          primaryDisabled={!from}
          onPrimaryPress={confirm}
          secondaryLabel="انصراف"
          onSecondaryPress={onClose}
        />
      }
    >
      <View accessibilityLiveRegion="polite" className={mode === "range" ? "min-h-[46px]" : undefined}>
        <Text numberOfLines={1} className="font-bold text-[16px]">
          {summaryOf(mode, selection, today)}
        </Text>
        {from && !to ? (
          <Text className="text-[12px] text-muted-foreground">روز پایان را انتخاب کنید</Text>
        ) : null}
      </View>
      <View className="gap-2 rounded-2xl border border-border bg-surface p-3">
        <MonthPager month={month} onChange={setMonth} today={today} minDate={minDate} maxDate={maxDate} />
        <MonthGrid
          month={month}
          selection={selection}
          today={today}
          isDisabled={(day) => Boolean((minDate && day < minDate) || (maxDate && day > maxDate))}
          onPress={(day) => {
            haptic.selection();
            setSelection(selectDay(mode, selection, day));
          }}
        />
      </View>
    </SheetBody>
  );
}

function selectionOf({ mode, value }: CalendarProps): DaySelection {
  if (mode === "single") return { from: value ?? null, to: value ?? null };
  const from = value?.from ?? null;
  return { from, to: value?.to ?? from };
}

function summaryOf(mode: CalendarMode, { from, to }: DaySelection, today: IsoDay): string {
  if (!from) return mode === "single" ? "روزی انتخاب نشده" : "روز شروع را انتخاب کنید";
  return mode === "single" ? formatJalaliDay(from) : describeDateRange({ from, to: to ?? from }, { today });
}
