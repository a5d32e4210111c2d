/*
 * Renders a status card for the start of a stock count. A start time takes precedence over a
 * failure in the text, while the failure alone decides the icon colour and the retry link. A count
 * that has started can therefore show its time and still offer a retry.
 */
import Clock from "lucide-react-native/icons/clock";
import { View } from "react-native";
import { isRefused } from "@/core/http/reply";
import { formatClock, formatJalali } from "@/domain/dates/format-jalali";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";

/**
 * If both `startedAt` and `failure` are null, the card says that the count is being started.
 */
type CountNoticeProps = { startedAt: string | null; failure: Error | null; onRetry: () => void };

/** Shows whether and when the count started, because counted quantities are compared with the stock at that moment. */
export function CountNotice({ startedAt, failure, onRetry }: CountNoticeProps) {
  // The failure's own message is shown only if `isRefused` accepts it; other failures get just the
  // general sentence.
  return (
    <View
      accessibilityLiveRegion="polite"
      className="flex-row-reverse items-center gap-2 rounded-2xl border border-border bg-surface px-4 py-2.5"
    >
      <Icon as={Clock} size={ICON_SIZE.sm} color={failure ? "warningText" : "mutedForeground"} />
      <Text className="flex-1 text-[12px] text-muted-foreground">
        {startedAt
          ? `شمارش از ${formatJalali(startedAt, { withYear: false })}، ساعت ${formatClock(startedAt)} شروع شده است.`
          : failure
            ? `${isRefused(failure) ? `${failure.message}\n` : ""}شمارش هنوز شروع نشده است.`
            : "در حال شروع شمارش…"}
      </Text>
      {failure ? <TextLink label="تلاش دوباره" onPress={onRetry} className="px-1" /> : null}
    </View>
  );
}
