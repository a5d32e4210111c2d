import CircleAlert from "lucide-react-native/icons/circle-alert";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { ActivityIndicator, RefreshControl, ScrollView, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { AppButton } from "../app-button";
import { Text } from "../text";
import { useTheme } from "../theme/use-theme";
import { EmptyState, type EmptyStateProps } from "./empty-state";
import { useRefresh } from "./use-refresh";

export type ListRefresh = { isRefreshing: boolean; refresh: () => Promise<void> };

/** For a refresh that the user starts. Background refetches of the query cache do not set `isRefreshing`. */
export const useListRefresh = (reload: () => Promise<unknown>): ListRefresh =>
  useRefresh({ refetch: reload });

export function ListLoading({ text }: { text: string }) {
  const { colors } = useTheme();
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={text}
      className="flex-1 items-center justify-center gap-4 p-8"
    >
      <ActivityIndicator size="large" color={colors.accent} />
      <Text className="text-center text-muted-foreground">{text}</Text>
    </View>
  );
}

type ListNoticeProps = Omit<EmptyStateProps, "actionLabel" | "onAction"> & {
  /** The label of a button that refreshes. */
  refreshLabel?: string;
  refresh: ListRefresh;
};

/** An `EmptyState` that supports pull-to-refresh, shown in place of a record or the rows of a list. */
export function ListNotice({
  refreshLabel,
  refresh: { isRefreshing, refresh },
  children,
  ...state
}: ListNoticeProps) {
  return (
    <ScrollView
      className="flex-1"
      contentContainerClassName="grow justify-center"
      keyboardShouldPersistTaps="handled"
      refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
    >
      <EmptyState {...state}>
        {refreshLabel ? (
          <AppButton
            variant="outline"
            className="mt-3 px-6"
            icon={RefreshCw}
            label={refreshLabel}
            loading={isRefreshing}
            onPress={refresh}
          />
        ) : null}
        {children}
      </EmptyState>
    </ScrollView>
  );
}

type ListFailureProps = { title?: string; error: unknown; refresh: ListRefresh; refreshLabel?: string };

/** Shown in place of a list or record that failed to load. */
export function ListFailure({ title, error, refresh, refreshLabel = "تلاش دوباره" }: ListFailureProps) {
  const reason = getUserFacingErrorMessage(error);
  return (
    <ListNotice
      icon={CircleAlert}
      tone="danger"
      title={title ?? reason}
      message={title && reason}
      refreshLabel={refreshLabel}
      refresh={refresh}
    />
  );
}
