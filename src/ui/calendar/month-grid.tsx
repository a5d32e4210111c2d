import { Pressable, View } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import {
  formatJalaliDay,
  type IsoDay,
  type JalaliGridDay,
  type JalaliMonth,
  jalaliMonthGrid,
  WEEKDAY_HEADERS,
  WEEKDAY_NAMES,
} from "@/domain/dates/jalali";
import { cn } from "../cn";
import { Text } from "../text";
import { type DayMark, type DaySelection, markOf } from "./day-selection";

type MonthGridProps = {
  month: JalaliMonth;
  selection: DaySelection;
  today: IsoDay;
  isDisabled: (day: IsoDay) => boolean;
  onPress: (day: IsoDay) => void;
};

/** The weeks of a month, with Saturday at the right. */
export function MonthGrid({ month, selection, today, isDisabled, onPress }: MonthGridProps) {
  return (
    <View className="gap-1">
      <View aria-hidden className="flex-row-reverse">
        {WEEKDAY_HEADERS.map((header) => (
          <Text key={header} className="flex-1 text-[12px] text-center text-muted-foreground">
            {header}
          </Text>
        ))}
      </View>
      {jalaliMonthGrid(month).map((week, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the weeks of a month are never reordered
        <View key={index} className="flex-row-reverse">
          {week.map((day, weekday) =>
            day ? (
              <DayCell
                key={day.iso}
                day={day}
                mark={markOf(selection, day.iso)}
                isToday={day.iso === today}
                isDisabled={isDisabled(day.iso)}
                onPress={() => onPress(day.iso)}
              />
            ) : (
              <View key={WEEKDAY_HEADERS[weekday]} className="flex-1" />
            ),
          )}
        </View>
      ))}
    </View>
  );
}

type DayCellProps = {
  day: JalaliGridDay;
  mark: DayMark;
  isToday: boolean;
  isDisabled: boolean;
  onPress: () => void;
};

function DayCell({ day, mark, isToday, isDisabled, onPress }: DayCellProps) {
  const isChosen = mark !== null && mark !== "inside";
  const spoken = [
    formatJalaliDay(day.iso),
    WEEKDAY_NAMES[day.weekday],
    isToday && "امروز",
    isChosen ? "انتخاب‌شده" : mark === "inside" && "داخل بازه",
  ];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={spoken.filter(Boolean).join("، ")}
      aria-selected={isChosen}
      disabled={isDisabled}
      onPress={onPress}
      className={cn("h-11 flex-1 items-center justify-center active:opacity-70", isDisabled && "opacity-35")}
    >
      {mark && mark !== "only" ? (
        <View className={cn("absolute inset-y-0.5 bg-accent-soft", BAND[mark])} />
      ) : null}
      <View
        className={cn(
          "size-10 items-center justify-center rounded-full",
          isChosen && "bg-accent",
          isToday && !isChosen && "border border-link",
        )}
      >
        <Text
          className={cn(
            "text-[15px] text-center",
            isChosen && "font-bold text-accent-foreground",
            mark === "inside" && "text-accent-soft-foreground",
            isToday && "font-bold",
          )}
        >
          {toPersianNumber(day.jd)}
        </Text>
      </View>
    </Pressable>
  );
}

/** The band behind the days of a range. It starts and ends at the centre of the first and last day's circle. */
const BAND = { first: "right-1/2 left-0", inside: "inset-x-0", last: "right-0 left-1/2" };
