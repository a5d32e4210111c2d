/*
 * Draws one forecast week as a card that reads like a sum: opening cash, a row for each source of
 * money in, then money out, and closing cash. The lines come from forecastWeekLines, which looks
 * up each source's key in the week and drops zero amounts. A shortage changes the border, the
 * header and the tone of the closing row together.
 */
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { StyleSheet, View } from "react-native";
import { parseMoney } from "@/domain/accounting/money-values";
import type { ForecastSource, ForecastWeek } from "@/domain/accounting/report-records";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { ReportBarRow } from "../kit/report-bar-row";
import { forecastDays, forecastWeekLines, forecastWeekTitle, isNegativeWeek } from "./cash-forecast";

/**
 * The order of `sources` sets the order of the rows within each direction.
 */
type WeekCardProps = { week: ForecastWeek; sources: readonly ForecastSource[] };

/** One week: opening cash, inflows, outflows and closing cash. */
export function WeekCard({ week, sources }: WeekCardProps) {
  // Evaluated once and passed on to the header. It is true if the week is flagged as negative or
  // its closing cash is below zero.
  const isNegative = isNegativeWeek(week);
  // Both lists can be empty, since sources at zero are left out; a line of text then stands in for
  // the rows.
  const { inflows, outflows } = forecastWeekLines(week, sources);
  return (
    <View
      className={cn(
        "mx-4 overflow-hidden rounded-2xl bg-surface",
        isNegative ? "border-[1.5px] border-warning" : "border border-border",
      )}
    >
      <WeekHeader week={week} isNegative={isNegative} />
      <ReportBarRow title="نقد اول هفته" amount={week.opening} />
      {inflows.map(({ key, title, amount }) => (
        <ReportBarRow key={key} title={title} amount={amount} amountTone="in" />
      ))}
      {outflows.map(({ key, title, amount }) => (
        <ReportBarRow key={key} title={title} amount={amount} amountTone="out" />
      ))}
      {inflows.length + outflows.length === 0 ? (
        <Text className="px-4 py-2.5 text-[12px] text-muted-foreground">
          ورود و خروجی برای این هفته ثبت نشده است.
        </Text>
      ) : null}
      <ReportBarRow
        title="نقد پایان هفته"
        amount={week.closing}
        amountTone={isNegative ? "out" : "plain"}
        emphasis
        separator={false}
      />
    </View>
  );
}

function WeekHeader({ week, isNegative }: { week: ForecastWeek; isNegative: boolean }) {
  // Overdue money in either direction is enough to add the remark to the dates.
  const isOverdue = parseMoney(week.overdueIn) > 0 || parseMoney(week.overdueOut) > 0;
  // Either part can be missing: forecastDays returns undefined for an invalid day, and the second
  // is false if nothing is overdue. Both are filtered out before joining.
  const days = [forecastDays(week.start, week.end), isOverdue && "· شامل سررسیدگذشته‌ها"];
  return (
    <View
      className="flex-row-reverse items-center gap-3 border-separator px-4 py-2.5"
      style={{ borderBottomWidth: StyleSheet.hairlineWidth }}
    >
      <View className="min-w-0 flex-1">
        <Text className="font-bold">{forecastWeekTitle(week.week)}</Text>
        <Text className="text-[12px] text-muted-foreground">{days.filter(Boolean).join(" ")}</Text>
      </View>
      {isNegative ? (
        <View className="flex-row-reverse items-center gap-1">
          <Icon as={TriangleAlert} size={ICON_SIZE.xs} color="warningText" />
          <Text className="font-medium text-[12px] text-warning-text">کسری نقد</Text>
        </View>
      ) : null}
    </View>
  );
}
