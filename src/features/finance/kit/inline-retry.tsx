import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { ActivityIndicator, Pressable } from "react-native";
import { isForbidden } from "@/core/http/reply";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type FinanceInlineRetryProps = {
  query: { error: unknown; refetch: () => unknown; isFetching: boolean };
  message?: string;
  className?: string;
};

type Read = { data: unknown; errorUpdateCount: number };

/**
 * Whether a request failed and there is still no data. Stays true during a retry, so that `FinanceInlineRetry` stays on
 * the screen and can show the progress.
 */
export const hasFailed = ({ data, errorUpdateCount }: Read) => data === undefined && errorUpdateCount > 0;

/** Shown where one part of a screen failed to load. Renders nothing if the user may not see that part. */
export function FinanceInlineRetry({
  query,
  message = "این بخش بارگذاری نشد",
  className,
}: FinanceInlineRetryProps) {
  const { colors } = useTheme();
  const retrying = query.isFetching;
  if (isForbidden(query.error)) return null;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${message}، تلاش مجدد`}
      aria-busy={retrying}
      disabled={retrying}
      onPress={() => void query.refetch()}
      className={cn(
        "min-h-12 flex-row-reverse items-center gap-2 rounded-2xl border border-border bg-surface px-3 active:opacity-70",
        className,
      )}
    >
      <Text numberOfLines={1} className="min-w-0 flex-1 text-[13px] text-muted-foreground">
        {message}
      </Text>
      {retrying ? (
        <ActivityIndicator size="small" color={colors.link} />
      ) : (
        <Icon as={RefreshCw} size={ICON_SIZE.sm} color="link" />
      )}
      <Text className="font-medium text-[13px] text-link">تلاش مجدد</Text>
    </Pressable>
  );
}
