/*
 * Shows the current fiscal year with its status and dates, or a short text in its place.
 * `FiscalYearCard` draws the same frame and icon in both cases, so the card stays put while its
 * content changes. It hands a loaded year to `Year` and otherwise asks `inPlaceOfYear` for the
 * text.
 */
import Calendar from "lucide-react-native/icons/calendar";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { FISCAL_YEAR_STATUS_LABELS } from "@/domain/accounting/codes";
import { fiscalYearBounds } from "@/domain/accounting/fiscal-years";
import type { FiscalYear } from "@/domain/accounting/records";
import { formatJalaliDay } from "@/domain/dates/jalali";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { AccountingTagChip } from "../chips";

/**
 * A null `year` can mean loading, failed or not defined, so the two flags tell these apart. A year
 * that is present is shown even if `failed` is true, for example after a refresh that didn't
 * succeed.
 */
type FiscalYearCardProps = { year: FiscalYear | null; loading: boolean; failed: boolean };

export function FiscalYearCard({ year, loading, failed }: FiscalYearCardProps) {
  return (
    <View
      accessibilityRole="summary"
      className="mx-4 flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3"
    >
      <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
        <Icon as={Calendar} color="accentSoftForeground" />
      </View>
      <View className="min-w-0 flex-1 gap-0.5">
        {year && !loading ? (
          <Year year={year} />
        ) : (
          <Text className="text-[13px] text-muted-foreground">{inPlaceOfYear(loading, failed)}</Text>
        )}
      </View>
    </View>
  );
}

/**
 * The order matters: loading hides an earlier failure, and "not defined" is claimed only when the
 * request has neither failed nor is still running.
 */
function inPlaceOfYear(loading: boolean, failed: boolean): string {
  if (loading) return "در حال بارگذاری…";
  return failed ? "سال مالی بارگذاری نشد." : "هنوز سال مالی تعریف نشده است.";
}

function Year({ year }: { year: FiscalYear }) {
  // The end of a year and its closing are separate facts. A year that has ended with any status
  // but "CLOSED" gets the warning below. A status without a label is shown as its raw code.
  const { name, status, hasEnded } = year;
  const { from, to } = fiscalYearBounds(year);
  return (
    <>
      <View className="flex-row-reverse items-center gap-2">
        <Text numberOfLines={1} className="shrink font-num-bold">{`سال مالی ${name}`}</Text>
        <AccountingTagChip label={FISCAL_YEAR_STATUS_LABELS[status] ?? status} />
      </View>
      <Text className="text-[12px] text-muted-foreground">
        {`${formatJalaliDay(from)} تا ${formatJalaliDay(to)}`}
      </Text>
      {hasEnded && status !== "CLOSED" ? (
        <View className="mt-1 flex-row-reverse items-center gap-1.5">
          <Icon as={TriangleAlert} size={ICON_SIZE.xs} color="warningText" />
          <Text className="min-w-0 flex-1 text-[12px] text-warning-text">
            این سال مالی تمام شده ولی هنوز بسته نشده است.
          </Text>
        </View>
      ) : null}
    </>
  );
}
