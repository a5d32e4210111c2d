import type { ComponentProps } from "react";
import { ActivityIndicator, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useTheme } from "@/ui/theme/use-theme";
import { EmptyState } from "../list/empty-state";
import { Timeline } from "./timeline";

/** The timeline; until it has loaded, a spinner or an error with a retry. */
export function ThreadTimeline(props: ComponentProps<typeof Timeline>) {
  const { colors } = useTheme();
  const { data, isError, error, refetch } = props.thread;
  if (data) return <Timeline {...props} />;
  return (
    <View className="flex-1 justify-center">
      {isError ? (
        <EmptyState
          title="پیام‌ها بارگذاری نشد"
          text={getUserFacingErrorMessage(error, "ارتباط با سرور برقرار نشد. دوباره تلاش کنید.")}
          actionLabel="تلاش مجدد"
          onAction={() => void refetch()}
        />
      ) : (
        <ActivityIndicator color={colors.link} />
      )}
    </View>
  );
}
